/*
 * Opens a profile's menu and carries out what is tapped in it. On opening, the person's record and
 * the viewer's rights become a list of items, which the template draws. A tap goes through a
 * double-click guard to the action of that name, together with the person shown at that moment; a
 * switch goes to toggleBan instead. Actions that change the relation report back to the page,
 * which redraws itself, while bans are written into the shared profile record for the next
 * opening.
 */
import { viewUserHashtags } from '../../../account/hashtags/view-user-hashtags';
import { app } from '../../../app/registry';
import { sameId } from '../../../core/data/same-id';
import { disableButtonToPreventDoubleClick } from '../../../core/touch/taps';
import { closeAllWithPages } from '../../../core/ui/dialogs/close-all-modals';
import { ConfirmModal } from '../../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { PageMenu } from '../../menus/page-menu';
import { tellFailure } from '../../notices';
import { blockPlayer, sendReport, unblockPlayer } from '../../people/report-and-block';
import { NsfwModal } from '../editing/nsfw-modal';
import type { PlayerProfileModal, Shown } from '../player-profile-modal';
import { menuItems } from './menu-items';
import { BANS, profileMenu } from './profile-menu.template';
import '../../../core/ui/switch.css';

const MUTES =
  "This user will no longer be able to post messages in this stream's chat. Also, their messages will be deleted";

const logEvent = (name: string) => app.Managers.analytics.logEvent(name);
const isRoomHost = () => Boolean(app.multiplayerManager?.multiplayerId && app.multiplayerManager.host);

/**
 * A creator without a player account has a null playerId here, so creatorId has to say who is
 * meant.
 */
const complaintAbout = ({ playerId, creatorId, playerName }: Shown) => ({
  playerId,
  creatorId,
  username: playerName,
  location: 'profile',
});

/** A profile's menu: friend, block and report for others, the settings for oneself, and the moderators' tools. */
export class ProfileMenu extends PageMenu {
  private readonly nsfwModal = new NsfwModal();
  /** The line with this player's id stays away until the next load. */
  private copied: Shown | undefined;

  /** Each keeps its player: the page may show another one by the time a question is answered. */
  private readonly actions: Record<string, (shown: Shown, row: HTMLElement) => unknown> = {
    friend: shown => this.page.buttons.changeFriendship(shown),
    report_user: shown => sendReport(complaintAbout(shown)),
    // The result is false after a cancelled question, and then the page stays as it is. A failed
    // request still gives true, since the texts are hidden on this phone anyway.
    block_user: async shown =>
      (await blockPlayer(complaintAbout(shown))) && this.page.setBlocked(shown, true),
    unblock_user: async shown => {
      const isDone = await unblockPlayer(complaintAbout(shown));
      // Runs after a failed request too, as the texts show again on this phone in any case. The
      // reload is kept for success: it forgets the local change, so a record that still says
      // blocked would cover the page again.
      this.page.setBlocked(shown, false);
      // A block may have ended the friendship.
      if (isDone) await this.page.loadAgain(shown);
    },
    account: () => app.sidemenu.toggleView(),
    notification: () => showNotificationSettings(),
    category: () => viewUserHashtags(),
    nsfw: () => {
      if (!this.nsfwModal.isOpen()) void this.nsfwModal.open();
      logEvent('profile_settings_nsfw_open');
    },
    close: () => {
      closeAllWithPages();
      this.el.dispatchEvent(new CustomEvent('close', { bubbles: true, detail: { all: true } }));
    },
    livechat_mute: shown => muteInChat(shown).catch(tellFailure),
    livechat_remove_from_your_streams: shown => removeFromRoom(shown).catch(tellFailure),
    player_id: (shown, row) =>
      copyPlayerId(shown).then(
        () => {
          // Set after the copying has succeeded; on a failure the line stays and can be tapped
          // again.
          this.copied = shown;
          row.remove();
        },
        () => undefined,
      ),
  };

  constructor(private readonly page: PlayerProfileModal) {
    // The arrow function reads this.actions at the time of a tap. The field is filled after
    // super() returns, so the handler must not run during construction.
    super((action, row) => {
      // Both live chat actions share one guard, so tapping one also holds back the other. Others
      // have their own: block_user gives player_profile_menu_block_user_option_click.
      const guard = action.startsWith('livechat') ? 'on_stream_controls' : `menu_${action}_option`;
      if (page.shown && disableButtonToPreventDoubleClick(`player_profile_${guard}_click`)) {
        this.actions[action]?.(page.shown, row);
      } else this.close();
    });
    this.el.onchange = ({ target }) => page.shown && toggleBan(page.shown, target as HTMLInputElement);
  }

  openFor(shown: Shown) {
    const { viewerRole, blocked } = shown.profile;
    // The two kinds of admin are separate: a viewerRole of "admin" without an adminKey brings the
    // group chat ban, but not the bans for streams and comments.
    const items = menuItems({
      isSelf: shown.isSelf,
      isOwnScreen: this.page.isOwnScreen,
      hasPlayer: shown.playerId !== null,
      isBlocked: blocked,
      isChatModerator: viewerRole === 'admin' || viewerRole === 'moderator',
      isAdmin: Boolean(app.user.adminKey),
      isRoomHost: isRoomHost(),
    });
    // Compared by identity: a load creates a new object even for the same player, which brings the
    // line back.
    const offered = items.filter(item => item !== 'playerId' || shown !== this.copied);
    this.open(profileMenu(offered, shown));
    logEvent('profile_settings_open');
  }
}

async function showNotificationSettings() {
  if (await app.openNotificationSettings()) logEvent('profile_settings_notifications_settings_open');
}

/** The switch waits for the server, and goes back when it refuses. */
async function toggleBan({ playerId, profile }: Shown, toggle: HTMLInputElement) {
  const { field, request } = BANS[toggle.name as keyof typeof BANS];
  // The browser has already flipped the switch when the change event comes, so this is the wanted
  // state.
  const isBanned = toggle.checked;
  toggle.disabled = true;
  try {
    await app.Managers.serverGateway[request](playerId!, isBanned);
    // Kept as 1 or 0 in the record, from which the next opening draws the switch.
    profile[field] = isBanned ? 1 : 0;
  } catch (error) {
    // Setting this from code raises no change event, so no second request follows.
    toggle.checked = !isBanned;
    tellFailure(error);
  }
  toggle.disabled = false;
}

async function muteInChat({ playerName, profile, chatChannelId = '' }: Shown) {
  // Read before the question, so that the mute goes to the stream in which it was asked for.
  const room = app.multiplayerManager?.multiplayerId;
  if (!room) return showNotice('You can only mute a player while you are in a stream.');
  if (!(await new ConfirmModal().open(MUTES, { headerLabel: `Mute ${playerName || 'this user'}?` }))) return;
  await app.Managers.serverMultiplayer.muteInChatAndDeleteMessages(
    room,
    profile.norvanId ?? '',
    chatChannelId,
  );
}

async function removeFromRoom({ playerId, playerName }: Shown) {
  const room = app.multiplayerManager;
  // The commands go over the room's connection.
  if (!room?.multiplayerId) return showNotice('You can only remove a player while you are in a stream.');
  // Moderators are offered this for everybody.
  if (sameId(playerId, room.hostId)) return showNotice('The host of a stream can’t be removed from it.');
  const { removeFromStreams } = await import('../../../multiplayer/widgets/host/multiplayer-player-item');
  await removeFromStreams({ playerId: playerId!, username: playerName });
}

async function copyPlayerId({ playerId }: Shown) {
  // Rejects when the clipboard refuses, so the message below is skipped. The id is not null here,
  // because the item is offered for players with an account.
  await navigator.clipboard.writeText(playerId!);
  alert(`Copied Player ID:\n ${playerId}`);
}
