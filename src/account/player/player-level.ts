import type { PlayerLevelRecord } from '../../../contracts/game-server/player-data';
import type { EpisodeId } from '../../../contracts/story-content';
import { LEVEL_CAP, LEVEL_DATA } from '../../config/tables';
import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';
import { dictionary } from './dictionary';
import type { PlayerAnalytics } from './player-partners';
import { loadRecord } from './saved-record';

declare module '../../app/registry' {
  interface App {
    playerLevel: PlayerLevel;
  }
}

const KEY = 'playerLevel';

/** The player's level and experience. What an episode earns is banked until its end. */
export class PlayerLevel {
  data!: PlayerLevelRecord;
  /** Told after each new level. */
  onLevelUp: (() => void) | undefined;

  constructor(
    private readonly store: LocalStore,
    private readonly analytics: PlayerAnalytics,
  ) {
    this.build();
  }

  build() {
    this.loadData();
  }

  loadData() {
    const { data, filled } = loadRecord(this.store, KEY, { playerLevel: 0, playerXp: 0, bankedXp: {} });
    this.data = { ...data, bankedXp: dictionary(data.bankedXp) };
    if (filled.length) this.save();
  }

  resume() {
    if (!this.data.playerLevel) this.loadData();
  }

  getData() {
    return this.data;
  }

  /** From 0 to 1; above 1 while experience beyond the next level waits for the next grant. */
  percentTowardsNextLevel() {
    if (this.isAtCap) return 1;
    const { playerLevel, playerXp } = this.data;
    return (playerXp - LEVEL_DATA[playerLevel]!.exp) / LEVEL_DATA[playerLevel + 1]!.difference;
  }

  /** Banks points for the episode. */
  addExperience(points: number, episodeId: EpisodeId) {
    // Another window may have earned some.
    this.loadData();
    if (this.isAtCap) return;
    this.data.bankedXp[episodeId] = (this.data.bankedXp[episodeId] ?? 0) + points;
    this.save();
  }

  /** Grants what the episode has earned. */
  grantExperience(episodeId: EpisodeId) {
    this.loadData();
    const level = this.raise(this.data.bankedXp[episodeId] ?? 0);
    if (level) this.analytics.logBranchEvent('ACHIEVE_LEVEL', undefined, { level });
    this.data.bankedXp[episodeId] = 0;
    this.save();
  }

  /** Grants points at once, as a live session does at its end. */
  grantExperienceAmount(points: number) {
    this.loadData();
    if (this.isAtCap) return;
    this.raise(points);
    this.save();
  }

  /** Takes the server's level when more experience stands behind it. */
  patch(server: PlayerLevelRecord | null) {
    if (!server || !(server.playerXp > this.data.playerXp)) return;
    this.data.playerXp = server.playerXp;
    this.data.playerLevel = server.playerLevel;
    this.save();
    log.info(`[PlayerLevel] patch playerLevel = ${server.playerLevel}`);
  }

  private get isAtCap() {
    return this.data.playerLevel >= LEVEL_CAP;
  }

  /** Adds the points; answers with the new level when they reach one. A grant raises by one level at most. */
  private raise(points: number): number | undefined {
    if (this.isAtCap) return undefined;
    this.data.playerXp += points;
    const next = LEVEL_DATA[this.data.playerLevel + 1]!;
    if (this.data.playerXp < next.exp) return undefined;
    this.data.playerLevel = next.level;
    if (this.isAtCap) this.data.playerXp = next.exp;
    this.onLevelUp?.();
    this.analytics.logFacebookAppEvent('fb_mobile_level_achieved', { fb_level: String(next.level) });
    return next.level;
  }

  private save() {
    this.store.setJSON(KEY, this.data);
  }
}
