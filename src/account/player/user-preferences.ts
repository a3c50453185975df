import type { DailyGoalProgress } from '../../../contracts/game-server/player-data';
import { SHOW_DAILY_GOALS_EXISTING_USERS, SHOW_DAILY_GOALS_NEW_USERS } from '../../config/flags';
import { log } from '../../core/log';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { retryPause } from '../../core/timing/retry-pause';
import { UserProgress } from './user-progress';

const HASHTAGS = 'userHashtags';
const NSFW = 'showNsfwContent';

export interface UserHashtags {
  hashtags: string[];
}

const areSameTags = (one: string[], other: string[]) =>
  JSON.stringify([...one].sort()) === JSON.stringify([...other].sort());

/** What the player likes, follows and aims at, as the game server knows it. */
export abstract class UserPreferences extends UserProgress {
  userHashtags: UserHashtags | null = null;
  /** Book ids. */
  favorites: string[] | undefined;
  creatorSubscriptions: number[] | undefined;
  /** 1 for a player blocked in this session, 0 once unblocked again. */
  readonly blockedUsers = new Map<string, 0 | 1>();
  /** The server has yet to say which daily goal the player has. */
  awaitsDailyGoals = false;
  private goalFailures = 0;
  private hashtagsLoaded = false;
  /** The server has answered once. */
  private knowsPreferences = false;
  private hashtagLoad: Promise<boolean> | undefined;
  private subscriptionsLoaded = false;
  /** Follows changed while the list is loading, which the answer can't know yet. */
  private readonly followChanges = new Map<number, boolean>();

  setUserHashtags(preference: UserHashtags) {
    const known = this.userHashtags;
    if (!preference?.hashtags?.length || (known && areSameTags(known.hashtags, preference.hashtags))) return;
    this.userHashtags = preference;
    this.partners.store.setJSON(HASHTAGS, preference);
    this.partners.analytics.logEvent('category_preference_set', {
      categories: JSON.stringify(preference.hashtags),
      changed: known !== null,
    });
  }

  async loadUserHastags(): Promise<void> {
    await this.loadHashtags();
  }

  /** Asks beside the sign-in, before which the server may refuse: then this was no load. */
  async loadUserHashtagsEarly() {
    this.hashtagsLoaded = await this.loadHashtags();
  }

  /** True after the first load, whether or not it succeeded. */
  didLoadHashtags() {
    return this.hashtagsLoaded;
  }

  setUserNsfwSettings(isShown: boolean) {
    this.partners.store.setJSON(NSFW, isShown);
  }

  /** Whether the player wants steamy stories. Before that is known, the server's setting is awaited. */
  async showUserNsfwContent(): Promise<boolean> {
    const { store, server } = this.partners;
    const stored = () => store.readJSON<boolean>(NSFW);
    const known = stored();
    if (known !== null) return known;
    const isLoaded = this.knowsPreferences || (await this.loadHashtags());
    const loaded = stored();
    if (loaded !== null || !isLoaded) return loaded ?? true;
    this.setUserNsfwSettings(true);
    server.updateUserNsfwSettings(true).catch(error => log.warn('[User] updateUserNsfwSettings', error));
    return true;
  }

  async loadFavorites(): Promise<void> {
    const { favorites } = this;
    try {
      const { stories } = await this.partners.server.getFavoriteStories(this.userData.id);
      // The reader has changed one meanwhile, which the answer may not know.
      if (this.favorites !== favorites) return this.loadFavorites();
      this.favorites = stories;
    } catch (error) {
      log.warn('[User] loadFavorites', error);
    }
    this.favorites ??= [];
  }

  async loadCreatorSubscriptions() {
    this.followChanges.clear();
    try {
      const { creatorSubscriptions } = await this.partners.server.getSubscriptionsForUser();
      this.creatorSubscriptions = Array.isArray(creatorSubscriptions) ? creatorSubscriptions : [];
      for (const [creatorId, isFollowed] of this.followChanges) this.changeFollow(creatorId, isFollowed);
    } catch (error) {
      log.warn('[User] loadCreatorSubscriptions', error);
    }
    this.creatorSubscriptions ??= [];
    this.subscriptionsLoaded = true;
  }

  /** True after the first load, whether or not it succeeded. */
  didLoadSubscriptions() {
    return this.subscriptionsLoaded;
  }

  addLocalCreatorSubscription(creatorId: number | string) {
    const id = Number(creatorId);
    if (Number.isNaN(id)) log.error('[addLocalCreatorSubscription] error - creator id NaN:', creatorId);
    else this.changeFollow(id, true);
  }

  addMultipleLocalCreatorSubscriptions(creatorIds: readonly (number | string)[]) {
    for (const creatorId of creatorIds) this.addLocalCreatorSubscription(creatorId);
  }

  removeLocalCreatorSubscription(creatorId: number | string) {
    const id = Number(creatorId);
    if (Number.isNaN(id)) log.error('[removeLocalCreatorSubscription] error - creator id NaN:', creatorId);
    else this.changeFollow(id, false);
  }

  /** `isNewAccount`: the account was created just now. A load that fails is repeated by itself. */
  async loadDailyGoals(isNewAccount = false): Promise<void> {
    const { flags, server, takeDailyGoals } = this.partners;
    try {
      if (this.isNewUser() || !(await flags.get('enable_daily_goals_feature'))) return;
      const isNew = isNewAccount || (await this.isCreatedSinceDailyGoals());
      const variant = isNew
        ? ((await flags.get('daily_goals_new_users')) ?? SHOW_DAILY_GOALS_NEW_USERS)
        : ((await flags.get('daily_goals_existing_users')) ?? SHOW_DAILY_GOALS_EXISTING_USERS);
      if (variant === 'hide_daily_goals') {
        this.setDailyGoals({});
        return;
      }
      this.awaitsDailyGoals = true;
      const before = this.getDailyGoalsProgress();
      const answer = await server.getDailyGoals();
      // An episode or a reward was reported meanwhile: the answer may not know of it.
      if (this.getDailyGoalsProgress() !== before) return await this.loadDailyGoals(isNewAccount);
      this.awaitsDailyGoals = false;
      this.goalFailures = 0;
      cancelTimer(this, 'daily goals');
      if (answer && Object.keys(answer).length) takeDailyGoals(answer);
    } catch (error) {
      log.warn('loadUserDailyGoalsError: ', error);
      const askAgain = () => void this.loadDailyGoals(isNewAccount);
      replaceTimer(this, 'daily goals', retryPause(++this.goalFailures), askAgain);
    }
  }

  setDailyGoals(progress: DailyGoalProgress) {
    this.userData.dailyGoals = progress;
    this.saveUserData();
  }

  getDailyGoalsProgress() {
    return this.userData.dailyGoals;
  }

  protected loadPreferences() {
    const stored = this.partners.store.readJSON<UserHashtags>(HASHTAGS);
    if (stored?.hashtags?.length) this.userHashtags = stored;
  }

  /** Whether the server answered; callers during a running load share it. */
  private loadHashtags(): Promise<boolean> {
    this.hashtagLoad ??= this.askForHashtags().finally(() => {
      this.hashtagLoad = undefined;
      this.hashtagsLoaded = true;
    });
    return this.hashtagLoad;
  }

  private async askForHashtags() {
    try {
      const { hashtags: preference } = await this.partners.server.getUserHashtags();
      const tags = preference?.hashtags;
      if (tags) this.setUserHashtags(Array.isArray(tags) ? { hashtags: tags } : tags);
      if (preference?.showNsfwContent !== undefined)
        this.setUserNsfwSettings(Boolean(preference.showNsfwContent));
      this.knowsPreferences = true;
      return true;
    } catch (error) {
      log.warn('[User] loadUserHastags', error);
      return false;
    }
  }

  private changeFollow(creatorId: number, isFollowed: boolean) {
    this.followChanges.set(creatorId, isFollowed);
    if (!isFollowed) this.creatorSubscriptions = this.creatorSubscriptions?.filter(id => id !== creatorId);
    else if (!this.creatorSubscriptions?.includes(creatorId))
      this.creatorSubscriptions = [...(this.creatorSubscriptions ?? []), creatorId];
  }

  private async isCreatedSinceDailyGoals() {
    const { createdAt } = this.userData;
    if (!createdAt) return false;
    const start = new Date(String(await this.partners.flags.get('daily_goals_feature_start_date'))).getTime();
    if (Number.isNaN(start)) log.warn('daily goals feature start date error -', start);
    return new Date(createdAt).getTime() > start;
  }
}
