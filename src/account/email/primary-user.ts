import type { LinkedPlayer } from '../../../contracts/game-server/account';

/** The player whom an account goes on with when nobody is asked; nothing when none has a name. */
export const ftueGetPrimaryUser = (players: readonly LinkedPlayer[]): LinkedPlayer | undefined =>
  players
    .filter(({ username }) => username)
    .sort(
      (one, other) =>
        Number(Boolean(other.isPrimary)) - Number(Boolean(one.isPrimary)) ||
        other.story_count - one.story_count ||
        other.experience - one.experience ||
        Date.parse(one.updated_at) - Date.parse(other.updated_at) ||
        other.decision_count - one.decision_count ||
        one.id - other.id,
    )[0];
