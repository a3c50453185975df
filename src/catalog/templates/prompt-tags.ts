/*
 * Shows a template's terms as a row of tags and tells the owner which one was tapped. The settings
 * become a list of markup, the constructor turns it into elements and listens on the buttons, and
 * a tap passes on the type stored in the button's data attribute. The owner registers its callback
 * after construction.
 */
import { PROMPT_TAG_TYPE } from '../../config/enumerations';
import { log } from '../../core/log';
import { createElement, html, type TrustedMarkup } from '../../core/markup';
import { icon, lineIcon } from '../../core/ui/icons';
import './prompt-tags.css';

export interface PromptTagSettings {
  /** The creator's share of a spin-off's net revenue, a fraction of 1. */
  spinOffRevenueShare?: number;
  /** The price in hearts. */
  premiumValue?: number;
  /** Keeps the royalty out of sight. */
  skipRoyaltyRevenue?: boolean;
}

export const CROWN = lineIcon(html`<path d="M4 8l4.500 4L12 6l3.500 6L20 8l-1.500 10h-13z"/>`);

/** Halves go up, also where the binary fraction lies just below one. */
export const royaltyText = (share: number) => `${Math.round(Number((share * 100).toFixed(9)))}%`;

/**
 * The base of each tag's class names; a suffix such as `-royalty` or `-free` sets the kinds apart.
 */
const CLASS = 'showcase-story-prompt-tag';

const getPromptTagStart = () => html`<span class="${CLASS} ${CLASS}-info">Template</span>`;

const getPromptTagButtonNoIcon = (title: string, suffix: string, type: PROMPT_TAG_TYPE) =>
  html`<button type="button" class="${CLASS} ${CLASS}-${suffix}" data-tag-type="${type}">${title}</button>`;

const getPromptTagButtonWithIcon = (
  title: string,
  suffix: string,
  drawing: TrustedMarkup,
  subtitle: string | number,
  type: PROMPT_TAG_TYPE,
) => html`
  <button type="button" class="${CLASS} ${CLASS}-with-icon ${CLASS}-${suffix}" data-tag-type="${type}">${title} <span>${drawing}${subtitle}</span></button>`;

/**
 * The "Template" label comes first, then royalty, then premium. A share of 0.2 with a price of 30
 * gives Template, Royalty 20%, Premium 30.
 */
export function getListOfPromptTagsToAdd(settings: PromptTagSettings) {
  const { spinOffRevenueShare: share = 0, premiumValue: price = 0, skipRoyaltyRevenue } = settings;
  const { ROYALTY, PREMIUM, FREE } = PROMPT_TAG_TYPE;
  const tags = [getPromptTagStart()];
  if (share > 0 && !skipRoyaltyRevenue) {
    tags.push(getPromptTagButtonWithIcon('Royalty', 'royalty', CROWN, royaltyText(share), ROYALTY));
  }
  if (price > 0) tags.push(getPromptTagButtonWithIcon('Premium', 'premium', icon('heart'), price, PREMIUM));
  // Tests the share itself, not whether its tag was shown. With a hidden royalty of 0.2 and no
  // price the list is just "Template", because calling it free would be untrue.
  if (!(share > 0 || price > 0)) tags.push(getPromptTagButtonNoIcon('Free', 'free', FREE));
  return tags;
}

/** Fills a bar with a template's terms and reports the taps on them. */
export class PromptTags {
  private callback: ((tap: { tagType: string | undefined }) => void) | undefined;

  constructor(promptBar: Element | null, promptInfoModal: Element | null, settings: PromptTagSettings) {
    // Either element missing leaves the bar untouched and without listeners. The object still
    // exists, and a callback set on it is never called.
    if (!promptBar || !promptInfoModal) {
      log.error('[PromptTags] The tag bar or the container of its popup is missing.');
      return;
    }
    promptBar.classList.add('prompt-tags');
    promptBar.replaceChildren(...getListOfPromptTagsToAdd(settings).map(tag => createElement(tag)));
    // The "Template" label is a span, so it gets no listener.
    for (const button of promptBar.querySelectorAll('button')) {
      // The callback is looked up at each tap, which is why it can be set or replaced after
      // construction. Taps before that do nothing.
      button.addEventListener('click', () => this.callback?.({ tagType: button.dataset.tagType }));
    }
  }

  setClickCallback(callback: (tap: { tagType: string | undefined }) => void) {
    this.callback = callback;
  }
}
