import type { FriendshipStatus } from '../../../contracts/game-server/friends';
import type { PlayerProfile } from '../../../contracts/game-server/profiles';
import { bindUserProfilePicUrl } from '../../account/bind-user-profile-pic-url';
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { GUEST_NAME, NETWORK_FAILURE } from '../../config/texts';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { raise } from '../../core/raise';
import { Scope } from '../../core/scope';
import { disableButtonToPreventDoubleClick } from '../../core/touch/taps';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { partsOf, setShown } from '../../core/ui/parts';
import { ServerError } from '../../net/server-error';
import { FRIENDS_CHANGED_EVENT } from '../friends/friend-events';
import { ProfileMenu } from './menu/profile-menu';
import { blockedNotice, profilePage, profileShapes } from './profile.template';
import { ProfileButtons } from './profile-buttons';
import { isOwnProfile, ProfileUserInfo } from './profile-user-info';
import { PlayerInfoView } from './stories/player-info-view';
import './profile.css';

/** Whose profile is wanted: one of the three ids is enough. */
export interface ProfileRequest {
  id?: string | null;
  creatorId?: number | string | null;
  norvanId?: string | null;
  /** The name of a creator who has no player account. */
  username?: string | null;
  /** The group-chat channel from which the profile is opened. */
  chatChannelId?: string;
  /** Wins over the rules for the landing tab. */
  forceTab?: string | null;
}

/** The person whom the page shows. */
export interface Shown {
  profile: PlayerProfile;
  /** Null for a creator without a player account. */
  playerId: string | null;
  creatorId: number | null;
  playerName: string;
  isSelf: boolean;
  chatChannelId: string | undefined;
}

type PersonId = string | number | null;

/** A creator without a player account is known by their creator's id. */
const idOf = ({ playerId, creatorId }: Shown): PersonId => playerId ?? creatorId;

function toShown(record: PlayerProfile, { username, creatorId, chatChannelId }: ProfileRequest): Shown {
  const profile = record.playerId
    ? record
    : { ...record, username: username || record.username, creatorId: Number(creatorId) || record.creatorId };
  const isSelf = isOwnProfile(profile);
  // The own name stays empty for the dialog that changes it.
  if (!isSelf) profile.username ||= GUEST_NAME;
  return {
    profile,
    playerId: profile.playerId || null,
    creatorId: Number(profile.creatorId) || null,
    playerName: profile.username,
    isSelf,
    chatChannelId,
  };
}

/** The profile of a player or creator: a page of the page stack, or the content of the own profile screen. */
export class PlayerProfileModal implements PageView<ProfileRequest> {
  readonly usesCustomHeader = true;
  readonly el = createElement(profilePage());
  readonly part = partsOf(this.el);
  readonly userInfo = new ProfileUserInfo();
  readonly buttons = new ProfileButtons(this);
  /** Nothing until the record has come. */
  shown: Shown | undefined;
  private readonly stories = new PlayerInfoView(this.part('profile-tabs'), this.part('profile-content'));
  private readonly menu = new ProfileMenu(this);
  private request: ProfileRequest = {};
  /** Whom the reader has blocked or unblocked since the last request, whose answer may not know of it. */
  private readonly newBlocks = new Map<PersonId, boolean>();
  /** Ends with the next load, so that only the newest one goes on. */
  private loading = new Scope();

  /** As a screen it has a way back of its own. */
  constructor(private readonly leaveScreen?: () => unknown) {
    this.part('profile-body').prepend(this.userInfo.el);
    this.el.append(this.menu.el);
    this.userInfo.onEdited = () => {
      const { shown, userInfo } = this;
      if (!shown) return;
      shown.playerName = shown.profile.username = userInfo.name;
      this.stories.refresh();
    };
    const backGuard = leaveScreen ? 'profile_screen_back_button' : 'back_button';
    const taps: [part: string, guard: string, action: () => unknown][] = [
      ['profile-back', backGuard, leaveScreen ?? (() => this.goBack())],
      ['profile-share', 'share_profile_link_button', () => this.share()],
      ['profile-more', 'header_button', () => this.shown && this.menu.openFor(this.shown)],
      ['profile-view-blocked', 'blocked_view_profile', () => this.cover()],
    ];
    this.el.addEventListener('click', ({ target }) => {
      const [, guard, action] = taps.find(([part]) => (target as Element).closest(`.${part}`)) ?? [];
      if (action && disableButtonToPreventDoubleClick(`player_profile_${guard}_click`)) action();
    });
  }

  get isOwnScreen() {
    return this.leaveScreen !== undefined;
  }

  getElement() {
    return this.el;
  }

  /** What was asked for, since the record may not have come yet. */
  getState(): ProfileRequest {
    this.menu.close();
    return { ...this.request, forceTab: this.stories.tabs.active };
  }

  setState(request: ProfileRequest) {
    this.clear();
    this.request = request;
    void this.load(request);
  }

  disconnected() {
    this.clear();
  }

  /** Forgets the person, and shows grey shapes in their place. */
  clear() {
    this.loading.end();
    this.shown = undefined;
    this.stories.clear();
    this.menu.close();
    this.part('profile-body').scrollTop = 0;
    setShown(this.part('profile-more'), false);
    this.cover(createElement(profileShapes()), loadingShapes('covers', 3));
  }

  /** Resolves with the person shown; with nothing when the load failed or a newer one has begun. */
  async fetchData(request: ProfileRequest): Promise<Shown | undefined> {
    this.loading.end();
    const scope = new Scope();
    this.loading = scope;
    this.menu.close();
    this.newBlocks.clear();
    const { id = null, creatorId, norvanId = null, chatChannelId } = request;
    const answer = await app.Managers.serverGateway
      .getPlayerProfile({
        profilePlayerId: id,
        creatorId: Number(creatorId) || null,
        norvanId,
        chatChannelId,
      })
      .then(
        record => ({ record, error: undefined }),
        (error: unknown) => ({ record: undefined, error }),
      );
    if (scope.isEnded) return undefined;
    if (!answer.record || !Object.keys(answer.record).length) return void this.fail(answer.error);

    const shown = toShown(answer.record, request);
    shown.profile.blocked = this.newBlocks.get(idOf(shown)) ?? shown.profile.blocked;
    this.show(scope, shown);
    await Promise.all([
      this.stories.open(shown, request.forceTab),
      app.user.didLoadSubscriptions() ||
        app.user.loadCreatorSubscriptions().then(() => this.buttons.setFollowButton()),
    ]);
    return scope.isEnded ? undefined : shown;
  }

  /** After a request that the server has accepted. */
  setFriendship(shown: Shown, status: FriendshipStatus) {
    shown.profile.friendshipStatus = status;
    if (shown === this.shown) this.showRelation(shown);
  }

  /** After a block or an unblock, whatever the server made of it. */
  setBlocked(person: Shown, isBlocked: boolean) {
    this.newBlocks.set(idOf(person), isBlocked);
    // The page may have loaded the person again meanwhile.
    if (this.shown && idOf(this.shown) === idOf(person)) {
      this.shown.profile.blocked = isBlocked;
      this.showRelation(this.shown);
    }
    raise(FRIENDS_CHANGED_EVENT);
  }

  /** Takes over what the server says now of a player, unless the page has gone on to somebody else. */
  async loadAgain({ playerId: id, chatChannelId }: Shown) {
    if (!sameId(this.shown?.playerId, id)) return;
    await this.fetchData({ id, chatChannelId }).catch(error =>
      log.warn('[PROFILE] The profile was not loaded again.', error),
    );
  }

  private async load(request: ProfileRequest) {
    const shown = await this.fetchData(request).catch(error =>
      log.error('player profile not loaded!', error),
    );
    if (!shown) return;
    const { playerId, creatorId } = shown;
    if (creatorId) void app.notificationPrompt.openForAutoFollow({ location: 'creator_profile', creatorId });
    app.Managers.analytics.logEvent('profile_load', {
      profile_player_id: playerId,
      profile_creator_id: creatorId,
      tab_name: this.stories.tabs.active,
    });
  }

  private show(scope: Scope, shown: Shown) {
    this.shown = shown;
    this.userInfo.update(shown.profile);
    this.buttons.setFollowButton();
    this.showRelation(shown);
    setShown(this.part('profile-more'), true);
    if (!shown.isSelf) return;
    bindUserProfilePicUrl(scope, app.user, address => this.userInfo.updateProfilePic(address));
    app.friends
      .listIncomingRequests()
      .catch(error => log.warn('[PROFILE] No count of friend requests.', error));
  }

  private showRelation(shown: Shown) {
    this.buttons.updateFriendButton(shown);
    if (shown.profile.blocked) this.cover(createElement(blockedNotice(shown.playerName)));
    else this.cover();
  }

  /** Shows something in place of the profile; without anything, the profile. */
  private cover(...content: HTMLElement[]) {
    this.part('profile-layer').replaceChildren(...content);
    setShown(this.part('profile-body'), !content.length);
    setShown(this.part('profile-share'), !content.length);
  }

  private fail(error: unknown) {
    log.warn('player profile not loaded!', error);
    // The person who is there already stays.
    if (this.shown) return;
    if (this.isOwnScreen) return this.cover(failureState(() => this.setState(this.request)));
    const isUnknown = !error || (error instanceof ServerError && error.status === 404);
    showNotice(isUnknown ? 'This profile could not be found.' : NETWORK_FAILURE);
    this.close();
  }

  private goBack() {
    this.close();
    app.Managers.analytics.logEvent('profile_back');
  }

  /** The page stack heeds this only from its top page. */
  private close() {
    this.el.dispatchEvent(new Event('close', { bubbles: true }));
  }

  private share() {
    if (!this.shown) return;
    const { playerId: sharedPlayerId, creatorId: sharedCreatorId } = this.shown;
    const profile = { sharedPlayerId, sharedUsername: this.userInfo.name, sharedCreatorId };
    // The service tells the reader of a failure.
    app.socialSharing.shareProfile(profile, SCREEN_TYPE.Profile).catch(() => undefined);
  }
}
