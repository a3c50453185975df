import { expect, test } from 'vitest';
import type { Capability } from '../../../contracts/hosted-chat';
import { allowedActions } from '../client/message-actions';
import type { Message } from '../client/message-window';
import { textPieces } from '../messages/text-pieces';
import { createGroupedAndSortedChannelGroups } from './channel-groups';
import { getCodeTextFromMessage, isBranchLinkUrl } from './utilities';

test('groups follow their positions, the ungrouped first and the unconfigured last', () => {
  const channels = ['x', 'b', undefined, 'a', 'b', 'ungrouped'].map(group => ({ data: { group } }));
  const groups = createGroupedAndSortedChannelGroups(channels, {
    a: { name: 'A', position: 1 },
    b: { name: 'B', position: 2 },
  });
  expect(groups.map(({ name, channels, hideHeader }) => `${name} ${channels.length} ${hideHeader}`)).toEqual([
    'ungrouped 2 true',
    'A 1 false',
    'B 2 false',
    'x 1 false',
  ]);
});

test.each<[Partial<Message>, string | undefined]>([
  [{ type: 'error', code: 'slow', codeParams: { n: '$&' } }, 'Wait $& or {n}'],
  [{ type: 'error', code: 'constructor' }, 'General error occurred'],
  [{ error: { reason: 'No' } }, 'No'],
  [{ error: { reason: 'No' }, user: { id: 'a', banned: true } }, 'Banned'],
  [{ type: 'regular', text: 'Hello' }, undefined],
])('the error text of %j', (message, text) => {
  expect(
    getCodeTextFromMessage(message, { slow: 'Wait {n} or {n}', 'banned_user:forbidden': 'Banned' }),
  ).toBe(text);
});

test.each([
  ['http://localhost:4170/l/aB3', true],
  ['http://player2.localhost:4170/l/aB3', true],
  ['http://localhost:4170/l/a-b', false],
  ['http://localhost:4170/l/ab?x=1', false],
  ['http://evil.example/localhost:4170/l/ab', false],
  ['http://localhost:4170@evil.example/l/ab', false],
])('%s is a short link of ours: %s', (address, isOurs) => {
  expect(isBranchLinkUrl(address, ['localhost:4170/l/'])).toBe(isOurs);
});

test('only web and mail addresses become links, and names are plain text', () => {
  const text = '@a.* file:///etc/passwd ftp://x.org javascript:alert(1) example.com me@example.com';
  const pieces = textPieces(text, ['a.*']);
  expect(pieces.flatMap(({ href }) => href ?? [])).toEqual(['https://example.com', 'mailto:me@example.com']);
  expect(pieces[0]).toMatchObject({ kind: 'mention', text: '@a.*' });
  expect(pieces.map(piece => piece.text).join('')).toBe(text);
});

const READER: Capability[] = ['delete-own-message', 'update-own-message', 'flag-message', 'mute-channel'];

test.each<[Capability[], boolean, string]>([
  [READER, true, 'delete edit'],
  [READER, false, 'flag mute'],
  [[...READER, 'delete-any-message', 'pin-message'], false, 'delete flag mute pin'],
])('the menu under %j for an own message (%s)', (capabilities, isOwn, offered) => {
  const actions = Object.entries(allowedActions(capabilities, isOwn));
  expect(actions.flatMap(([name, isAllowed]) => (isAllowed ? name : [])).join(' ')).toBe(offered);
});
