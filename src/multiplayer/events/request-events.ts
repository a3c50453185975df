import type { RoomListeners } from '../../../contracts/live/room-events';
import { ENABLE_MIC_AND_CAMERA } from '../../config/texts';
import { sanitize } from '../../core/markup';
import type { Content } from '../../core/ui/content';
import { ConfirmModal, type ConfirmOptions } from '../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { MultiplayerManager } from '../multiplayer-manager';

let confirm: ConfirmModal | undefined;
let isAsking = false;

/**
 * The player's answer. Nothing when another question is open, or when they have left the room meanwhile.
 * A story that opens closes every dialog. Its reader is asked again, unless the question has settled itself.
 */
async function ask(
  room: MultiplayerManager,
  question: Content,
  options: ConfirmOptions,
  isSettled = () => false,
) {
  if (isAsking) return undefined;
  isAsking = true;
  const { visit } = room;
  confirm ??= new ConfirmModal();
  const dialog = confirm;
  const whenReady = () => Promise.all([dialog.whenClosed(), room.storyOpening.when()]);
  await whenReady();
  let isYes: boolean | undefined;
  while (isYes === undefined && !visit.isEnded) {
    const withdraw = visit.add(() => {
      if (visit.isEnded && dialog.isOpen()) void dialog.close(false, true);
    });
    isYes = await dialog.open(question, options);
    withdraw();
    if (isYes !== undefined) break;
    await whenReady();
    if (isSettled()) break;
  }
  isAsking = false;
  return visit.isEnded ? undefined : isYes;
}

/** What the host or the server asks of this player. */
export const requestEvents = (room: MultiplayerManager): Partial<RoomListeners> => ({
  async requestPermissions({ status, message, header }) {
    if (status !== 'request') return room.makeCall('request_camera_permissions', status, message);
    const { multiplayerId, video, visit } = room;
    const options = { okLabel: 'YES', headerLabel: header || 'Become a Broadcaster?' };
    const isYes = await ask(room, sanitize('story', message), options);
    if (isYes === undefined || !multiplayerId) return;
    if (isYes && !(await video.requestPermissions())) showNotice(ENABLE_MIC_AND_CAMERA);
    if (!visit.isEnded) room.server.setVideoPermissionStatus(multiplayerId, video.getCameraPermission());
  },

  async requestHostTransfer({ transferType, message, header, cancelLabel, okLabel }) {
    const hasHost = () => transferType === 'auto' && room.hostName !== null;
    const isYes = await ask(room, message, { headerLabel: header, cancelLabel, okLabel }, hasHost);
    if (isYes === undefined || !room.multiplayerId) return;
    if (isYes) room.makeSelfHost(transferType);
    else if (transferType === 'auto' || !room.findPlayer(room.hostId))
      room.server.rejectHostTransfer(room.multiplayerId);
  },
});
