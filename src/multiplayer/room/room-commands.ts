import type { Advance, ChoiceKind, NextStory, RoomEmoji } from '../../../contracts/live/records';
import type { RelayedEvents } from '../../../contracts/live/room-events';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { CLIENT_CONFIG } from '../../config/client-config';
import { SCREEN_TYPE } from '../../config/enumerations';
import { LEVEL_CAP } from '../../config/tables';
import { NETWORK_FAILURE } from '../../config/texts';
import { EMOJI_CLICK_DELAY } from '../../config/timers';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { askUntilKnown } from '../../core/timing/ask-until-answered';
import { sleep } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { SavedState } from '../live-commands';
import type { CheerDetails } from '../server-multiplayer';
import type { Room } from './room';

export interface Vote {
  branch: string;
  branchId: number;
  answer: number;
  decisionCount: number;
  /** Only at an elimination: whether the answer is the correct one. */
  isGood?: boolean | null;
  choiceType?: ChoiceKind;
}

const ADVANCE_TRIES = 3;
const ECHO_PATIENCE = 3000;
const RETRY_PAUSE = 500;

/** What the player does in a room. The server checks who may do what. */
export class RoomCommands {
  /** From the host's own advance until the room has heard it. */
  waitingForOwnAdvance = false;
  /** The room's palette. */
  emojis: RoomEmoji[] = [];
  /** When this phone last sent an emoji, from whichever palette. */
  emojiLastTime = 0;
  emojiDelay: number = EMOJI_CLICK_DELAY;
  /** Earned in this episode and not yet granted. */
  multiplayerXp = 0;
  private readonly advances = new Latest();
  /** On its way through the room. */
  private ownEmoji: string | undefined;

  constructor(private readonly room: Room) {}

  private get people() {
    return this.room.people;
  }

  private get server() {
    return this.room.server;
  }

  /** The room as commands name it. No room has the number 0. */
  private get id() {
    return this.room.multiplayerId ?? 0;
  }

  /** Tells whether the start was sent. */
  startGame(savedState: SavedState, clearInactiveUser = false, isLeaderboard = false): boolean {
    if (!this.room.canStartGame) return false;
    this.server.startStory(this.id, savedState, clearInactiveUser, isLeaderboard);
    this.room.logEvent('multiplayer_start');
    return true;
  }

  vote({ branch, ...vote }: Vote) {
    this.server.vote({ ...vote, multiplayerId: this.id, storyId: Number(this.room.storyId), choice: branch });
    this.room.logEvent('multiplayer_vote');
  }

  startVoteTimer(
    storyId: AnyEpisodeId,
    choice: string,
    branchId: number,
    decisionCount: number,
    choiceType?: ChoiceKind,
  ) {
    if (!this.people.host || this.room.timed) return;
    const story = Number(storyId) || Number(this.room.storyId);
    const decision = { choice, branchId, decisionCount, choiceType };
    this.server.startVoteTimer({ multiplayerId: this.id, storyId: story, ...decision });
  }

  /** The host moves by the echo. Without one the advance goes out again, and at last the host may tap again. */
  async signalAdvance(advance: Advance) {
    this.waitingForOwnAdvance = true;
    if (!this.people.host || this.room.timed) return;
    const run = this.advances.start();
    const isAwaited = () => this.waitingForOwnAdvance && !run.isStale;
    for (let tries = 0; tries < ADVANCE_TRIES && isAwaited() && this.people.host; tries++)
      await sleep((await this.relay('advance', advance)) ? ECHO_PATIENCE : RETRY_PAUSE);
    if (!isAwaited()) return;
    this.resetWaitingForOwnAdvance();
    if (this.people.host) showNotice(NETWORK_FAILURE);
    this.room.callbacks.makeCall('advanceFailed');
  }

  resetWaitingForOwnAdvance() {
    this.waitingForOwnAdvance = false;
  }

  addDecisionPoint(branch: string) {
    this.server.addDecisionPoint(Number(this.room.storyId), branch);
  }

  confirmJoin() {
    this.room.joinConfirmed = true;
    this.server.confirmJoin(this.id);
  }

  setNextEpisode(nextStoryInfo: NextStory) {
    const from = { multiplayerId: this.id, previousStoryId: Number(this.room.storyId) };
    this.server.setNextEpisode({ ...from, event: 'setNextEpisode', nextStoryInfo });
    // The echo may be lost with a broken line, and the start that follows it.
    this.room.waiting = true;
  }

  /** Sends an event to everybody in the room, this phone included. Tells whether the server took it. */
  async relay<Name extends keyof RelayedEvents>(event: Name, data: RelayedEvents[Name]) {
    try {
      await this.server.broadcastToRoomFromClient(this.id, event, data);
      return true;
    } catch (error) {
      log.warn(`[MultiplayerManager] "${event}" did not reach the room.`, error);
      return false;
    }
  }

  /** Fetches the room's emojis, however often it has to ask. */
  async load(): Promise<RoomEmoji[]> {
    const listed = await askUntilKnown(this.room.visit, () => this.server.getMultiplayerEmojis(this.id));
    this.emojis = Array.isArray(listed) ? listed : [];
    const { clientConfig } = this.room.partners;
    const delay = Number(clientConfig.getValue(CLIENT_CONFIG.Emojis, 'clickDelay'));
    this.emojiDelay = Number.isInteger(delay) ? Math.max(delay, EMOJI_CLICK_DELAY) : EMOJI_CLICK_DELAY;
    return this.emojis;
  }

  emoji(emoji: { key: string }) {
    void this.relay('emoji_v2', emoji);
  }

  /** A tap on a palette. Tells whether it was sent: the palette then rests for `emojiDelay`. */
  tapEmoji(name: string): boolean {
    if (Date.now() - this.emojiLastTime < this.emojiDelay) return false;
    this.emojiLastTime = Date.now();
    this.ownEmoji = name;
    this.emoji({ key: name });
    return true;
  }

  /** Tells whether the player waits to see this emoji, which they have sent; it counts once. */
  takeOwnEmoji(name: string): boolean {
    const isOwn = this.ownEmoji === name;
    if (isOwn) this.ownEmoji = undefined;
    return isOwn;
  }

  enterLeaderboard() {
    const { people } = this;
    const isCreator = people.findPlayer(people.hostId)?.isCreator ? 1 : 0;
    people.cheerHost = { id: people.hostId, name: people.hostName, isCreator };
    if (people.host) this.server.enterLeaderboard(this.id, people.hostName);
  }

  /** Resolves with the new balance. The server takes the price by the cheer's id; `hearts` is for analytics. */
  cheer({ hearts, ...cheer }: Omit<CheerDetails, 'multiplayerId'> & { hearts: number }) {
    const overStory = this.room.leaderboardOpen ? SCREEN_TYPE.Leaderboard : SCREEN_TYPE.Story;
    this.room.partners.Managers.analytics.logEvent('multiplayer_cheer_sent', {
      currency: 'hearts',
      amount: hearts,
      cheer_id: cheer.cheerId,
      cheered_player_id: cheer.cheeredPlayerId,
      episode_id: cheer.episodeUid,
      screen: this.room.screenInFront === 'lobby' ? SCREEN_TYPE.Lobby : overStory,
    });
    return this.server.multiplayerCheer({ multiplayerId: this.id, ...cheer });
  }

  addMultiplayerExperience(points: number) {
    if (this.room.partners.playerLevel.getData().playerLevel < LEVEL_CAP) this.multiplayerXp += points;
  }

  grantMultiplayerExperience() {
    if (this.multiplayerXp <= 0) return;
    this.room.partners.playerLevel.grantExperienceAmount(this.multiplayerXp);
    this.multiplayerXp = 0;
  }

  hostSetMuteAll(muted: boolean) {
    this.server.hostSetMuteAll(this.id, muted);
  }

  host_mutePlayer(playerId: string) {
    this.server.hostMutePlayer(this.id, playerId, true);
  }

  host_unmutePlayer(playerId: string) {
    this.server.hostMutePlayer(this.id, playerId, false);
  }

  host_kickPlayer(playerId: string) {
    this.server.hostKickPlayer(this.id, playerId);
  }

  multiplayer_shutDown() {
    this.server.multiplayerShutDown(this.id);
  }

  makePlayerHost(playerId: string) {
    this.server.makePlayerHost(this.id, playerId);
  }

  repairStream() {
    this.server.repairStream(this.id);
  }

  makeSelfHost(transferType: string) {
    this.server.makeSelfHost(this.id, this.people.hostId, transferType);
  }
}
