/*
 * Shows a sheet that asks whether to restart from the chosen replay point. open() keeps the texts
 * and builds the row, which getContent() then places under the header, so both must be set before
 * the inherited open() runs.
 */
import type { ResetGameModalContent } from '../../../contracts/game-server/configuration';
import { createElement, html } from '../../core/markup';
import { ModalSliding } from '../../core/ui/sheets/modal-sliding';
import type { Thread } from '../../memory/progress/threads';
import { formatted, type ResetPoint } from './replay-points';
import { PLAIN_LABELS, SavePointsReplayPointsMenuItem } from './reset-point-row';

/** Confirms the restart from one replay point. */
export class ResetGameModalSliding extends ModalSliding {
  private texts: Partial<ResetGameModalContent> = {};
  private row!: HTMLElement;

  override open(content: ResetGameModalContent | null | undefined, point: ResetPoint, thread: Thread) {
    // Content may be null, in which case the plain title stands. Given content overrides it, and
    // its labels likewise override the plain ones.
    this.texts = { title: 'Restart from here?', ...content };
    const labels = { ...PLAIN_LABELS, ...content?.resetPointLabels };
    // The row gets no onSelect and therefore no "Select" button; confirming is left to the buttons
    // of the sheet.
    this.row = new SavePointsReplayPointsMenuItem(point, { scope: this.showing, thread, labels }).el;
    return super.open();
  }

  override _defaultText() {
    // Button texts from the content win over the inherited ones, and other fields are not passed
    // on.
    const { okButton, cancelButton } = { ...super._defaultText(), ...this.texts };
    return { okButton, cancelButton };
  }

  override getContent() {
    const { title, description, descriptionSecondary } = this.texts;
    const content = createElement(html`
      <div class="replay-sheet">
        <header class="replay-sheet__header">
          <h2>${title}</h2>
          <p>${formatted(description)}</p>
          <small>${descriptionSecondary}</small>
        </header>
      </div>`);
    content.append(this.row);
    return content;
  }
}
