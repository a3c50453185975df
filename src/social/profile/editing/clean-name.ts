import { inReadingOrder, nameKey } from '../../../../contracts/game-server/player-name';
import { USERNAME_MAX_LIMIT, USERNAME_MIN_LIMIT } from '../../../config/limits';
import { cutText } from '../../../core/text/cut-text';

/** What a name field keeps of a typed text, and whether enough of that can be seen. */
export function cleanName(typed: string) {
  const name = cutText(
    inReadingOrder(typed)
      .trimStart()
      .replace(/\s{2,}/g, ' '),
    USERNAME_MAX_LIMIT,
  );
  return { name, isValid: nameKey(name).length >= USERNAME_MIN_LIMIT };
}
