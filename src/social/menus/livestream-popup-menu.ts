/*
 * Fills the shared bottom sheet with the rows that fit the player's role in the current room, and
 * carries out what they ask. The base class calls the methods here when a row is tapped, locks the
 * sheet meanwhile and tells of a rejected action. The room is read again when a report is sent,
 * since it may have changed while the sheet was open.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { POPUP_ACTIONS_TYPES } from '../../config/enumerations';
import { LIVESTREAM_POPUP_MENU_ITEMS } from '../../config/texts';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { ViewManagerPopupMenu } from './popup-menu';

export type LivestreamMenuKind = 'livestream' | 'chat';

export interface ReportedChatMessage {
  messageId: string;
  message: string;
  /** The account id of its author. */
  messageUserId: string;
}

interface Role {
  isHost: boolean;
  isTrusted: boolean;
  players: number;
  isRepairEnabled: boolean;
}

export function livestreamMenuItems(kind: LivestreamMenuKind, role: Role) {
  return LIVESTREAM_POPUP_MENU_ITEMS.filter(({ action, adminOption }) => {
    // Decided before adminOption is looked at, so a trusted player who isn't the host gets no
    // repair row. A host alone has players = 1, and 1 > 1 fails; with a second player the row
    // appears.
    if (action?.name === POPUP_ACTIONS_TYPES.RepairStream) {
      return role.isRepairEnabled && role.isHost && role.players > 1;
    }
    // Goes for the host as well: a menu opened on a chat message offers no shutdown.
    if (action?.name === POPUP_ACTIONS_TYPES.ShutDown && kind === 'chat') return false;
    return !adminOption || role.isHost || role.isTrusted;
  });
}

/** Reports the player's room or one message of its chat; lets the host repair the stream or shut it down. */
export class LivestreamPopupMenu extends ViewManagerPopupMenu {
  protected override nestedClass = 'video-area';
  private readonly room = multiplayerManager;

  constructor(
    kind: LivestreamMenuKind = 'livestream',
    private readonly chatMessage?: ReportedChatMessage,
  ) {
    super(kind === 'chat' ? 'Report chat message' : 'Report livestream');
    // Comes after super, when the sheet exists and nestedClass has its own value. The roles are
    // read once, so a player joining later doesn't change an open menu.
    this.currentItems = livestreamMenuItems(kind, {
      isHost: Boolean(this.room.host),
      isTrusted: this.room.isTrustedUser,
      players: this.room.playerMap.size,
      isRepairEnabled: Boolean(app.clientConfig.getValue(CLIENT_CONFIG.EnableRepairButton, 'enabled')),
    });
  }

  protected async performReporting(reason = 'other') {
    // An unsuccessful answer means the report was made before, and it closes the menu too. A
    // rejected request skips both messages and leaves the sheet open.
    const { success, typeName } = await this.sendReport(reason);
    const thing = typeName.toLowerCase();
    const promise = 'take action if it violates our community guidelines.';
    if (success) {
      this.finish(
        `${typeName} Reported`,
        `Thank you for the feedback! We’ll review the ${thing} and ${promise}`,
      );
    } else {
      this.finish(
        `${typeName} Already Reported`,
        `You have already reported this ${thing}. We’ll review and ${promise}`,
      );
    }
  }

  protected override async shutDownMultiplayer() {
    const question = 'Are you sure you want to shut down this livestream?';
    // Declining returns normally, so the sheet stays open and no failure is told.
    if (!(await new ConfirmModal().open(question, { okLabel: 'SHUT DOWN' }))) return;
    this.room.multiplayer_shutDown();
    this.close();
  }

  protected override async performRepairStream() {
    // The message speaks of an attempt because nothing here checks how the repair went.
    this.room.repairStream();
    this.finish('Repair Stream (beta)', 'We have attempted to repair the stream.');
  }

  private async sendReport(reason: string) {
    const server = app.Managers.serverMultiplayer;
    const { multiplayerId, hostId } = this.room;
    // The ids are needed for either report, so this check comes before the choice between room and
    // message.
    if (multiplayerId === null) throw new Error('The player has left the room.');
    if (!this.chatMessage) return server.reportLivestream(multiplayerId, hostId, reason);
    const { messageId, message, messageUserId } = this.chatMessage;
    return server.reportLivestreamMessage(multiplayerId, messageId, message, messageUserId, reason);
  }
}
