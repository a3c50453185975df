import { GENERIC_FAILURE } from '../config/texts';
import { log } from '../core/log';
import type { Scope } from '../core/scope';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import type { SavedState } from '../multiplayer/live-commands';
import { countdownModal } from '../multiplayer/widgets/countdown-modal';

/**
 * The host starts the room's story, unless the scope ends or the countdown gives up meanwhile. `checkOut` finds their
 * place in the episode; `start` tells whether the room was asked.
 */
export async function startRoomStory(
  scope: Scope,
  checkOut: () => Promise<SavedState | undefined>,
  start: (place: SavedState) => boolean,
) {
  let isWanted = true;
  const giveUp = () => {
    isWanted = false;
    countdownModal.remove();
    showNotice(GENERIC_FAILURE);
  };
  countdownModal.awaitStart(giveUp);
  const place = await checkOut().catch(error =>
    log.warn("[Room] The host's place in the episode could not be had.", error),
  );
  if (scope.isEnded || !isWanted) return;
  if (!place || !start(place)) giveUp();
}
