import { app } from '../../app/registry';
import { sameId } from '../../core/data/same-id';
import { updateText } from '../../core/elements';
import { setPicture } from '../../core/ui/framed-picture';
import type { MultiplayerPlayer } from '../room/people';

export type Participant = MultiplayerPlayer & { avatar_url?: string };

export const isSelf = ({ playerId }: Participant) => sameId(playerId, app.user.id);

/** Writes a participant's picture, name and "(YOU, HOST)" into a row; the picture loads when it is near the screen. */
export function showParticipant(row: HTMLElement, player: Participant) {
  const marks = [isSelf(player) && 'YOU', player.host && 'HOST'].filter(Boolean);
  const write = (selector: string, text: string) => updateText(row.querySelector(selector)!, text);
  setPicture(row, player.avatar_url || player.avatarUrl);
  write('.participant-name', player.username ?? '');
  write('.participant-description', marks.length ? `(${marks.join(', ')})` : '');
}
