/*
 * Explains what a template costs and what share its creator gets, in a dialog built inside a given
 * container. The two amounts select one of four settings, whose sentence is filled in and put into
 * the markup. Close button, main button and overlay all end in the same step, which hides the
 * popup and then calls the owner's callback. One popup is open at a time per container.
 */
import { PROMPT_TAG_POPUP_TYPE } from '../../config/enumerations';
import { createElement, html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { CROWN, royaltyText } from './prompt-tags';
import '../../core/ui/controls.css';

export interface PromptPopupOptions {
  /** The book's title. */
  episodeTitle: string;
  btnTitle?: string;
  /** A fraction of 1. */
  royaltyValue?: number;
  /** Hearts. */
  premiumValue?: number;
  /** The popup describes all terms, whichever was tapped. */
  clickedTagType?: string | null;
}

/**
 * Both markers are swapped for real values in `displayPopup`. `replace` with a string changes the
 * first occurrence only, so a sentence can hold each marker once.
 */
const ROYALTY_REPLACE_STRING = '*replaceroyalty*';
const PREMIUM_REPLACE_STRING = '*replacepremium*';
const ROYALTY_SENTENCE = `If you use this template, ${ROYALTY_REPLACE_STRING} of Net Revenue will be shared with the Template Creator`;
const { FREE, ROYALTY, PREMIUM, ROYALTYPREMIUM } = PROMPT_TAG_POPUP_TYPE;

const POPUPS_SETTINGS = {
  [FREE]: {
    subtitle: 'FREE',
    icon: icon('gift'),
    extraInfo: 'You can use this template for free',
    isExtraInfoSmall: false,
  },
  [PREMIUM]: {
    subtitle: 'PREMIUM',
    icon: icon('heart'),
    extraInfo: `You can use this template for ${PREMIUM_REPLACE_STRING} ❤`,
    isExtraInfoSmall: false,
  },
  [ROYALTY]: { subtitle: 'ROYALTY', icon: CROWN, extraInfo: ROYALTY_SENTENCE, isExtraInfoSmall: true },
  [ROYALTYPREMIUM]: {
    subtitle: 'PREMIUM + ROYALTY',
    icon: html`${icon('heart')}${CROWN}`,
    extraInfo: `${ROYALTY_SENTENCE} and will cost ${PREMIUM_REPLACE_STRING} ❤`,
    isExtraInfoSmall: true,
  },
};

/**
 * Amounts of 0 or below count as absent: 0.2 and 30 give ROYALTYPREMIUM, 0.2 and 0 give ROYALTY, 0
 * and 30 give PREMIUM, 0 and 0 give FREE.
 */
export function getPopupType(royaltyValue: number, premiumValue: number): PROMPT_TAG_POPUP_TYPE {
  if (royaltyValue > 0) return premiumValue > 0 ? ROYALTYPREMIUM : ROYALTY;
  return premiumValue > 0 ? PREMIUM : FREE;
}

/** Explains a template's terms, in a container that covers its owner. */
export class PromptTagsPopup {
  private onClose: (() => void) | undefined;
  private onButton: (() => void) | undefined;
  /**
   * Takes the open popup off the overlay stack; undefined while none is open.
   */
  private leave: (() => void) | undefined;

  constructor(private readonly container: HTMLElement) {
    container.classList.add('prompt-popup-host');
    container.hidden = true;
  }

  /**
   * Replaces the earlier callback. It is read at the moment of closing, so one that is set while
   * the popup is open still counts.
   */
  setCloseClickCallback(callback: () => void) {
    this.onClose = callback;
  }

  setButtonClickCallback(callback: () => void) {
    this.onButton = callback;
  }

  displayPopup({
    episodeTitle,
    btnTitle = 'Got it',
    royaltyValue = 0,
    premiumValue = 0,
  }: PromptPopupOptions) {
    const settings = POPUPS_SETTINGS[getPopupType(royaltyValue, premiumValue)];
    // A sentence without a marker passes unchanged. With 0.2 and 30, the combined one names 20%
    // and 30 hearts.
    const sentence = settings.extraInfo
      .replace(ROYALTY_REPLACE_STRING, royaltyText(royaltyValue))
      .replace(PREMIUM_REPLACE_STRING, String(premiumValue));
    const box = createElement(html`
      <div class="prompt-popup" role="dialog" aria-modal="true" aria-label="${episodeTitle}">
        <h2 class="line-clamp-3" dir="auto">${episodeTitle}</h2>
        <h3>${settings.subtitle}</h3>
        <div class="prompt-popup__icon">${settings.icon}</div>
        <p class="${settings.isExtraInfoSmall && 'prompt-popup__small'}">${sentence}</p>
        <button type="button" class="icon-button" aria-label="Close">${icon('close')}</button>
        <button type="button" class="button button--primary button--wide">${btnTitle}</button>
      </div>`);
    // Hides first and calls back second, so a callback may open the next popup without having it
    // cleared away at once.
    const finish = (callback: (() => void) | undefined) => {
      this.hidePopup();
      callback?.();
      return true;
    };
    box.querySelector('.icon-button')!.addEventListener('click', () => finish(this.onClose));
    box.querySelector('.button')!.addEventListener('click', () => finish(this.onButton));
    // Clears a popup that is still open, together with its place among the overlays. Its callbacks
    // are not called.
    this.hidePopup();
    this.container.append(box);
    this.container.hidden = false;
    this.leave = enterOverlay({
      element: box,
      level: OVERLAY_LEVEL.dialog,
      // Leaving by way of the overlay counts as a tap on the close button.
      dismiss: () => finish(this.onClose),
    });
  }

  /**
   * Can be called with nothing open: `leave` is then undefined and the container just stays hidden
   * and empty.
   */
  hidePopup() {
    this.leave?.();
    this.leave = undefined;
    this.container.hidden = true;
    this.container.replaceChildren();
  }
}
