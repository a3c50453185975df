/*
 * Settles which episode a room plays after the one that ended, shows it in a panel and lets the
 * host start, change or replay it. A record comes in with the leaderboard reply, through
 * `setNextStory`, or as a room announcement, through `onSetNextEpisode`. Both lead to `show`,
 * which builds a fresh panel and hands it to the owner's callback. An announcement wins over a
 * lookup that is still running. Where the episode begins is worked out only when the host starts
 * it.
 */
import type { LeaderboardReply, NextStory } from '../../../contracts/live/records';
import type { EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { GENERIC_FAILURE } from '../../config/texts';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { calculateStreamerRevenuePercent, getRoleSplitShareText } from '../../core/rules/revenue-share';
import type { Scope } from '../../core/scope';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { countdownModal } from '../../multiplayer/widgets/countdown-modal';
import { startRoomStory } from '../start-room-story';
import { LivestreamStorySelect } from '../story-select/livestream-story-select';
import { nextStory } from './leaderboard.template';
import { coverAddress, followingEpisode, getNextStory, getStoryIdInt } from './next-story';

const TOO_FEW = 'There are not enough players to start another story.';

/**
 * Only a host who is also the creator gets a text, and only if the record has a numeric share. The
 * first two figures add up to 100: a percent of 60 leaves 40.
 */
function splitText({ streamShare, spinOffShare }: NextStory) {
  if (!room.host || !room.isCreator || typeof streamShare !== 'number') return undefined;
  const percent = calculateStreamerRevenuePercent(streamShare, spinOffShare);
  return getRoleSplitShareText(percent, 100 - percent, spinOffShare);
}

/** Where the host's next episode begins, with what the room remembers. */
async function checkOutBeginning({ storyId, episodeId }: NextStory) {
  const memory = app.Managers.choiceMemoryManager;
  // A function because it may run twice: once to see where the room's memory would begin, and
  // again after that memory is cleared.
  const checkOut = () => memory.checkoutForHosting(storyId, episodeId);
  const play = await checkOut();
  const { Branch, Step } = INTRO_SAVE_POINT_DEFAULTS;
  if (play.branch === Branch && play.stepIndex === Step) return play;
  // The room has played this episode before, and would begin at its end.
  memory.clearLocalSavePointRepository();
  return checkOut();
}

/** What the room plays next: proposed and started by the host, shown to everybody. */
export class NextEpisode {
  /**
   * The record now on show, or null; the story picker is opened with it.
   */
  nextStory: NextStory | null = null;
  /** An announcement or a change of host overtakes a lookup. */
  private readonly settling = new Latest();
  /**
   * True while the last announcement held a record. It makes `setNextStory` step back and spares
   * `startStory` a second announcement.
   */
  private isAnnounced = false;

  constructor(
    private readonly scope: Scope,
    private readonly ended: EpisodeMetadata,
    private readonly isTournament: boolean,
    private readonly showPanel: (panel: HTMLElement | undefined) => void,
  ) {
    room.on('setNextEpisode', scope, next => this.onSetNextEpisode(next));
    scope.add(() => this.settling.cancel());
  }

  /** Takes the episode that the room has already, or proposes the book's next one. */
  async setNextStory({ nextStoryId }: LeaderboardReply) {
    if (this.isAnnounced) return;
    const run = this.settling.start();
    // A failure ends as undefined instead of a throw, so the steps below still run and the host
    // gets a panel to choose from.
    const next = await (nextStoryId ? this.describe(nextStoryId) : this.propose()).catch(error => {
      log.warn('[Leaderboard] The next episode could not be looked up.', error);
      if (room.host && !run.isStale) void new AlertModal().open(GENERIC_FAILURE);
    });
    if (run.isStale) return;
    // Only the host's own proposal is announced; a number from the reply needs no announcement.
    if (next && !nextStoryId) room.setNextEpisode(next);
    // When the lookup found nothing, the number from the reply still goes to the room, although
    // the panel has no record to show.
    const storyId = next?.storyIdInt ?? nextStoryId;
    if (storyId) Object.assign(room, { storyId, waiting: true });
    this.show(next ?? null);
  }

  /** Without a record only the host gets a panel, from which to choose one. */
  onSetNextEpisode(next: NextStory | null) {
    this.isAnnounced = next !== null;
    // Cancelled along with every announcement, so a lookup that finishes later finds itself stale
    // and can't overwrite this record.
    this.settling.cancel();
    this.show(next);
  }

  private async describe(storyIdInt: EpisodeNumber) {
    const episode = await app.episodes.getStoryInfo(storyIdInt, true);
    // The shares are those the room holds, not those of the catalogue's episode.
    const { streamShare, spinOffShare } = room;
    return episode && getNextStory(episode, { storyIdInt, streamShare, spinOffShare });
  }

  private async propose() {
    // Guests propose nothing, so only the host's client asks for the number and shares of a
    // following episode.
    const episode = room.host ? followingEpisode(this.ended) : undefined;
    return episode && getNextStory(episode, await getStoryIdInt(episode.id, episode.bookId));
  }

  private show(info: NextStory | null) {
    this.nextStory = info;
    if (!info && !room.host) return this.showPanel(undefined);
    const cover = coverAddress(info?.image, app.storyManager.imageHost);
    const panel = createElement(
      nextStory({
        info,
        cover,
        isHost: room.host,
        isTournament: this.isTournament,
        split: info ? splitText(info) : undefined,
      }),
    );
    // Guests have none of these buttons, and a host may lack some, hence the optional calls. Play
    // is drawn only with a record, which is what makes `info!` hold.
    panel.querySelector('.lb-next-change')?.addEventListener('click', () => this.changeNextStory());
    panel.querySelector('.lb-next-play')?.addEventListener('click', () => this.startStory(info!));
    panel.querySelector('.lb-next-replay')?.addEventListener('click', () => this.startSameStory());
    this.showPanel(panel);
  }

  private async startSameStory() {
    const { ended } = this;
    const attribution = await getStoryIdInt(ended.id, ended.bookId).catch(error =>
      log.warn('[Leaderboard] The ended episode could not be looked up.', error),
    );
    // The lookup takes time, in which the page may have ended or a countdown may have begun.
    if (this.scope.isEnded || countdownModal.isCreated) return;
    if (!attribution) return showNotice(GENERIC_FAILURE);
    const same = getNextStory(ended, attribution);
    room.setNextEpisode(same);
    await this.startStory(same);
  }

  private changeNextStory() {
    // Ignores a tap while a page is open, so the picker isn't pushed twice.
    if (viewManager._getChildren().length > 0) return;
    void viewManager.push(new LivestreamStorySelect(this.nextStory, this.ended.id));
    room.logEvent('multiplayer_leaderboard_pick_story');
  }

  private async startStory(next: NextStory) {
    if (countdownModal.isCreated) return;
    if (!room.canStartGame) return showNotice(TOO_FEW);
    room.logEvent('multiplayer_leaderboard_start_story', {
      next_story_id: next.storyId,
      next_episode_id: next.episodeId,
    });
    await startRoomStory(
      this.scope,
      () => checkOutBeginning(next),
      place => {
        // Or a lost announcement would start the episode that has just ended.
        if (!this.isAnnounced) room.setNextEpisode(next);
        return room.startGame(place, true, true);
      },
    );
  }
}
