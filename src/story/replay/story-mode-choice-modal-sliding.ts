/*
 * Shows the replay modes as a list of details, with an optional highlighted one below, and leaves
 * the choice to the two buttons of the sliding modal. `open` merges the given content over the
 * plain wording and keeps the result, from which the content and the button labels are then taken.
 */
import type { StoryModeChoiceModalContent } from '../../../contracts/game-server/configuration';
import { html, type TrustedMarkup } from '../../core/markup';
import { ModalSliding } from '../../core/ui/sheets/modal-sliding';
import { formatted } from './replay-points';
import './replay.css';

/** The buttons are the choice here, so "OK" and "Cancel" alone would mislead. */
const PLAIN_CONTENT = { title: 'Play it again', okButton: 'Just for fun', cancelButton: 'Restart' };

const detail = (icon: string, title: TrustedMarkup | string, text: TrustedMarkup | string, kind = '') => html`
  <div class="replay-detail ${kind}">
    <img src="${icon}" alt="">
    <div><h3>${title}</h3><p>${text}</p></div>
  </div>`;

/** Offers the ways to replay an episode. OK is for fun, Cancel restarts; any other way out does neither. */
export class StoryModeChoiceModalSliding extends ModalSliding {
  private texts: Partial<StoryModeChoiceModalContent> = {};

  override open(content: StoryModeChoiceModalContent | null | undefined) {
    // Set before the base class opens, since `getContent` and `_defaultText` read it. With null or
    // undefined content the plain wording remains.
    this.texts = { ...PLAIN_CONTENT, ...content };
    return super.open();
  }

  override _defaultText() {
    // The merged texts come last, so their labels win over those of the base class.
    const { okButton, cancelButton } = { ...super._defaultText(), ...this.texts };
    return { okButton, cancelButton };
  }

  override getContent() {
    const { title, modes = [], highlight } = this.texts;
    return html`
      <div class="replay-sheet">
        <header class="replay-sheet__header"><h2>${title}</h2></header>
        ${modes.map(({ icon, title, label, description }) =>
          detail(
            icon,
            html`${title} ${label && html`<span class="replay-detail__tag">${label}</span>`}`,
            description,
          ),
        )}
        ${highlight && detail(highlight.icon, highlight.title, formatted(highlight.description), 'replay-detail--highlight')}
      </div>`;
  }
}
