import type { RoomListeners } from '../../../contracts/live/room-events';
import { ENABLE_MIC_AND_CAMERA } from '../../config/texts';
import { sanitize } from '../../core/markup';
import { Waiters } from '../../core/timing/waiters';
import type { Content } from '../../core/ui/content';
import { ConfirmModal, type ConfirmOptions } from '../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { Room } from '../room/room';

let confirm: ConfirmModal | undefined;
/** The question that waits for its answer. One about the host may wait behind one about the camera. */
const asked: { isAboutHost: boolean; isSettled: boolean; isOver: Waiters }[] = [];

/**
 * The player's answer. Nothing when another question is open (one about the host waits behind one about the camera),
 * when it has settled itself, or when they have left the room meanwhile. A story that opens closes every dialog, so its
 * reader is asked again.
 */
async function ask(room: Room, text: Content, options: ConfirmOptions, isAboutHost = false) {
  if (asked.some(one => one.isAboutHost || !isAboutHost)) return undefined;
  const question = { isAboutHost, isSettled: false, isOver: new Waiters() };
  const [before] = asked;
  asked.push(question);
  const { visit } = room;
  confirm ??= new ConfirmModal();
  const dialog = confirm;
  await before?.isOver.when();
  const whenReady = () => Promise.all([dialog.whenClosed(), room.storyGate.when()]);
  await whenReady();
  let isYes: boolean | undefined;
  while (isYes === undefined && !visit.isEnded && !question.isSettled) {
    const withdraw = visit.add(() => {
      if (visit.isEnded && dialog.isOpen()) void dialog.close(false, true);
    });
    isYes = await dialog.open(text, options);
    withdraw();
    if (isYes === undefined) await whenReady();
  }
  asked.shift();
  question.isOver.open();
  return visit.isEnded ? undefined : isYes;
}

/** Somebody has taken over: nobody else needs to. */
export function settleHostQuestion() {
  const question = asked.find(one => one.isAboutHost);
  if (!question) return;
  question.isSettled = true;
  if (question === asked[0] && confirm?.isOpen()) void confirm.close(undefined, true);
}

/** What the host or the server asks of this player. */
export const requestEvents = (room: Room): Partial<RoomListeners> => ({
  async requestPermissions({ status, message, header }) {
    if (status !== 'request') return;
    const { multiplayerId, video, visit } = room;
    const options = { okLabel: 'YES', headerLabel: header || 'Become a Broadcaster?' };
    const isYes = await ask(room, sanitize('story', message), options);
    if (isYes === undefined || !multiplayerId) return;
    if (isYes && !(await video.requestPermissions())) showNotice(ENABLE_MIC_AND_CAMERA);
    if (!visit.isEnded) room.server.setVideoPermissionStatus(multiplayerId, video.getCameraPermission());
  },

  async requestHostTransfer({ transferType, message, header, cancelLabel, okLabel }) {
    const options = { headerLabel: header, cancelLabel, okLabel };
    // Whoever is on the way out, before the last cheer, would take the role along.
    const isYes = !room.isLeavingSoon && (await ask(room, message, options, true));
    if (isYes === undefined || !room.multiplayerId) return;
    if (isYes) room.commands.makeSelfHost(transferType);
    else if (transferType === 'auto' || !room.people.findPlayer(room.people.hostId))
      room.server.rejectHostTransfer(room.multiplayerId);
  },
});
