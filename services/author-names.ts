import { inReadingOrder, isPlaceholderName, nameKey } from '../contracts/game-server/player-name';
import type { BookAuthor } from '../contracts/story-content';
import type { Account } from './accounts';
import { publishedBooksOf, revisionsOf } from './catalogue';
import { type Caller, isNameFree, playersOf } from './game-server/players';
import type { State } from './plumbing/state';

/** A player without a name of their own writes under the one from the publish form. */
export function asAuthor(state: State, account: Account): BookAuthor {
  const player = playersOf(state).get(account.mainPlayerId ?? '');
  const { registeredName = '' } = account;
  // What a writer typed into the form may be another player's name.
  const penName = player && isNameFree(state, player, registeredName) ? registeredName : 'A new writer';
  const name = player?.name && !isPlaceholderName(player.name) ? player.name : penName;
  return { id: account.authorId, name, fullname: name, username: name };
}

function signBooks(state: State, account: Account) {
  const author = asAuthor(state, account);
  account.username = author.name;
  for (const book of publishedBooksOf(state).find()) {
    if (book.record.author.id !== author.id) continue;
    book.record.author = book.info.author = author;
    for (const { content } of revisionsOf(book)) content.author = { id: author.id, name: author.name };
  }
}

/** Renames a player and signs their books anew, or leaves them their name when somebody else has the new one. */
export function rename(state: State, { account, player }: Caller, name: string) {
  const isOwn = nameKey(name) === nameKey(player.name);
  if (name === player.name || !(isOwn || !name || isNameFree(state, player, name))) return;
  player.name = inReadingOrder(name);
  if (account.isCreator) signBooks(state, account);
}
