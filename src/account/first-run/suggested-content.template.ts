/*
 * Builds the markup of the first run's page of suggestions: the frame, the shapes shown while the
 * list loads, and the button for one suggestion. The frame comes with an empty heading and list,
 * which the page class finds by their class names and fills. Clicks are handled there too, by way
 * of the classes and data attributes set here.
 */
import type { SuggestedItem } from '../../../contracts/game-server/content';
import { SUGGESTED_CONTENT_COUNT_LABEL, SUGGESTED_CONTENT_CREATOR_LABEL } from '../../config/texts';
import { html } from '../../core/markup';
import { formatForThousands } from '../../core/text/formats';
import { portrait, smallCover } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';

const Icons = {
  bookmark: icon('bookmark'),
  followers: icon('person'),
  attendees: icon('stream'),
};

export const suggestedContentPage = () => html`
  <div class="suggestedcontent">
    <header><h1 class="suggested-title"></h1><p class="suggested-text"></p></header>
    <div class="suggested-list"></div>
    <p class="suggested-agreement">
      By proceeding you agree to our <br>
      <button type="button" data-page="terms">Terms of Use</button> and
      <button type="button" data-page="privacy">Privacy Policy</button>
    </p>
  </div>`;

export const waitingItems = () =>
  html`${Array.from({ length: 4 }, () => html`<div class="suggested-shape"></div>`)}`;

export function ContentItem(
  { image, description, title, owner, content }: SuggestedItem,
  showCreator: boolean,
) {
  // Needs both the page's setting and a named owner; an owner without a name gets no line, even
  // with a picture.
  const ownerLine =
    showCreator &&
    owner?.name &&
    html`<span class="suggested-owner">
      ${portrait(owner.image)}<span>${SUGGESTED_CONTENT_CREATOR_LABEL[content.type]}${owner.name}</span>
    </span>`;
  const countLine =
    content.show_count &&
    html`<span class="suggested-count">
      ${Icons[content.count_type]}${formatForThousands(content.count_value)} ${SUGGESTED_CONTENT_COUNT_LABEL[content.type]}
    </span>`;
  // The button carries no id: the page finds the item by the button's position in the list, so
  // each item must stay exactly one root element.
  return html`
    <button type="button" class="suggested-item" data-type="${content.type}">
      ${smallCover(image)}
      <span class="suggested-words">
        <span class="suggested-description" dir="auto">${description}</span>
        <b class="line-clamp-3" dir="auto">${title}</b>
        ${ownerLine}${countLine}
      </span>
    </button>`;
}
