import type { EventReward } from '../../../contracts/game-server/events';
import type { Participant, VoteEnd } from '../../../contracts/live/records';
import type { EpisodeContent } from '../../../contracts/story-content';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import type { Room } from '../room/room';
import { isTournamentStory } from './tournament-stories';

declare module '../../app/registry' {
  interface Managers {
    competitiveModeManager: CompetitiveModeManager;
  }
}

/** The room's role numbers. */
export const USER_TYPES = { NONE: -1, SPECTATOR: 0, HOST: 1, COMPETITOR: 2 } as const;
export type UserType = (typeof USER_TYPES)[keyof typeof USER_TYPES];

/** Who leaves is only marked, so that a winner who has left is still found. */
export type CompetitiveUser = Participant & { isRemoved: boolean };

/** Who competes in the player's room, who is out and who has won. */
export class CompetitiveModeManager {
  /** The room plays a tournament story, or is about to. */
  isTournament = false;
  screenType: 'unknown' | 'lobby' | 'story' | 'leaderboard' = 'unknown';
  rewardData: EventReward | null = null;
  /** The player came into a running tournament, and has not been told yet that they only watch. */
  shouldDisplayInitialSpectatorBadge = false;
  /** By account id, in the order of arrival. */
  private readonly usersList = new Map<string, CompetitiveUser>();
  private winnersNorvanIds: string[] = [];
  /** An entry for each elimination that put somebody out. */
  private usersEliminationHistory: CompetitiveUser[][] = [];
  private listeners: { name: string; callback(): void }[] = [];
  private role: UserType = USER_TYPES.NONE;
  /** The game that the room has announced last, and the one that was started last. */
  private roundNum = 0;
  private startedRoundNum = 0;
  private storyData: EpisodeContent | undefined;
  private room: Room | undefined;

  /** The room is confirmed. What it does next, it tells this manager before any screen. */
  init(room: Room) {
    this.room = room;
    this.setStoryData(this.storyData);
  }

  uninit() {
    this.rewardData = null;
  }

  /** Forgets the room that the player has left. */
  reset() {
    this.usersList.clear();
    this.winnersNorvanIds = [];
    this.usersEliminationHistory = [];
    this.listeners = [];
    this.isTournament = this.shouldDisplayInitialSpectatorBadge = false;
    this.role = USER_TYPES.NONE;
    this.screenType = 'unknown';
    this.roundNum = this.startedRoundNum = 0;
    this.storyData = undefined;
    this.rewardData = null;
    this.room = undefined;
  }

  setStoryData(storyData: EpisodeContent | undefined) {
    this.storyData = storyData;
    this.isTournament = storyData !== undefined && isTournamentStory(storyData);
  }

  setReward(reward: EventReward | null) {
    this.rewardData = reward;
  }

  get isLeaderboard() {
    return this.screenType === 'leaderboard';
  }

  get userType() {
    return this.role;
  }

  set userType(role: UserType) {
    if (role === this.role) return;
    this.role = role;
    this.updateUserRoleText();
  }

  get isSpectatorOrMissingUserType() {
    return this.role === USER_TYPES.NONE || this.role === USER_TYPES.SPECTATOR;
  }

  /** The player's own record, once the room has sent it. */
  get ownUser() {
    return this.getUserByPlayerId(this.room?.partners.user.id);
  }

  getRoleName() {
    if (this.role === USER_TYPES.COMPETITOR) return 'Competitor';
    return this.role === USER_TYPES.SPECTATOR ? 'Spectator' : null;
  }

  /** The room's screens redraw their role line with its people. */
  updateUserRoleText() {
    if (this.isTournament) raise('multiplayermanager_playerchange');
  }

  /** Takes the role that the room's record gives the player. */
  takeOwnRole() {
    const own = this.ownUser;
    if (this.room?.people.host || own?.host) this.userType = USER_TYPES.HOST;
    else if (own) this.userType = own.isPlayer ? USER_TYPES.COMPETITOR : USER_TYPES.SPECTATOR;
  }

  getUserByPlayerId(playerId: string | undefined) {
    return [...this.usersList.values()].findLast(user => sameId(user.playerId, playerId));
  }

  /** On the leaderboard, the winners. */
  getCompetitors() {
    return [...this.usersList.values()].filter(user =>
      this.isLeaderboard ? this.isUserAWinner(user.norvanId) : user.isPlayer && !user.host && !user.isRemoved,
    );
  }

  /** A winner may have left before the player came. */
  getCompetitorsNum() {
    return this.isLeaderboard ? this.winnersNorvanIds.length : this.getCompetitors().length;
  }

  get eliminationChoiceCount() {
    return this.usersEliminationHistory.length;
  }

  getEliminatedInLatestRound() {
    return this.usersEliminationHistory.at(-1) ?? [];
  }

  /** Only a tournament's leaderboard names winners. They stay, whatever the host picks to play next. */
  setWinnersNorvanIds(norvanIds: string[]) {
    this.winnersNorvanIds = norvanIds;
    this.onUsersListChange();
  }

  isUserAWinner(norvanId: string) {
    return this.isLeaderboard && this.winnersNorvanIds.includes(norvanId);
  }

  /** Returns the removal of this one listener; others may have the same name. */
  addOnUsersListChangeCallback(callback: () => void, name: string) {
    const entry = { name, callback };
    if (name) this.listeners.push(entry);
    else log.error('callbackName needs at least one char');
    return () => {
      this.listeners = this.listeners.filter(other => other !== entry);
    };
  }

  onUsersListChange() {
    for (const { callback } of this.listeners) callback();
  }

  addUsers(users: Participant[]) {
    for (const user of users.filter(({ audienceType }) => audienceType !== 'webGuest')) {
      const known = this.usersList.get(user.norvanId);
      // A host who has left and comes back competes like anybody else.
      const host = known?.host && !known.isRemoved;
      this.usersList.set(user.norvanId, { ...known, host, ...user, isRemoved: false });
      if (this.room?.people.isSelf(user.playerId)) this.takeOwnRole();
    }
    this.onUsersListChange();
  }

  removeUserByPlayerId(playerId: string) {
    const user = this.getUserByPlayerId(playerId);
    if (!user) return;
    user.isRemoved = true;
    this.room?.audience.updateUserValues(user.norvanId, { isPlayer: false });
    this.onUsersListChange();
  }

  /** Only the result of an elimination has a scoreboard. The story screen changes the player's own role. */
  eliminate(result: VoteEnd) {
    if (!result.scoreBoard) return;
    const survivors = new Set(result.survivingPlayers?.map(({ norvanId }) => norvanId));
    const eliminated = this.guests.filter(user => user.isPlayer && !survivors.has(user.norvanId));
    for (const user of this.guests) user.isPlayer = survivors.has(user.norvanId);
    for (const { norvanId } of eliminated)
      this.room?.audience.updateUserValues(norvanId, { isPlayer: false });
    if (eliminated.length > 0) this.usersEliminationHistory.push(eliminated);
    this.onUsersListChange();
    this.updateUserRoleText();
  }

  /** The room has chosen what it plays next. */
  setNextEpisode(episode: EpisodeMetadata | undefined) {
    this.isTournament = Boolean(episode?.book.tournament?.isTournament);
  }

  announceRound(round: number) {
    this.roundNum = round;
  }

  startRound() {
    const { room } = this;
    if (room?.multiplayerId && this.startedRoundNum !== this.roundNum) {
      const { audience, multiplayerId, partners, people, server } = room;
      this.usersEliminationHistory = [];
      this.userType = people.host ? USER_TYPES.HOST : USER_TYPES.COMPETITOR;
      if (!people.host) server.changeRole(multiplayerId, partners.user.id, USER_TYPES.COMPETITOR);
      for (const user of this.guests) {
        user.isPlayer = true;
        audience.updateUserValues(user.norvanId, { isPlayer: true });
      }
    }
    this.startedRoundNum = this.roundNum;
    this.onUsersListChange();
  }

  private get guests() {
    return [...this.usersList.values()].filter(user => !user.host);
  }
}

export const competitiveModeManager = new CompetitiveModeManager();
