/*
 * Checks rules of the social features: the rows and titles of comment boards, the menus for
 * comments and livestreams, the drawing of blocked writers and the order of star requests. Most
 * cases run a function on small records and compare the texts it yields. The star test steers the
 * server's answers by hand to see what happens between two taps.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { CommentBoardEntry } from '../../contracts/comments';
import { app } from '../app/registry';
import type { EpisodeMetadata } from '../catalog/episode-metadata';
import { Waiters } from '../core/timing/waiters';
import { bottomMenuRows } from './comments/actions/bottom-menu';
import { appearanceOf, type CommentRecord } from './comments/actions/comment-record';
import { pressedMessageStar } from './comments/actions/star';
import { decisionRows, titleLine } from './comments/board/board-rules';
import { livestreamMenuItems } from './menus/livestream-popup-menu';
import { localBlockUser } from './people/blocked-players';
import { freshPictures } from './people/fresh-pictures';

const record = (fields: Partial<CommentRecord>): CommentRecord => ({
  username: 'Wren',
  message: 'Hi',
  ...fields,
});

// The user is made anew for each test, so the map of blocked users starts out empty. The name
// looks like markup on purpose, to show that it comes through unchanged.
beforeEach(() => {
  app.user = { id: 'me', name: 'A<b>', blockedUsers: new Map() } as never;
  app.getInstance = () => ({ screenClassName: 'showcase' }) as never;
  app.Managers.analytics = { logEvent() {} } as never;
});

/**
 * The count is always 3, so a row with 3 has found its entry and a row with 0 has none.
 */
const entry = (branch: string, hasUserRead: 0 | 1, hasUserCommented: 0 | 1 = 0): CommentBoardEntry => ({
  branch,
  commentCount: 3,
  hasUserRead,
  hasUserCommented,
});
const QUESTION = 'Well,<br><PLAYERNAME>? <i>Is</i> {pet} <c=#f00>safe</c> & sound?';
/**
 * The break becomes a space, style tags go, "{pet}" turns into an ellipsis, and the name keeps its
 * "<b>" because it isn't part of the markup.
 */
const ASKED = 'Well, A<b>? Is … safe & sound?';

// A comment alone doesn't unlock a decision; it must have been read. One read entry among several
// for the branch is enough, their counts aren't added up, and an author needs no entry.
it.each([
  ['no entry', [], false, QUESTION, ['lock', 'Choice 1', 0]],
  ['not reached', [entry('Gate', 0, 1)], false, QUESTION, ['lock', 'Choice 1', 3]],
  ['reached, in other letters', [entry('gATE', 1)], false, QUESTION, ['icon-comment-empty', ASKED, 3]],
  ['commented', [entry('Gate', 0), entry('Gate', 1, 1)], false, QUESTION, ['icon-comment-fill', ASKED, 3]],
  ['an author or co-author', [], true, QUESTION, ['icon-comment-empty', ASKED, 0]],
  ['no question', [entry('Gate', 1)], false, '', ['icon-comment-empty', 'Choice 1', 3]],
])('makes the row of a decision: %s', (_case, entries, isAuthor, text, expected) => {
  const content = { choice_indices: ['Gate'], branches: { Gate: { steps: [{ text }] } } } as never;
  const [row] = decisionRows(content, entries, isAuthor);
  expect([row?.icon, row?.label, row?.count]).toEqual(expected);
  // The whole row is searched, so that the question can't slip out through another field before
  // the reader gets there.
  if (row?.icon === 'lock') expect(JSON.stringify(row)).not.toContain('Well');
});

// A title that repeats the book's gets the book's name and the episode's place, so "c", the third
// chapter, is Episode 3. The first chapter keeps such a title, but an empty one is replaced even
// there.
it.each([
  ['THE FARE', 'c', 'The Fare Episode 3'],
  ['THE FARE', 'a', 'THE FARE'],
  ['Low Tide', 'c', 'Low Tide'],
  ['', 'a', 'The Fare Episode 1'],
])('titles the board of "%s" (%s)', (title, id, expected) => {
  const book = { bookTitle: 'The Fare', chapters: [{ id: 'a' }, { id: 'b' }, { id: 'c' }] };
  expect(titleLine({ id, title, book } as EpisodeMetadata)).toBe(expected);
});

// The writer's id may stand under any of three names and in other letters: "ME" is the user "me".
// A deleted comment of one's own can't be deleted again.
it.each([
  [{ player_id: 'other' }, ['Block this user', 'Report this user', 'Report this Comment']],
  [{ playerId: 'ME' }, ['Report this Comment', 'Delete this Comment']],
  [{ userId: 'me', deleted: 1 as const }, ['Report this Comment']],
])('offers the bottom menu of %o', (fields, titles) => {
  expect(bottomMenuRows(record(fields)).map(({ title }) => title)).toEqual(titles);
});

// The titles listed are those between "Report" and "Contact Help". Two players are assumed unless
// a case says otherwise, and a host alone gets no repair.
it.each([
  ['a guest', 'livestream', {}, []],
  ['a trusted guest', 'livestream', { isTrusted: true }, ['Shut down livestream']],
  ['the host', 'livestream', { isHost: true }, ['Repair Stream', 'Shut down livestream']],
  ['the host alone', 'livestream', { isHost: true, players: 1 }, ['Shut down livestream']],
  [
    'the host without repairs',
    'livestream',
    { isHost: true, isRepairEnabled: false },
    ['Shut down livestream'],
  ],
  ['the host in the chat', 'chat', { isHost: true }, ['Repair Stream']],
] as const)('offers the stream menu to %s', (_who, kind, role, titles) => {
  const items = livestreamMenuItems(kind, {
    isHost: false,
    isTrusted: false,
    players: 2,
    isRepairEnabled: true,
    ...role,
  });
  expect(items.map(({ title }) => title)).toEqual(['Report', ...titles, 'Contact Help']);
});

it('masks a blocked writer only while drawing, and stamps only web pictures', () => {
  // The 5 is the stamp that ends up as "t=5", joined with "&" because the address already has a
  // query.
  const fresh = freshPictures(5);
  const comment = record({ player_id: 'Other', avatar_url: 'https://pictures.example/a.png?v=1' });
  localBlockUser('OTHER');
  expect(appearanceOf(comment, fresh)).toMatchObject({ username: 'user blocked', text: 'blocked' });
  // Blocked as "OTHER" and freed as "other", the writer "Other" is matched in any letters. The
  // true name and text are still in the record, so they come back.
  localBlockUser('other', false);
  expect(appearanceOf(comment, fresh)).toMatchObject({
    text: 'Hi',
    picture: 'https://pictures.example/a.png?v=1&t=5',
  });
  expect(fresh('data:image/png;base64,AA')).toBe('data:image/png;base64,AA');
});

it('sends the stars of a comment in order, and falls back to what the server has', async () => {
  // Keeps the first request unanswered until it is opened below.
  const first = new Waiters();
  const starStoryMessage = vi.fn(() => first.when());
  const removeMessageStar = vi.fn(() => Promise.reject(new Error('refused')));
  app.Managers.serverChat = { starStoryMessage, removeMessageStar } as never;
  // The comment's own story and branch must be sent, not the "other" branch of the place where it
  // was tapped.
  const comment = record({ id: 4, score: 2, storyId: 9, branch: 'own' });
  const tap = () => pressedMessageStar(comment, () => {}, { episodeNumber: 1, branch: 'other' });
  void tap();
  const second = tap();
  await vi.waitFor(() => expect(starStoryMessage).toHaveBeenCalledWith(9, 'own', 4));
  // Both taps are in, but the removal hasn't been sent, because it waits for the first answer.
  expect([comment.score, removeMessageStar.mock.calls.length]).toEqual([2, 0]);
  first.open();
  await second;
  // The star was accepted and its removal refused, so the comment ends up liked with 2 + 1 = 3.
  expect(comment).toMatchObject({ score: 3, liked: true });
});
