/*
 * Tells whether the host is a creator, and says false while no player has the host's id.
 */
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';

export const isHostACreator = () => room.findPlayer(room.hostId)?.isCreator ?? false;
