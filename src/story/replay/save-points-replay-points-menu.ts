/*
 * Lists the points from which an episode can be replayed, in a sliding sheet that opens first and
 * is filled afterwards. The caller sets its callbacks and then calls `init`, which opens the sheet
 * and starts loading the points. The rows replace the loading shapes once the points are there and
 * the slide has ended. Picking a row reports its point and closes the sheet, and closing reports
 * the dismissal.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { REQUEST_PATIENCE } from '../../config/timers';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { Waiters } from '../../core/timing/waiters';
import { addTimeout } from '../../core/timing/waits';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { ModalSliding } from '../../core/ui/sheets/modal-sliding';
import { loadReplayPoints, type ReplayedEpisode, type ResetPoint } from './replay-points';
import { PLAIN_LABELS, SavePointsReplayPointsMenuItem } from './reset-point-row';

/** Asks from where an episode is to be played again. What follows a selection is the caller's. Used once. */
export class SavePointsReplayPointsMenu extends ModalSliding {
  private readonly texts = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'resetGameModal');
  /**
   * Kept in a field because `getContent` puts it into the sheet while it is still empty, and
   * `prepareList` changes its contents later.
   */
  private readonly list = createElement(html`<div class="replay-menu__list"></div>`);
  private readonly slidIn = new Waiters();
  private onSelect: ((point: ResetPoint) => void) | undefined;
  private onDismiss: (() => void) | undefined;

  constructor(private readonly episode: ReplayedEpisode) {
    super({
      closeOnOverlayClick: false,
      closeOnXButtonClick: true,
      xButtonPosition: 'right',
      shouldShowOnTop: true,
    });
  }

  setItemClickSelectCallback(callback: (point: ResetPoint) => void) {
    this.onSelect = callback;
  }

  /** Also called after a selection. */
  setOnClickCloseCallback(callback: () => void) {
    this.onDismiss = callback;
  }

  async init() {
    await this.open();
    // The sheet may have been closed while `open` was awaited, and then nothing is fetched.
    if (this.isOpen) await this.prepareList();
  }

  override getContent() {
    const { episodeNum, episodeTitle } = this.episode;
    const content = createElement(html`
      <div class="replay-menu">
        <header class="replay-sheet__header">
          <p class="replay-menu__episode">Episode ${episodeNum}</p>
          <h2 class="line-clamp-2" dir="auto">${episodeTitle}</h2>
          <p>${this.texts?.replayChoicePointModalTitle ?? 'Where do you want to restart from?'}</p>
        </header>
      </div>`);
    content.append(this.list);
    this.bgContent?.classList.add('replay-menu-sheet');
    return content;
  }

  override onOpen() {
    this.slidIn.open();
  }

  override close() {
    // Both callbacks are cleared before anything else runs, so a second `close` finds none and the
    // dismissal is reported once. The local copy keeps the one still to be called.
    const { onDismiss } = this;
    this.onSelect = this.onDismiss = undefined;
    super.close();
    onDismiss?.();
  }

  private async prepareList() {
    // Configured labels come last and win over the plain ones; a label that the configuration
    // lacks keeps its plain wording.
    const labels = { ...PLAIN_LABELS, ...this.texts?.resetPointLabels };
    if (!this.episode.episodeId) return log.error('SavePointsReplayPointsMenu: missing episodeId');
    this.list.replaceChildren(loadingShapes('rows', 4));
    try {
      // Building rows would make the slide stutter; fetching them doesn't.
      const [points] = await Promise.all([
        addTimeout(loadReplayPoints(this.episode, labels.episodeStart), REQUEST_PATIENCE),
        this.slidIn.when(),
      ]);
      // Closing during the wait ends the work here, before rows are built for a sheet that is
      // gone.
      if (!this.isOpen) return;
      const rows = points.map(
        point =>
          new SavePointsReplayPointsMenuItem(point, {
            scope: this.showing,
            thread: this.episode.thread,
            labels,
            onSelect: () => {
              // The selection has to be reported before `close`, which clears `onSelect`. A later
              // tap on a row then finds no callback.
              this.onSelect?.(point);
              this.close();
            },
            onCovered: isCovered => this.container?.classList.toggle('move-front', !isCovered),
          }),
      );
      this.list.replaceChildren(...rows.map(({ el }) => el));
    } catch (error) {
      log.warn('[SAVE] The replay points could not be listed.', error);
      // A failure or a timeout ends here; the retry runs the whole method again, starting with the
      // loading shapes.
      this.list.replaceChildren(failureState(() => this.prepareList()));
    }
  }
}
