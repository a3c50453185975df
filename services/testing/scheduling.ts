import { accountOfPlayer } from '../game-server/players';
import type { RunningServices } from '../plumbing/start';
import { sampleLibrary } from '../sample-library';

export const ADMIN_KEY = 'the key of a test';
export const competitionBook = () => sampleLibrary().find(({ record }) => record.tournament?.isTournament)!;

/** Makes a player a creator, and with `isAdmin` an administrator too. Returns the account's author id. */
export function makeCreator({ state }: Pick<RunningServices, 'state'>, playerId: string, isAdmin = false) {
  return state.transaction(() => {
    const account = accountOfPlayer(state, playerId)!;
    Object.assign(account, { isCreator: true, isVerified: true, email: `${playerId}@example.com` });
    account.mainPlayerId ??= playerId;
    if (isAdmin) account.adminKey = ADMIN_KEY;
    return account.authorId;
  });
}

/** A save of the book's first episode, `minutes` from now. */
export const eventFields = (minutes: number, { record, episodes } = competitionBook()) => ({
  storyId: record.id,
  episodeId: episodes[0]!.entry.id,
  eventTitle: 'Lamp night',
  startTime: new Date(Date.now() + minutes * 60_000).toISOString().slice(0, 19).replace('T', ' '),
});
