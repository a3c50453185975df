/*
 * Pins down the small rules behind the profile pages: which items the menu offers, which tab opens
 * first, how a typed name is cleaned and which own books are listed. The menu and tab rows
 * override a plain default, so a row names just what matters to it. The lookups of the landing tab
 * are replaced by small async functions, so no page or server is needed.
 */
import { expect, test } from 'vitest';
import type { AuthoredBook } from '../../../contracts/engine/engine-api';
import { cleanName } from './editing/clean-name';
import { type MenuSituation, menuItems } from './menu/menu-items';
import { type Landing, landingTab } from './stories/landing-tab';
import { ownBooks } from './stories/own-books';

/**
 * The plainest case: someone else's profile with a player account, seen by a viewer without
 * special rights.
 */
const STRANGER: MenuSituation = {
  isSelf: false,
  isOwnScreen: false,
  hasPlayer: true,
  isBlocked: false,
  isChatModerator: false,
  isAdmin: false,
  isRoomHost: false,
};

test.each<[Partial<MenuSituation>, string]>([
  [{}, 'block_user report_user friend close'],
  [{ isBlocked: true }, 'unblock_user report_user close'],
  [{ hasPlayer: false, isAdmin: true }, 'block_user report_user close'],
  [{ isSelf: true, isAdmin: true }, 'notification category nsfw playerId'],
  [{ isSelf: true, isOwnScreen: true }, 'account notification category nsfw'],
  [{ isRoomHost: true }, 'block_user report_user friend streamControls close'],
  [{ isChatModerator: true }, 'block_user report_user friend groupchat streamControls close'],
  [{ isAdmin: true }, 'block_user report_user friend streams comments streamControls close playerId'],
])('the menu for %o', (situation, items) => {
  // Joined into one string, so the order of the items is checked as well as their presence.
  expect(menuItems({ ...STRANGER, ...situation }).join(' ')).toBe(items);
});

const GAMES = 'writer_stories';
const FAVORITES = 'favorites';

test.each<[string, Partial<Landing>, string]>([
  ['a reader', { storedTab: GAMES }, FAVORITES],
  ['a creator with books', { hasBooks: async () => true }, GAMES],
  ['a forced tab', { hasBooks: async () => true, forceTab: FAVORITES }, FAVORITES],
  ['the configured tab', { isSelf: true, configuredTab: async () => GAMES }, GAMES],
  ['the stored tab', { isSelf: true, storedTab: FAVORITES, configuredTab: async () => GAMES }, FAVORITES],
  ['after the avatar editor', { isSelf: true, storedTab: GAMES, isAfterAvatar: true }, FAVORITES],
  ['a tab that the bar lacks', { forceTab: 'avatars' }, FAVORITES],
])('the landing tab: %s', async (_, landing, tab) => {
  // `landing` is spread last so that a row can replace these defaults; a lookup that it leaves
  // alone answers `false`.
  const usual = { isSelf: false, isAfterAvatar: false, storedTab: null };
  const nothing = async () => false;
  expect(await landingTab({ ...usual, configuredTab: nothing, hasBooks: nothing, ...landing })).toBe(tab);
});

// The cleaned name and its validity are separate answers: `a` with a trailing space comes back
// unchanged but invalid, while 25 letters are cut to 20 and count as valid.
test.each([
  [' ab', 'ab', true],
  ['a ', 'a ', false],
  ['abc ', 'abc ', true],
  ['a  b', 'a b', true],
  ['a\u200b', 'a\u200b', false],
  ['\u202eyawollaC', 'yawollaC', true],
  ['x'.repeat(25), 'x'.repeat(20), true],
])('the typed name "%s"', (typed, name, isValid) => {
  expect(cleanName(typed)).toEqual({ name, isValid });
});

test('own books go by their first active episode, and drafts show only where they can be edited', () => {
  const book = (uuid: string, ...episodes: [string, string, boolean][]): AuthoredBook => ({
    uuid,
    episodes: episodes.map(([uuid, group, published]) => ({ uuid, title: uuid, group, published })),
  });
  // `put away` has no active episode and drops out of both lists; `published` is known by `p`,
  // since `old` is archived.
  const books = [
    book('draft', ['d', 'active', false]),
    book('put away', ['a', 'archived', true]),
    book('published', ['old', 'archived', true], ['p', 'active', true]),
  ];
  expect(ownBooks(books, false)).toMatchObject([{ id: 'p', bookUuid: 'published', isDraft: false }]);
  expect(ownBooks(books, true)).toMatchObject([{ id: 'd', isDraft: true }, { id: 'p' }]);
});
