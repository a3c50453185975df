/*
 * Builds the markup of the reward dialog and leaves two things to the modal that shows it. The
 * picture is an empty box that gets its background image there, and the button stays disabled
 * until the modal enables it. The modal finds both by querying this markup, so the class and the
 * tag must stay.
 */
import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';
import type { UniversalRewardModalViewData } from '../../memory/choice-memory-manager';

const PICTURES = `${PATH_TO_ASSETS}design-library/ui`;

/**
 * Without modifications `look` is an empty object, so no hiding flag is set and the banner, glow,
 * label and button are shown.
 */
export const universalReward = (
  { title, subHeading, imageText, buttonText, uiModifications: look = {} }: UniversalRewardModalViewData,
  alert: string | undefined,
  isInRoom: boolean,
) => html`
  <div class="universal-reward ${isInRoom && 'universal-reward--in-room'}" role="dialog" aria-modal="true" aria-label="${title}">
    <div class="universal-reward__banner">
      ${!look.isBannerHidden && html`<img src="${PICTURES}/banner.png" alt="">`}
      <h2 class="universal-reward__title ${look.titleClassName}">${title}</h2>
    </div>
    <div class="universal-reward__rest">
      <p class="universal-reward__subheading line-clamp-2" dir="auto">${subHeading}</p>
      <div class="universal-reward__area">
        ${!look.isBurstHidden && html`<img class="universal-reward__glow" src="${PICTURES}/radial_glow.png" alt="">`}
        ${!look.isImageTitleHidden && html`<p class="universal-reward__label">REWARD:</p>`}
        <div class="universal-reward__picture"></div>
        <p class="universal-reward__caption">${imageText}</p>
      </div>
      ${alert && html`<p class="universal-reward__alert">${alert}</p>`}
      <button type="button" class="button button--primary universal-reward__button ${look.isButtonHidden && 'removed'}" disabled>${buttonText}</button>
    </div>
  </div>`;
