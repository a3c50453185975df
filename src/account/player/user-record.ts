import type { PlayerRecord, PublicPlayerRecord } from '../../../contracts/game-server/player-data';
import { serverEnv } from '../../config/environments';
import { USERNAME_MIN_LIMIT } from '../../config/limits';
import { PROFILE_PIC_COLORS } from '../../config/tables';
import { isRecord } from '../../core/data/is-record';
import { getRandomInt } from '../../core/data/random';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { UserPartners } from './player-partners';
import { loadRecord } from './saved-record';

const KEY = 'user';
const ACCOUNT_KEY = 'did';
const DAY = 24 * 60 * 60 * 1000;

const TUTORIALS = [
  'storyFtue',
  'storyFtue2',
  'topTrait',
  'traitKey',
  'choiceTraits',
  'choiceHelp',
  'commentsWhileWaiting',
  'profile',
  'store',
  'chat',
  'comments',
  'unlockChoice',
  'statChange',
  'statReqMet',
  'avatar',
  'home',
  'requestTraitKey',
  'startNextChapter',
] as const;
export type Tutorial = (typeof TUTORIALS)[number];

const defaultUser = {
  version: '3',
  name: '',
  color: '',
  history: { decisions: 0, stories: 0, tutorialStep: 0, profileStep: 0, timeSpent: 0 },
  tutorials: Object.fromEntries(TUTORIALS.map(name => [name, false])),
};

type Fields = Record<string, unknown>;

/** Takes over each stored field that this window hasn't changed itself. */
function takeNewer(own: Fields, known: Fields, stored: Fields) {
  for (const [field, value] of Object.entries(stored)) {
    const [mine, before] = [own[field], known[field]];
    if (isRecord(mine) && isRecord(before) && isRecord(value)) takeNewer(mine, before, value);
    else if (JSON.stringify(mine) === JSON.stringify(before)) own[field] = value;
  }
}

/** The player's record: who plays on this device, how far, and what the tutorials have shown. */
export abstract class UserRecord {
  userData!: PlayerRecord;
  /** The account id that other players see. */
  norvanId: string | undefined;
  email: string | null = null;
  /** Null for players who are no administrators, absent before the first login. */
  adminKey: string | null | undefined;
  readonly apiEnvironment = serverEnv;
  /** From the creation of the record until the first run's prompts have been shown. */
  isFirstAppSession = false;
  /** The record as this window has last read or stored it. */
  private known: Fields = {};
  private resetUser = false;
  private timeCounted = 0;

  constructor(protected readonly partners: UserPartners) {}

  get id() {
    return this.userData.id;
  }

  get serverId() {
    return this.userData.serverId;
  }

  get name() {
    return this.userData.name;
  }

  getUserData() {
    return this.userData;
  }

  /** The credential stays out of the store: the device knows it. */
  saveUserData() {
    this.takeOtherChanges();
    const { serverId, ...record } = this.userData;
    this.partners.store.setJSON(KEY, record);
    this.known = structuredClone(record);
  }

  /** Another window may have changed the record since: of each field the last change counts. */
  protected takeOtherChanges() {
    const stored = this.partners.store.readJSON<PlayerRecord>(KEY);
    if (!isRecord(stored)) return;
    const { history } = this.userData;
    for (const [counter, value] of Object.entries(stored.history ?? {}) as [keyof typeof history, number][])
      history[counter] = Math.max(history[counter] ?? 0, value);
    takeNewer(this.userData, this.known, { ...stored, history });
  }

  /** True once after a start that found the data of a version too old to keep. */
  shouldResetUser(): boolean {
    const { resetUser } = this;
    this.resetUser = false;
    return resetUser;
  }

  /** Whoever has yet to choose a name. */
  isNewUser() {
    return this.userData.name.length < USERNAME_MIN_LIMIT;
  }

  isFirst24Hours() {
    const { createdAt } = this.userData;
    return !createdAt || Date.now() < new Date(createdAt).getTime() + DAY;
  }

  isUserRegistered() {
    return Boolean(this.email);
  }

  /** Takes the ids of a sign-in. */
  setUserIds(accountId: string | undefined, creatorId: number | undefined, adminKey: string | null) {
    if (accountId && accountId !== this.norvanId) this.keepNorvanId(accountId);
    this.setAuthorId(creatorId);
    this.adminKey = adminKey;
    this.saveUserData();
  }

  /** The first account id holds; the server learns of another one. */
  refreshNorvanId(accountId: string | undefined, sourceTag: string) {
    if (!accountId) return;
    if (!this.norvanId) this.keepNorvanId(accountId);
    else if (!sameId(accountId, this.norvanId))
      this.partners.server.reportNorvanId(this.norvanId, accountId, sourceTag).catch(() => undefined);
  }

  setAuthorId(creatorId?: number | null) {
    this.userData.authorId = creatorId || 0;
  }

  isTutorialComplete(name: Tutorial) {
    return Boolean(this.userData.tutorials[name]);
  }

  setTutorialComplete(name: Tutorial, value: boolean, parameters: Record<string, unknown> = {}) {
    if (name === 'avatar' && !this.isTutorialComplete(name)) {
      this.partners.analytics.logBranchEvent('COMPLETE_TUTORIAL');
      this.partners.analytics.logEvent('ftue_completed', parameters);
    }
    this.userData.tutorials[name] = value;
    this.saveUserData();
  }

  updateTutorialStep(step: number) {
    this.raiseCounter('tutorialStep', step);
  }

  updateProfileStep(step: number) {
    this.raiseCounter('profileStep', step);
  }

  incrementStoriesCompleted() {
    this.raiseCounter('stories', this.userData.history.stories + 1);
  }

  incrementDecisionsMade() {
    this.raiseCounter('decisions', this.userData.history.decisions + 1);
  }

  /** Adds the time since the app came to the front; stored with the next change. */
  updateTimeSpent() {
    const { history } = this.userData;
    // A phone may report one departure twice.
    const start = Math.max(this.partners.activeSince(), this.timeCounted);
    this.timeCounted = Date.now();
    history.timeSpent = Math.trunc(history.timeSpent) + (this.timeCounted - start) / 1000;
  }

  logState() {
    const { id, history } = this.userData;
    const { stories, decisions, timeSpent } = history;
    this.partners.analytics.logEvent('User', { player_id: id, stories, decisions, timeSpent });
  }

  /** Takes over the server's larger counters and finished tutorials. */
  patchHistory(server: PublicPlayerRecord | null) {
    if (!server) return;
    const { history, tutorials } = this.userData;
    for (const counter of ['decisions', 'stories', 'timeSpent'] as const)
      history[counter] = Math.max(history[counter], server.history?.[counter] ?? 0);
    if (server.tutorials?.avatar && !tutorials.avatar) this.partners.store.set('guest', true);
    for (const [name, isComplete] of Object.entries(server.tutorials ?? {}))
      tutorials[name] = isComplete || Boolean(tutorials[name]);
    this.saveUserData();
  }

  getNotificationData(): { pushToken: string; uaChannel: string } {
    return this.partners.store.readJSON('notifications') ?? { pushToken: '', uaChannel: '' };
  }

  protected loadUserData() {
    const { device, store } = this.partners;
    this.norvanId = store.get(ACCOUNT_KEY) ?? this.norvanId;
    const id = device.sharedId.toLowerCase();
    const { data, wasStored, filled } = loadRecord(store, KEY, { id, ...defaultUser });
    // Progress that earlier versions kept in the record.
    const { progress, ...record } = data as typeof data & { progress?: unknown };
    this.userData = { ...record, serverId: device.nativeUniqueId.toLowerCase() };
    this.known = structuredClone(data);
    this.resetUser = wasStored && filled.includes('version');
    if (!wasStored) this.isFirstAppSession = true;
    else if (filled.length) log.info(`[LOAD USER] filled: ${filled.join(', ')}`);
    if (!this.userData.color) this.drawColour();
    else if (filled.length) this.saveUserData();
  }

  /** A new background for the initials picture. */
  protected drawColour() {
    this.userData.color = PROFILE_PIC_COLORS[getRandomInt(0, PROFILE_PIC_COLORS.length)]!;
    this.saveUserData();
  }

  private keepNorvanId(accountId: string) {
    this.norvanId = accountId;
    this.partners.store.set(ACCOUNT_KEY, accountId);
  }

  private raiseCounter(counter: keyof PlayerRecord['history'], value: number) {
    if (value <= this.userData.history[counter]) return;
    this.userData.history[counter] = value;
    this.saveUserData();
  }
}
