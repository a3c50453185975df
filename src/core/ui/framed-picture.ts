import { html } from '../markup';
import { MISSING } from '../pictures/missing-pictures';
import { icon } from './icons';
import './framed-picture.css';

type Address = string | null | undefined;

const picture = (address: Address, text: string) =>
  address
    ? html`<img loading="lazy" decoding="async" draggable="false" alt="${text}" src="${address}">`
    : html`<img loading="lazy" decoding="async" draggable="false" alt="${text}">`;

/** A person's round picture; `--portrait-size` sets its size. */
export const portrait = (address?: Address, text = '') =>
  html`<span class="framed-picture portrait">${icon('person')}${picture(address, text)}</span>`;

/** A book's small upright cover, as wide as its place. */
export const smallCover = (address?: Address, text = '') =>
  html`<span class="framed-picture small-cover">${icon('play')}${picture(address, text)}</span>`;

/** Changes the first portrait or cover in an element, such as a recycled row. */
export function setPicture(within: Element, address: Address) {
  const image = within.querySelector<HTMLImageElement>('.framed-picture > img');
  if (!image || (image.getAttribute('src') === address && !image.hasAttribute(MISSING))) return;
  // Or the former picture would stay until the new one has come.
  image.removeAttribute('src');
  if (address) image.src = address;
}
