/*
 * Weighs whether to offer a follow, and opens the sheet if nothing speaks against it. After a
 * story, `init` loads the creator and the limits, and `displayFollowCreatorsModal` decides. For a
 * live session the creator is saved first, the playing time is added when it ends, and another
 * controller can later make the offer from storage alone. Dismissals are counted per creator in
 * storage and shared by both ways.
 */
import type { PlayerProfile } from '../../../contracts/game-server/profiles';
import type { EpisodeContent } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { StatsigVariables } from '../../config/statsig-variables';
import type { Scope } from '../../core/scope';
import { norvanStorage } from '../../storage/norvan-storage';
import { loadAuthor } from '../ending/load-author';
import type { AuthorRecord } from '../state/screen-state';
import { ANALYTICS_EVENTS_TYPES, FollowCreatorsModalSliding } from './follow-creators-modal-sliding';
import {
  type FollowCreatorRecord,
  getStorageSavedCreatorData,
  STORAGE_SETTINGS,
  savePrompt,
} from './saved-prompt';

/** Each with its flag and the value that holds without it. */
const SETTINGS = {
  minNumOfCreatorsToFollow: [StatsigVariables.FCMinNumOfCreatorsToFollow, 6],
  minNumOfCreatorsStoriesToPlay: [StatsigVariables.FCMinNumOfCreatorsStoriesToPlay, 6],
  maxSinglePlayerDismisses: [StatsigVariables.FCMaxSinglePlayerDismisses, 2],
  maxMultiplayerHostLeftDismisses: [StatsigVariables.FCMaxMultiplayerHostLeftDismisses, 3],
  maxMultiplayerUserLeftDismisses: [StatsigVariables.FCMaxMultiplayerUserLeftDismisses, 2],
  streamMinutesToShowPopup: [StatsigVariables.FCNumOfStreamMinutesToShowPopup, 3],
} as const;

type Setting = keyof typeof SETTINGS;

/**
 * Dismissals by creator id. It is read from storage on each call, so counts written by another
 * controller are seen as well.
 */
const getDismiss = () =>
  norvanStorage.readJSON<Record<number, number>>(STORAGE_SETTINGS.DISMISSED_CREATORS) ?? {};

/** Decides whether the reader is offered to follow the author of a story, or the host of a session. */
export class FollowCreatorsModalController {
  /**
   * Stays false when the prompt comes from storage, as `init` isn't called on that way;
   * `exitAction` then doesn't run.
   */
  private isEndingScreen = false;
  private authorData: AuthorRecord | undefined;
  private hostData: PlayerProfile | undefined;
  private readonly settings: Partial<Record<Setting, number>> = {};

  /** No sheet opens after the scope has ended, and an open one goes with it. */
  constructor(private readonly scope: Scope) {}

  /** `hostId` names the host while a live session plays. */
  async init(
    storyData: EpisodeContent,
    authorData: AuthorRecord | undefined,
    hostId: string | null,
    isEndingScreen = false,
  ) {
    this.isEndingScreen = isEndingScreen;
    // If the host's profile can't be loaded, `getCreatorData` yields a null id and no sheet opens.
    if (hostId) {
      this.hostData = await app.Managers.serverGateway
        .getPlayerProfile({ profilePlayerId: hostId })
        .catch(() => undefined);
    } else {
      this.authorData = authorData ?? (await loadAuthor(app.Managers.serverGateway, storyData));
    }
    await this.updateSettings();
  }

  /**
   * Replaces any earlier record. Until `updateCreatorInStorage` fills in the time, null counts as
   * 0 minutes, which is too short for an offer.
   */
  saveCreatorInStorage(isHost = false) {
    savePrompt({ creatorData: this.getCreatorData(), playTime: null, isHost, isQuit: null });
  }

  /**
   * The spread keeps the creator and `isHost`. If nothing was saved, the new record has no
   * creator, and the display from storage ignores it.
   */
  updateCreatorInStorage(playTime: number, isQuit = false) {
    savePrompt({ ...getStorageSavedCreatorData(), playTime, isQuit });
  }

  /** Whether the sheet opened. On an ending screen its closing runs `exitAction`. */
  async displayFollowCreatorsModal(
    exitAction: () => unknown,
    storageData?: FollowCreatorRecord,
    isMultiplayer = false,
    isQuit = false,
  ): Promise<boolean> {
    const { creatorId, creatorFullName, creatorProfileImage } = storageData ?? this.getCreatorData();
    // Nobody is asked to follow themselves. A missing author id becomes NaN, which equals no
    // creator, so such readers pass.
    if (!creatorId || creatorId === Number(app.user.userData.authorId)) return false;
    const profile = await app.Managers.serverGateway.getPlayerProfile({ creatorId }).catch(() => undefined);
    // Checked after the request, because the reader may have left or followed the creator while it
    // ran. A failed request itself doesn't stop the offer; the sheet then shows 0 followers.
    if (this.scope.isEnded || app.follows.isFollowing(creatorId)) return false;
    // Dismissals count only for readers who follow enough creators. With the default of 6, someone
    // who follows 5 is asked even after nine dismissals.
    const followsMany =
      (app.user.creatorSubscriptions?.length ?? 0) >= this.setting('minNumOfCreatorsToFollow');
    if (followsMany && this.checkIfDismissedEnough(creatorId, isMultiplayer)) return false;

    const sheet = new FollowCreatorsModalSliding({
      isMultiplayer,
      creatorId,
      closeOnXButtonClick: true,
      onCloseCallback: () => {
        if (this.isEndingScreen) exitAction();
        this.updateDismiss(creatorId);
      },
    });
    const { STREAM_END, STREAM_EXIT, STORY_END_FOLLOW_THRESHOLD_NOT_HIT } = ANALYTICS_EVENTS_TYPES;
    const afterStream = isQuit ? STREAM_EXIT : STREAM_END;
    sheet.setCreatorData(creatorFullName, profile?.subscriptioncount ?? 0, creatorProfileImage);
    this.scope.add(() => sheet.isOpen && sheet.destroy());
    await sheet.open(isMultiplayer ? afterStream : STORY_END_FOLLOW_THRESHOLD_NOT_HIT);
    return true;
  }

  /** A saved prompt is offered at most once. */
  async displayFollowCreatorsModalFromStorage() {
    const saved = getStorageSavedCreatorData();
    if (!saved?.creatorData?.creatorId) return;
    // Cleared before anything is awaited, so the record is used up even if the session was too
    // short or a later step fails.
    savePrompt(null);
    await this.updateSettings();
    // With the default of 3 minutes the limit is 180,000 ms: 179,999 is too short, 180,000 is
    // enough. Hosts get no offer.
    if (saved.isHost || (saved.playTime ?? 0) < this.setting('streamMinutesToShowPopup') * 60_000) return;
    await this.displayFollowCreatorsModal(() => {}, saved.creatorData, true, Boolean(saved.isQuit));
  }

  /**
   * Host data wins as a whole, so a host's name is never paired with an author's picture. A
   * missing or zero id becomes null.
   */
  private getCreatorData(): FollowCreatorRecord {
    const { hostData: host, authorData: author } = this;
    return {
      creatorFullName: (host ? host.username : author?.name) ?? '',
      creatorProfileImage: (host ? host.avatarUrl : author?.profileImage) ?? '',
      creatorId: (host ? host.creatorId : author?.id) || null,
    };
  }

  private checkIfDismissedEnough(creatorId: number, isMultiplayer: boolean) {
    const limits: Setting[] = isMultiplayer
      ? ['maxMultiplayerHostLeftDismisses', 'maxMultiplayerUserLeftDismisses']
      : ['maxSinglePlayerDismisses'];
    // Reaching a limit is enough: with the solo default of 2, the second dismissal ends the
    // offers.
    return limits.some(limit => (getDismiss()[creatorId] ?? 0) >= this.setting(limit));
  }

  private updateDismiss(creatorId: number) {
    const counts = getDismiss();
    norvanStorage.setJSON(STORAGE_SETTINGS.DISMISSED_CREATORS, {
      ...counts,
      [creatorId]: (counts[creatorId] ?? 0) + 1,
    });
  }

  private setting(name: Setting) {
    // `||` rather than `??`, because a failed flag arrives as 0 and an unreadable one as NaN. A
    // flag therefore can't set a limit to 0.
    return this.settings[name] || SETTINGS[name][1];
  }

  private async updateSettings() {
    for (const [name, [flag]] of Object.entries(SETTINGS)) {
      this.settings[name as Setting] = Number(await app.Managers.statsigManager.get(flag).catch(() => 0));
    }
  }
}
