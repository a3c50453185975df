/*
 * Describes the blocks of the store page and renders the textual ones. textSection picks a
 * template by the section's templateName and fills it with title, description and image.
 */
import { html } from '../../core/markup';
import type { StoreItem } from '../packs/products';

/** One block of the store page. */
export interface StoreSection {
  type?: 'intro' | 'iapHeader' | 'iapItems' | 'testimonial' | 'module' | (string & {});
  /** Of a module: its kind. */
  name?: string;
  templateName?: string;
  title?: string;
  description?: string;
  image?: string;
  items?: StoreItem[];
  [setting: string]: unknown;
}

/**
 * Without an image this returns the empty value itself, so no broken picture is drawn.
 */
const picture = (image?: string) => image && html`<img src="${image}" alt="">`;

const introTemplate = ({ title, description, image }: StoreSection) => html`
  <div class="iap-intro">${picture(image)}<h1>${title}</h1></div>
  <p class="iap-description">${description}</p>`;

const heartsHeaderTemplate = ({ title, description, image }: StoreSection) => html`
  <h2 class="iap-heading">${picture(image)}${title}${picture(image)}</h2>
  <p class="iap-description">${description}</p>`;

const testimonialTemplate = ({ title, description, image }: StoreSection) => html`
  <figure class="iap-testimonial">
    ${picture(image)}
    <figcaption><h3>${title}</h3><p>${description}</p></figcaption>
  </figure>`;

/**
 * The keys are the constants' own names, so renaming a template changes the templateName that
 * selects it.
 */
const TEMPLATES = new Map(Object.entries({ introTemplate, heartsHeaderTemplate, testimonialTemplate }));

/**
 * A missing or unknown templateName falls back to the intro layout.
 */
export const textSection = (section: StoreSection) =>
  (TEMPLATES.get(section.templateName ?? '') ?? introTemplate)(section);
