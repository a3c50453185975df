/*
 * Leads the reader from the last step of an episode to whatever comes next, while the saving runs
 * in the background. In a room, begin() goes straight to the results. Alone, the reader first gets
 * the cover and the summary, if there is one; then startSinglePlayerEpisodeEndFlow picks the next
 * episode's card or the end screen. prefetch() may run earlier to shorten the waits, but begin()
 * doesn't depend on it.
 */
import { coverAddress } from '../../catalog/books/cover-address';
import { log } from '../../core/log';
import { getStoryImagePath } from '../../core/pictures/covers';
import { partsOf, setShown } from '../../core/ui/parts';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import type { StoryExits } from '../leaving/story-exits';
import { logAnalyticWithCommonReadingDetails } from '../reading-reports';
import type { StoryTopPanel } from '../top-panel/story-top-panel';
import { EndScreen } from './end-screen';
import { saveEpisodeCompleted } from './episode-completion';
import { EpisodeSummary } from './episode-summary';
import { playableNextEpisode, showNextEpisodeModal } from './next-episode';
import { reportStats } from './report-stats';
import { ResultsPopup } from './results-popup';
import './end-flow.css';

/** A reader who taps through a story taps once more than it has steps. */
const STRAY_TAP_MS = 500;

interface EndingPartners {
  screen: HTMLElement;
  renderer: GameplayRenderer;
  topPanel: StoryTopPanel;
  exits: StoryExits;
}

/** What follows the last step of an episode. */
export class EpisodeEnding {
  private readonly summary: EpisodeSummary;
  private readonly part: ReturnType<typeof partsOf>;

  constructor(
    private readonly play: EpisodePlay,
    private readonly partners: EndingPartners,
  ) {
    this.summary = new EpisodeSummary(play);
    this.part = partsOf(partners.screen);
  }

  /** For a quiet moment while the reader reads. */
  prefetch() {
    // A room ends with its results, which use neither the cover nor the summary.
    if (this.play.state.multiplayerSession) return;
    this.loadCover();
    this.summary.prefetch();
  }

  /** Saving goes on in the background. */
  begin() {
    const { play } = this;
    // Read now and not when the saving is done, for by then the reader may be in another episode.
    const memoryBank = play.partners.choiceMemoryManager.getMemoryValueDTO();
    saveEpisodeCompleted(play).then(
      () => logAnalyticWithCommonReadingDetails(play, 'story_complete_saved', {}, { memoryBank }),
      error => log.error('[SAVE] - The end of the episode was not saved.', error),
    );
    play.state.actionCoverEnabled = false;
    // An inert section takes no taps and no focus, so the finished story can't be operated behind
    // the ending.
    this.part('story-section').inert = true;
    setShown(this.part('story-edit-button'), false);
    if (play.state.multiplayerSession) this.showResults();
    else void this.showSummary();
  }

  private loadCover() {
    const address = coverAddress(getStoryImagePath(this.play.metadata.book));
    // Sets the address only while there is none, so the call at the end keeps a picture that was
    // prefetched.
    this.part<HTMLImageElement>('end-flow-cover').src ||= address;
  }

  private ignoreStrayTaps(element: HTMLElement) {
    element.classList.add('is-appearing');
    this.play.scope.after(STRAY_TAP_MS, () => element.classList.remove('is-appearing'));
  }

  private async showSummary() {
    const flow = this.part('single-player-end-flow');
    this.loadCover();
    setShown(flow, true);
    setShown(this.partners.topPanel.el, false);
    this.ignoreStrayTaps(flow);
    const goOn = () => this.startSinglePlayerEpisodeEndFlow(flow);
    const summary = await this.summary.showPerformanceRanksModal(goOn, () =>
      this.partners.topPanel.onClickReplay(),
    );
    // The summary may appear when the flow's 500 ms are long over, so it gets its own. Without a
    // summary there is no Continue button to call goOn, and the flow would stop at the cover.
    if (summary) this.ignoreStrayTaps(summary);
    else goOn();
  }

  private startSinglePlayerEpisodeEndFlow(flow: HTMLElement) {
    const { play } = this;
    const { exits, renderer } = this.partners;
    // The reader may have left during the summary; then no stats are reported and no experience is
    // granted here.
    if (exits.staying.isEnded) return;
    void reportStats(play.partners);
    play.partners.playerLevel.grantExperience(play.state.episodeId!);
    const next = playableNextEpisode(play);
    play.state.nextEpisodeId = next?.id;
    // No next episode also covers one that exists but is closed to this reader.
    if (next) showNextEpisodeModal(play, exits, flow, next);
    else void new EndScreen(play, exits).show(flow);
    // Comes last on purpose: both branches have put their element into the flow by now, as show()
    // appends its own before its first wait.
    renderer.destroy();
  }

  private showResults() {
    const { play } = this;
    const { state, content, live } = play;
    const { renderer, topPanel, exits } = this.partners;
    state.clearStep();
    // A disabled prompt offers no template, and a missing id becomes null, so the state never
    // holds undefined here.
    state.templateId = content.disabledPrompt ? null : (content.templateId ?? null);
    void renderer.showCurtainOverBackground();
    topPanel.changeMultiplayerHudVisibility(false);
    setShown(topPanel.part('story-info-tooltip-button'), false);
    void new ResultsPopup(play, exits).show(this.part('story-results'));
    live.screen.showResults();
  }
}
