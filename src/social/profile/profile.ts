/*
 * Puts the profile page of the current user on the app's profile screen. One page is built with
 * the screen and reused: `render` attaches it, hands it the user's id and takes over the back
 * button, and `cleanup` undoes this. Showing the screen also refreshes the message badges; a
 * failure there is logged and doesn't hold up the page.
 */
import { app } from '../../app/registry';
import type { ShownScreen } from '../../app/root-view/screens';
import { SCREEN_TYPE } from '../../config/enumerations';
import { log } from '../../core/log';
import { takeBackButton } from '../../core/ui/back-button';
import { setShown } from '../../core/ui/parts';
import { PlayerProfileModal } from './player-profile-modal';
import { profilePageTabs } from './profile-page-tabs';

declare module '../../app/registry' {
  interface Views {
    profile: Profile;
  }
}

const leave = () => app.getInstance().leaveProfileScreen();

/** The player's own profile as a screen, with the ways to their friends, their account and their memes. */
export class Profile implements ShownScreen {
  /**
   * Looked up once at construction, so the element must already be in the document.
   */
  readonly el = document.querySelector<HTMLElement>('#screen-container > .profile')!;
  private readonly userProfileModal = new PlayerProfileModal(leave);
  private removeBackHook = () => {};

  constructor() {
    const { part } = this.userProfileModal;
    setShown(part('social_button'), true);
    part('social_button').onclick = () => app.getInstance().showFriendsScreen();
    part('profile-strip').after(profilePageTabs('profile'));
  }

  render() {
    const { userProfileModal } = this;
    this.el.append(userProfileModal.el);
    userProfileModal.setState({ id: app.user.id });
    this.removeBackHook = takeBackButton(leave);
    refreshMessageBadges().catch(error => log.warn('[PROFILE] No badge counts.', error));
    const parameters = { player_id: app.user.id, screen: SCREEN_TYPE.Profile, icon_button: true };
    app.Managers.analytics.logEvent('social_contacts_button_shown', parameters);
  }

  cleanup() {
    // Gives up the hook taken in `render`, which would otherwise go on calling `leave` for a
    // screen already left.
    this.removeBackHook();
    this.userProfileModal.clear();
    this.el.replaceChildren();
  }
}

/** The badges of the message center's three tabs; they exist once that screen has been built. */
async function refreshMessageBadges() {
  const { messageCenterManager, serverGateway: server } = app.Managers;
  app.Views.messageCenter?.setBadge('inbox', 0);
  app.Views.messageCenter?.setBadge('storyComments', 0);
  // The manager writes the other two badges itself.
  void messageCenterManager.updateBadgeCounts();
  // One badge counts both kinds: 3 unread replies and 2 unread comments show as 5. If either
  // request fails, this sum isn't written and `render` logs the error.
  const { replyIds } = await server.getCreatorUnreadReplyIds();
  const { commentIds } = await server.getCreatorUnreadCommentIds();
  app.Views.messageCenter?.setBadge('storyComments', replyIds.length + commentIds.length);
}
