/*
 * Drives the friend and follow buttons of a profile page. A table gives each known friendship
 * state its wording, its action and the state that follows; `friendActionOf` picks the entry for
 * the shown profile, and `changeFriendship` runs it, has the page load again and raises the
 * friends event. Following goes another way: `toggleFollow` does the work, and its answer corrects
 * the follower count and is passed on to a live room. Both ways keep the `shown` record they began
 * with, since the page may have moved on after a wait.
 */
import type { FriendshipStatus } from '../../../contracts/game-server/friends';
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { raise } from '../../core/raise';
import { disableButtonToPreventDoubleClick } from '../../core/touch/taps';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { FRIENDS_CHANGED_EVENT } from '../friends/friend-events';
import { SOCIAL_ICONS } from '../icons';
import { tellTryAgain } from '../notices';
import { toggleFollow } from '../people/toggle-follow';
import type { PlayerProfileModal, Shown } from './player-profile-modal';

const { addFriend, removeFriend } = SOCIAL_ICONS;

/** For each state the button's text, the menu's item, that item's action (false when it was called off) and its result. */
const HEADER_FRIEND_ACTIONS = {
  add: {
    text: 'Add As Friend',
    menuText: 'Send Friend Request',
    becomes: 'waitingForThem' as const,
    menuIcon: addFriend,
    act: (id: string, name: string) =>
      app.friends.createOutgoingRequest(id).then(() => showNotice(`Friend request sent to ${name}!`)),
  },
  pending: {
    text: 'Pending Friend Request',
    menuText: 'Cancel Friend Request',
    becomes: 'notFriends' as const,
    menuIcon: removeFriend,
    act: (id: string) => app.friends.cancelOutgoingRequest(id),
  },
  accept: {
    text: 'Accept Friend Request',
    menuText: 'Accept Friend Request',
    becomes: 'friends' as const,
    menuIcon: addFriend,
    act: (id: string, name: string) =>
      app.friends.acceptIncomingRequest(id).then(() => showNotice(`You are now friends with ${name}!`)),
  },
  friend: {
    text: '',
    menuText: 'Remove from Friend List',
    becomes: 'notFriends' as const,
    menuIcon: removeFriend,
    // A declined dialog gives `false`, which `changeFriendship` reads as called off; the removal
    // is then not requested.
    act: async (id: string) =>
      Boolean(await new ConfirmModal().open('Remove this friend?')) && app.friends.removeFriend(id),
  },
};

/**
 * Partial, so a status outside these four yields `undefined` and the profile gets no friend
 * action.
 */
const STATES: Partial<Record<FriendshipStatus, keyof typeof HEADER_FRIEND_ACTIONS>> = {
  notFriends: 'add',
  waitingForThem: 'pending',
  waitingOnYou: 'accept',
  friends: 'friend',
};

const stateOf = ({ playerId, profile, isSelf }: Shown) =>
  playerId && !isSelf ? STATES[profile.friendshipStatus] : undefined;

/** Nothing for oneself, for a creator without a player account and for an unknown state. */
export function friendActionOf(shown: Shown) {
  const state = stateOf(shown);
  return state && HEADER_FRIEND_ACTIONS[state];
}

/** The friend and the follow button of a profile page. */
export class ProfileButtons {
  private readonly friend: HTMLElement;
  private readonly follow: HTMLElement;

  /**
   * `page.userInfo` must exist before this runs, as its parts are looked up here; `page.shown` is
   * read afresh at each click.
   */
  constructor(private readonly page: PlayerProfileModal) {
    this.friend = page.userInfo.part('profile-friend');
    this.follow = page.userInfo.part('profile-follow');
    this.friend.onclick = () => this.onFriendButton();
    this.follow.onclick = () => this.onFollowButton();
    app.follows.watch(() => this.setFollowButton());
  }

  updateFriendButton(shown: Shown) {
    const { blocked } = shown.profile;
    const text = friendActionOf(shown)?.text ?? '';
    this.friend.lastElementChild!.textContent = text;
    // Friends have an empty text, so for them the button gives way to `profile-friend-label`.
    setShown(this.friend, text !== '' && !blocked);
    // The record is older than a block, which has ended the friendship.
    setShown(this.page.userInfo.part('profile-friend-label'), stateOf(shown) === 'friend' && !blocked);
  }

  /** Hidden until the viewer's follows are known. */
  setFollowButton() {
    // With nobody shown, or a player who is no creator, 0 stands in for the lookup and the button
    // stays hidden.
    const creatorId = this.page.shown?.creatorId;
    const isFollowing = app.follows.isFollowing(creatorId ?? 0);
    setShown(this.follow, Boolean(creatorId) && app.user.didLoadSubscriptions());
    this.follow.lastElementChild!.textContent = isFollowing ? 'Following' : 'Follow';
    this.follow.classList.toggle('button--primary', !isFollowing);
    this.follow.classList.toggle('button--secondary', isFollowing);
  }

  /** The friend button stays locked until the page shows the new state. */
  async changeFriendship(shown: Shown) {
    const { playerId, playerName } = shown;
    const action = friendActionOf(shown);
    if (!playerId || !action) return;
    await whileLocked(this.friend, async () => {
      try {
        // Compared with `false` exactly, because a finished action may resolve to `undefined`.
        // Calling it off leaves here without a reload or an event, as nothing has changed.
        if ((await action.act(playerId, playerName)) === false) return;
        // Sets the expected state, for example `waitingForThem` after `add`, before the reload
        // asks again.
        this.page.setFriendship(shown, action.becomes);
      } catch (error) {
        tellTryAgain(error);
      }
      // After a refusal too: the other player may have withdrawn the request.
      await this.page.loadAgain(shown);
      raise(FRIENDS_CHANGED_EVENT);
    });
  }

  private onFriendButton() {
    const { shown } = this.page;
    if (!shown || !disableButtonToPreventDoubleClick('player_profile_friend_button_click')) return;
    // A click on a pending request only explains the wait; cancelling it takes a direct call of
    // `changeFriendship`.
    if (stateOf(shown) === 'pending')
      showNotice(`Please wait for ${shown.playerName} to accept your request`);
    else void this.changeFriendship(shown);
  }

  private async onFollowButton() {
    const { shown, userInfo } = this.page;
    if (!shown?.creatorId) return;
    if (!disableButtonToPreventDoubleClick('player_profile_follow_button_click_event_click')) return;
    const source = { followedFrom: SCREEN_TYPE.PlayerProfile, location: 'profile_follow' };
    const isFollowing = await toggleFollow(this.follow, shown.creatorId, source);
    // `undefined` brings no new follow state to count, so the number and the room stay as they
    // are.
    if (isFollowing === undefined) return;
    const { profile } = shown;
    // Counted locally: a missing count and a new follow give 1, while 0 and an unfollow stay at 0
    // rather than -1.
    profile.subscriptioncount = Math.max(0, (profile.subscriptioncount || 0) + (isFollowing ? 1 : -1));
    // The record is corrected even if the page has moved on, but the visible figure only while it
    // still belongs to this profile.
    if (this.page.shown === shown) userInfo.showFollowers(profile.subscriptioncount);
    tellRoom(profile.lastPlayerId, isFollowing);
  }
}

/** A live room shows who follows its host. */
function tellRoom(followedId: string | undefined, isFollowing: boolean) {
  const room = app.multiplayerManager;
  // The message goes out only from a room that is waiting or playing and whose host is the one
  // followed or unfollowed.
  if (!room || !(room.waiting || room.playing) || !sameId(followedId, room.hostId)) return;
  app.Managers.serverMultiplayer
    .broadcastToRoomFromClient(room.multiplayerId, 'update_audience_list', {
      playerId: app.user.id,
      isFollowing,
    })
    .catch(error => log.warn('[PROFILE] The room was not told of the follow.', error));
}
