/*
 * Draws one replay point as a row and opens the My Progress page with the memories of that point.
 * The row is built at once, while its picture waits until the row is seen and the memories until
 * the reader asks for them. The scope of the surrounding sheet governs all of it: the listener is
 * bound through it, and the page is closed with it.
 */
import type { ResetPointLabels } from '../../../contracts/game-server/configuration';
import { app } from '../../app/registry';
import { NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { partsOf } from '../../core/ui/parts';
import { whenSeen } from '../../core/ui/when-seen';
import { whileLocked } from '../../core/ui/while-locked';
import type { Thread } from '../../memory/progress/threads';
import { MemoryDisplayMode } from '../../memory/variables/memory';
import { convertMemoriesToServerResponseFormat } from '../../memory/variables/memory-values';
import { ChoiceMemoryMyProgress, progressPanelUi } from '../my-progress/choice-memory-my-progress';
import { pointType, type ResetPoint } from './replay-points';
import './replay.css';

/**
 * Stand in for labels that the configuration doesn't supply; ResetGameModalSliding spreads its own
 * over them.
 */
export const PLAIN_LABELS: ResetPointLabels = {
  title: 'Choice:',
  progressButton: 'See Progress',
  episodeStart: 'Start of the episode',
};

interface RowOptions {
  /** Of the sheet that holds the row. */
  scope: Scope;
  thread: Thread;
  labels: ResetPointLabels;
  /** Without it the row has no "Select" button. */
  onSelect?(): void;
  /** The My Progress page is about to open, or has closed. */
  onCovered?(isCovered: boolean): void;
}

/** A replay point: its picture, its text, and the memories as they were there. */
export class SavePointsReplayPointsMenuItem {
  readonly el: HTMLElement;

  constructor(
    private readonly point: ResetPoint,
    private readonly options: RowOptions,
  ) {
    // Label, progress button and "Select" button each depend on a condition: the label on a point
    // of type CHOICE, the progress button on isSeeProgressLinkVisible, and "Select" on a given
    // onSelect.
    const { scope, labels, onSelect } = options;
    this.el = createElement(html`
      <div class="reset-point">
        <span class="reset-point__picture" aria-hidden="true">...</span>
        <div class="reset-point__text">
          ${point.type === pointType.CHOICE && html`<span class="reset-point__label">${labels.title}</span>`}
          <p class="line-clamp-2" dir="auto">${point.title}</p>
          ${point.isSeeProgressLinkVisible && html`<button type="button" class="reset-point__progress">${labels.progressButton}</button>`}
        </div>
        ${onSelect && html`<button type="button" class="button button--secondary button--small reset-point__select">Select</button>`}
      </div>`);
    whenSeen(scope, this.el, () => this.loadImage());
    // One listener serves both buttons. Using closest() finds the button even if the tap hits an
    // element inside it, and taps elsewhere in the row do nothing.
    scope.listen(this.el, 'click', ({ target }: { target: Element }) => {
      const link = target.closest<HTMLElement>('.reset-point__progress');
      if (link) void whileLocked(link, () => this.seeProgress());
      else if (target.closest('.reset-point__select')) onSelect?.();
    });
  }

  private loadImage() {
    // Takes the place of the dots that stand there until the row is seen.
    partsOf(this.el)('reset-point__picture').replaceChildren(
      createElement(html`<img src="${this.point.image}" alt="" decoding="async">`),
    );
  }

  private async seeProgress() {
    const { scope, thread, onCovered } = this.options;
    // A failure is logged and leaves no bank, so it ends in the network notice below instead of a
    // rejection.
    const bank = await app.Managers.choiceMemoryManager
      .getMemoryBlueprint(thread.bookId)
      .catch(error => log.warn('[Replay] The memories of the book are not known.', error));
    // The sheet may have been closed during the request; then neither the notice nor the page may
    // appear. This check has to come before both.
    if (scope.isEnded) return;
    if (!bank) return showNotice(NETWORK_FAILURE);
    // Sets the bank to the memories of this point, so the page shows them as they were there and
    // not as they are now.
    bank.loadFromSaveState(convertMemoriesToServerResponseFormat(this.point.savePoint.state));
    const page = ChoiceMemoryMyProgress.sharedInstance;
    // If the sheet goes away while the page is open, the scope closes the page too. The back
    // button uses the function that scope.add returns.
    const close = scope.add(() => page.close());
    onCovered?.(true);
    void page.show({
      progressPanelUi: progressPanelUi(),
      memories: bank.getMemoriesToShowIn(MemoryDisplayMode.PANEL),
      thread,
      backButtonAction() {
        // The page is closed first, and then the owner of the row learns that it is uncovered
        // again.
        close();
        onCovered?.(false);
      },
    });
  }
}
