import { viewManager } from '../../core/ui/pages/view-manager';
import { PlayerProfileModal, type ProfileRequest } from './player-profile-modal';

export type CreatorData = Pick<ProfileRequest, 'creatorId' | 'username' | 'forceTab'>;

/** Serves every profile on the page stack. */
const playerProfileModal = new PlayerProfileModal();
let latest = { whose: '', popped: Promise.resolve() };

/** Pushes the profile of whomever one of the ids names; an element carries a player id in "data-playerid". */
export function viewPlayerProfile(
  player: string | Element | null | undefined,
  creatorData?: CreatorData | null,
  norvanId?: string | null,
  chatChannelId?: string,
): Promise<void> {
  const id = player instanceof Element ? player.getAttribute('data-playerid') : player;
  const request = { id, norvanId, chatChannelId, ...creatorData };
  const whose = JSON.stringify(request);
  // Taps that came while this code was loading arrive together.
  if (!viewManager.isInFront(playerProfileModal) || whose !== latest.whose) {
    latest = { whose, popped: viewManager.push(playerProfileModal, request) };
  }
  return latest.popped;
}
