import { ConfirmModal } from '../core/ui/dialogs/confirm-modal';
import { app } from './registry';

/**
 * For a control on a page that leads to another screen: beneath it may be a live room, which the player would leave.
 * Asks first, as the room's own way out does.
 */
export async function mayLeaveRoom() {
  const room = app.multiplayerManager;
  // The room that somebody has just left keeps its number until the server has confirmed it.
  if (!room?.multiplayerId || !room.isShown(room.multiplayerId)) return true;
  const question = new ConfirmModal();
  // It would stay over whatever follows when the host removes the player, or the room ends.
  const withdraw = room.visit.add(() => question.isOpen() && question.close(false, true));
  const isLeaving = await question.open('Are you sure you want to leave this session?');
  withdraw();
  return Boolean(isLeaving);
}
