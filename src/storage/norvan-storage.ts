import type { GameData, MergedGameData, PlayerRecord } from '../../contracts/game-server/player-data';
import { DEVELOPER_MODE } from '../config/flags';
import { log } from '../core/log';
import { cancelTimer, replaceTimer } from '../core/timing/replace-timer';
import { deviceStorage } from '../platform/device-storage';
import type { BackingStorage } from './backing-storage';
import { EditedFields } from './edited-fields';
import { LocalStore } from './local-store';
import { PLAYER_DATA, type PlayerDataModels, type PlayerDataServer, type PulledData } from './player-data';

const DUMP_FLAG = '__DATA_DUMPED__';
const WAITING_KEYS = '__DATA_WAITING__';
const SWITCHING_FLAG = '__DATA_SWITCHING__';
const UPLOAD_WAIT = 2000;
/** A server that stays away is asked again after 2, 4, 8 … 64 seconds. */
const MAX_DOUBLINGS = 5;

/**
 * The app's one key/value store. It keeps the game server's copy of the player's data current: everything in
 * one dump once per install, then each key after it changed.
 */
export class NorvanStorage extends LocalStore {
  /** Set while a sign-in by account link runs, which uploads the player's record itself. */
  isOAuthLoading = false;

  private readonly rebuilds = new Set<() => void>();
  /** The keys whose values the server doesn't have yet. They outlive the process. */
  private readonly waiting = new Set<string>();
  private readonly edited = new EditedFields(this.backing);
  private isReady = false;
  /** The server has newer data: what is older must not go there before a pull. */
  private isPullDue = false;
  private isTakingOver = false;
  private failures = 0;
  private batch: Promise<void> | undefined;
  private server: PlayerDataServer | undefined;
  private models: PlayerDataModels | undefined;

  constructor(
    backing: BackingStorage,
    private readonly events: EventTarget = globalThis.window ?? new EventTarget(),
  ) {
    super(backing);
    const kept = this.readJSON<unknown>(WAITING_KEYS);
    for (const key of Array.isArray(kept) ? kept : [])
      if (PLAYER_DATA.get(key)?.upload) this.waiting.add(key);
    events.addEventListener('online', this.startAfresh);
  }

  /** Who is signed in; nothing before the player's models exist. */
  get playerId() {
    return this.models?.playerId();
  }

  /** Makes the game server and the player's models known, once they exist. */
  connect(server: PlayerDataServer, models: PlayerDataModels) {
    this.server = server;
    this.models = models;
  }

  /** Uploads start with the first login; called before each attempt. */
  registerForEvent() {
    this.events.addEventListener('norvan_connected', this.becomeReady, { once: true });
  }

  /** Null until the server has once taken all of the player's data. */
  hasDumpedData(): string | null {
    return this.backing.getItem(DUMP_FLAG);
  }

  resetDumpedDataFlag() {
    this.backing.removeItem(DUMP_FLAG);
  }

  /** A pull of another player has begun, here or before the app was killed, and hasn't ended. */
  isSwitchingPlayer(): boolean {
    return this.backing.getItem(SWITCHING_FLAG) !== null;
  }

  /** The server is known to have newer data: changes wait for the next pull. */
  holdUploads() {
    this.isPullDue = true;
  }

  /** All of the player's data, without what names the player or this device. */
  getUserGameData(): GameData {
    const record = this.readJSON<PlayerRecord>('user');
    if (!record) throw new Error('There is no player record yet.');
    const { name, avatarURL, id, serverId, ...user } = record;
    const data: Record<string, unknown> = {};
    for (const [key, { fallback }] of PLAYER_DATA) data[key] = this.readJSON(key) ?? fallback;
    return { ...data, user } as GameData;
  }

  /**
   * Replaces this device's data by the server's copy and rebuilds the player's models from it. Changes that
   * are still to be uploaded survive only if they were made by the player whose data this is.
   */
  async fetchUserGameData({ isSamePlayer = false } = {}) {
    const { server, models } = this.partners();
    this.holdUploads();
    if (!isSamePlayer) this.backing.setItem(SWITCHING_FLAG, 'true');
    await this.batch;
    const formerName = this.readJSON<PlayerRecord>('user')?.name;
    const { gameData } = await server.getUserGameData();
    if (!gameData) throw new Error('The server sent no game data.');
    if (!isSamePlayer) this.waiting.clear();
    this.applyUserGameData(this.withWaiting(gameData, formerName));
    this.keepWaitingKeys();
    this.rebuildData();
    this.backing.removeItem(SWITCHING_FLAG);
    this.isPullDue = false;
    this.scheduleUpload();
    await models
      .restoreAvatar(isSamePlayer)
      .catch(error => log.warn('[norvanStorage] The avatar was not compared.', error));
  }

  /** Writes pulled data without uploading it again. */
  applyUserGameData(data: PulledData) {
    this.takeOver(() => {
      for (const [key, value] of Object.entries(data)) {
        if (value === null || value === undefined) continue;
        const kept = key === 'user' && data.user ? this.partners().models.adopt(data.user) : value;
        this.backing.setItem(key, JSON.stringify(kept));
      }
    });
  }

  /** Has `action` run after each rebuild of the player's models; returns the remover. */
  onRebuild(action: () => void): () => void {
    this.rebuilds.add(action);
    return () => this.rebuilds.delete(action);
  }

  /** Has everything that holds player data in memory read it again. */
  rebuildData() {
    this.partners().models.rebuild();
    for (const action of this.rebuilds) action();
  }

  override clear() {
    super.clear();
    this.waiting.clear();
    cancelTimer(this, 'upload');
  }

  protected override entryChanged(key: string, before: string | null) {
    if (!PLAYER_DATA.get(key)?.upload || this.isTakingOver || (key === 'user' && this.isOAuthLoading)) return;
    if (key === 'user') this.edited.note(before, this.backing.getItem(key));
    this.waiting.add(key);
    this.keepWaitingKeys();
    this.scheduleUpload();
  }

  private becomeReady = () => {
    this.isReady = true;
    this.startAfresh();
  };

  private startAfresh = () => {
    this.failures = 0;
    this.scheduleUpload();
  };

  private partners() {
    if (!this.server || !this.models) throw new Error('The local store is not connected yet.');
    return { server: this.server, models: this.models };
  }

  private scheduleUpload() {
    const hasUploads = this.waiting.size > 0 && !this.isPullDue;
    if (!this.isReady || this.batch || (!hasUploads && this.hasDumpedData())) return;
    const doublings = Math.min(Math.max(this.failures - 1, 0), MAX_DOUBLINGS);
    if (this.hasDumpedData() || this.failures)
      replaceTimer(this, 'upload', UPLOAD_WAIT * 2 ** doublings, () => this.startBatch());
    // The start waits for the first dump, and everything travels in it anyway.
    else queueMicrotask(() => this.startBatch());
  }

  private startBatch() {
    this.batch ??= this.upload().finally(() => {
      this.batch = undefined;
      this.scheduleUpload();
    });
  }

  private async upload() {
    if (DEVELOPER_MODE) log.info('[norvanStorage] To upload:', [...this.waiting].join(', '));
    let hasFailed = this.hasDumpedData() === null && !(await this.dump());
    for (const key of [...this.waiting]) {
      if (this.isPullDue) break;
      try {
        await this.uploadEntry(key);
      } catch (error) {
        log.warn(`[norvanStorage] "${key}" was not uploaded and waits for the next batch.`, error);
        hasFailed = true;
      }
    }
    this.failures = hasFailed ? this.failures + 1 : 0;
  }

  private async uploadEntry(key: string) {
    const { upload, fallback } = PLAYER_DATA.get(key)!;
    const sent = this.textsOf([key]);
    await this.partners().server[upload!]((this.readJSON(key) ?? fallback) as never);
    this.settle(sent);
  }

  /** Sends everything; tells whether the server has it now. */
  private async dump(): Promise<boolean> {
    const sent = this.textsOf(this.waiting);
    // A dump doesn't carry the name.
    if (this.edited.names.includes('name')) sent.delete('user');
    try {
      const merged = await this.partners().server.userGameDataDump(this.getUserGameData());
      this.backing.setItem(DUMP_FLAG, 'true');
      this.settle(sent);
      log.info('[norvanStorage] Dumped user data');
      this.report({ event: 'data dump sucessful', kDataDumped: 1 });
      this.merge(merged);
      return true;
    } catch (error) {
      return this.explainFailedDump(error as Error & { originalMessage?: string });
    }
  }

  private textsOf(keys: Iterable<string>) {
    return new Map([...keys].map(key => [key, this.backing.getItem(key)]));
  }

  /** These keys need no upload any more, except for those that changed while they were on their way. */
  private settle(sent: Map<string, string | null>) {
    for (const [key, text] of sent) if (text === this.backing.getItem(key)) this.waiting.delete(key);
    this.keepWaitingKeys();
  }

  private keepWaitingKeys() {
    if (!this.waiting.has('user')) this.edited.clear();
    if (this.waiting.size) this.backing.setItem(WAITING_KEYS, JSON.stringify([...this.waiting]));
    else this.backing.removeItem(WAITING_KEYS);
  }

  /** The server's data, joined with the changes that it doesn't know yet. `formerName`: the one before the pull. */
  private withWaiting(data: PulledData, formerName?: string): PulledData {
    const joined = { ...data } as Record<string, unknown>;
    for (const key of this.waiting) {
      const own = this.readJSON(key);
      const { join = (newer: never) => newer } = PLAYER_DATA.get(key)!;
      if (own !== null) joined[key] = joined[key] ? join(own as never, joined[key] as never) : own;
    }
    const user = this.waiting.has('user') && this.readJSON<Record<string, unknown>>('user');
    if (!user) return joined;
    // A name counts once the server has given it, so the server's is the newest, but for one that it gave meanwhile.
    const named = data.user?.name && user.name === formerName ? { name: data.user.name } : {};
    joined.user = { ...(joined.user as object), ...this.edited.valuesOf(user), ...named };
    return joined;
  }

  private merge(merged: MergedGameData | undefined) {
    try {
      if (merged) this.takeOver(() => this.partners().models.merge(merged));
    } catch (error) {
      log.warn('[norvanStorage] The merged data was not taken over.', error);
    }
  }

  /** What came from the server isn't uploaded again. */
  private takeOver(write: () => void) {
    this.isTakingOver = true;
    try {
      write();
    } finally {
      this.isTakingOver = false;
    }
  }

  private explainFailedDump(error: Error & { originalMessage?: string }) {
    const { name, message, originalMessage } = error;
    this.report({
      event: 'data dump error',
      errorName: name,
      errorMessage: message,
      error: JSON.stringify(error),
    });
    const hasData = originalMessage === 'user has already dumped';
    if (hasData) this.backing.setItem(DUMP_FLAG, 'true');
    log.warn(`[norvanStorage] ${hasData ? 'User data already dumped' : 'The dump is tried again'}.`, error);
    return hasData;
  }

  /** A line in the server's log; nothing depends on it. */
  private report(info: Record<string, unknown>) {
    this.server?.logEvent(info).catch(() => undefined);
  }
}

export const norvanStorage = new NorvanStorage(deviceStorage);
