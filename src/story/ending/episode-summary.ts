/*
 * Shows how much the reader's memories changed during an episode, together with its performance
 * ranks. This takes the code that renders the summary, the ranks, and the values at the episode's
 * first save point; prefetch() can ask for them early, and showPerformanceRanksModal waits for
 * them before it builds the modal. Its result tells the caller who goes on: with an element the
 * Continue button does, with undefined the caller must.
 */
import type { IPerformanceRankDTO } from '../../../contracts/story-content';
import { REQUEST_PATIENCE } from '../../config/timers';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { addTimeout } from '../../core/timing/waits';
import { isEpisodeStart } from '../../memory/progress/save-point';
import { MemoryDisplayMode } from '../../memory/variables/memory';
import type { EpisodePlay } from '../episode-play';
import { showSpinner } from '../leaving/show-spinner';

/** A summary that comes sooner than this needs no spinner. */
const SPINNER_DELAY = 200;

/** The stars that a reader gets for the points of one episode. */
export class EpisodeSummary {
  private ranks: Promise<IPerformanceRankDTO | undefined> | undefined;
  private startValues: Promise<Record<string, unknown> | undefined> | undefined;

  constructor(private readonly play: EpisodePlay) {}

  /** For a quiet moment while the reader reads. What fails now is asked for again at the end. */
  prefetch() {
    if (this.findMemories().length === 0) return;
    this.ranks = this.fetchRanks();
    this.startValues = this.fetchStartValues().catch(() => undefined);
    this.play.partners.loadEpisodeSummary().catch(() => undefined);
  }

  /** The summary's element once it is on screen; nothing when there is none, or something failed. */
  async showPerformanceRanksModal(onContinue: () => void, onReplayClick: () => void) {
    const { scope, metadata, partners } = this.play;
    const current = this.findMemories();
    if (current.length === 0) return undefined;
    // There are two scopes because they end at different times: the spinner's when the attempt is
    // over, the modal's when the reader continues or something fails.
    const waiting = scope.inner();
    waiting.after(SPINNER_DELAY, () => showSpinner(waiting));
    const showing = scope.inner();
    try {
      const parts = Promise.all([
        partners.loadEpisodeSummary(),
        Promise.resolve(this.ranks).then(known => known ?? this.fetchRanks()),
        Promise.resolve(this.startValues).then(known => known ?? this.fetchStartValues()),
      ]);
      const [render, performanceRanks, start] = await addTimeout(parts, REQUEST_PATIENCE);
      if (!performanceRanks || !start) throw new Error('The ranks or the first save point are missing.');
      // The story may have been left during the wait; a modal added now would lie over another
      // page.
      if (scope.isEnded) return undefined;
      const container = El('div', 'episode-summary-modal');
      (document.getElementById('fullscreen-container') ?? document.body).append(container);
      // Registered before render is called, so that an error there still takes the empty container
      // away.
      showing.add(() => container.remove());
      // Each memory is shown by its change, not its total: one that stood at 5 at the start and is
      // 12 now gets 7. A start value that is missing or no number counts as 0, so 12 stays 12.
      const { unmount } = render({
        container,
        storyTitle: `Episode ${metadata.chapter || '-'}`,
        memories: current.map(({ key, displayName, defaultChangeDescription, icon, type, value }) => ({
          key,
          displayName,
          defaultChangeDescription,
          icon,
          type,
          value: Number(value) - (Number(start[key]) || 0),
        })),
        performanceRanks,
        onReplayClick,
        // The modal is taken down before the flow goes on, so it doesn't cover what comes next.
        onContinueClick() {
          showing.end();
          onContinue();
        },
      });
      showing.add(unmount);
      return container;
    } catch (error) {
      log.warn('[Story] The episode ends without its summary.', error);
      showing.end();
      return undefined;
    } finally {
      // Runs on each way out of the try, the early return included, so no spinner is left behind.
      waiting.end();
    }
  }

  private findMemories() {
    return this.play.partners.choiceMemoryManager.getMemoriesToShowIn(MemoryDisplayMode.SUMMARY);
  }

  private fetchRanks() {
    const { state, partners } = this.play;
    const { episodeId, version, storyRevision } = state;
    return partners.storyManager.getPerformanceRanksByEpisodeUuid(episodeId!, version ?? storyRevision);
  }

  private async fetchStartValues() {
    const { thread, state } = this.play;
    const points = await thread!.getSavePoints(state.episodeId!);
    // Without a save point at the start this gives undefined, which the caller treats as an error
    // and shows no summary.
    return points.find(isEpisodeStart)?.state;
  }
}
