import { app } from '../../app/registry';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { tellFailure } from '../notices';
import { localBlockUser } from './blocked-players';

export interface Complaint {
  /** Null for a creator without a player account. */
  playerId: string | null;
  username: string;
  creatorId?: number | null;
  /** Where the reader met the player: "comments", "messageCenter", … */
  location: string;
  /** What the complaint is about, for the moderators. */
  data?: Record<string, unknown>;
}

export const askYesOrCancel = (question: string, headerLabel?: string) =>
  new ConfirmModal().open(question, { headerLabel, okLabel: 'YES' });

/** Asks, reports the player and tells the outcome. False when the reader cancelled. */
export async function reportPlayer(complaint: Complaint) {
  const question = 'Report this user for violating community guidelines?';
  if (!(await askYesOrCancel(question, complaint.username))) return false;
  await sendReport(complaint);
  return true;
}

export const sendReport = ({ playerId, creatorId = null, location, data = {} }: Complaint) =>
  app.Managers.serverGateway
    .reportUser(playerId, creatorId, location, data)
    .then(answer => showNotice(answer?.message || 'You have successfully reported this user'), tellFailure);

/**
 * Asks, blocks the player and tells the outcome. False when the reader cancelled. The player's texts are hidden on
 * this phone also when the request has failed.
 */
export async function blockPlayer({ playerId, username, creatorId = null, location, data = {} }: Complaint) {
  const warning = 'This user will no longer be able to join your streams or post comments on your games.';
  if (!(await askYesOrCancel(warning, `Block ${username}`))) return false;
  await app.Managers.serverGateway
    .blockUser(playerId, creatorId, location, data)
    .then(answer => showNotice(answer?.message || 'You have successfully blocked this user'), tellFailure);
  if (playerId) localBlockUser(playerId);
  return true;
}

/**
 * Unblocks the player and tells the outcome. Their texts show again also when the request has failed: false then.
 */
export async function unblockPlayer({ playerId, creatorId = null, location }: Complaint) {
  const isDone = await app.Managers.serverGateway.unblockUser(playerId, creatorId, location).then(
    answer => {
      showNotice(answer?.message || 'You have unblocked this user');
      return true;
    },
    error => {
      tellFailure(error);
      return false;
    },
  );
  if (playerId) localBlockUser(playerId, false);
  return isDone;
}
