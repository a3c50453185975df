/*
 * Checks which look and which name the reader's character gets in a book. The functions under test
 * read their managers from the shared app object, so a real style manager over an in-memory store
 * and a stub of the avatar manager are put there before each test. The hero has an author's look,
 * a forced pair of glasses and an expression, and the table rows vary one of these or the request.
 */
import { beforeEach, expect, test } from 'vitest';
import type { CharacterProperties } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import type { AvatarStyle } from './avatar-styles';
import type { PlayerAvatarManager } from './player-avatar-manager';
import {
  getChosenName,
  getPlayerAvatarProps,
  getPlayerCharacterName,
  type ShownCharacter,
} from './player-character';
import { StoryAvatarTypeManager } from './story-avatar-type-manager';

const own = { type: 'female', topinnerstyle: 'tshirt' };
const picture = { type: 'custom', image: 'me.png' };
const hero: ShownCharacter = {
  name: 'Hero',
  type: 'woman',
  properties: { type: 'female', topinnerstyle: 'blouse' },
  forcedProperties: { glassesstyle: 'round' },
  expression: 'smile',
};
const forced = { glassesstyle: 'round', expression: 'smile' };

let store: LocalStore;
beforeEach(() => {
  // A new store for each test keeps a style chosen for 'book' from reaching the next row, and the
  // new stub undoes a replaced getAvatarName.
  store = new LocalStore(memoryStorage());
  app.storyAvatarManager = new StoryAvatarTypeManager(store);
  app.playerAvatarManager = {
    getNorvanStyleAvatarProperties: () => own,
    getCustomStyleAvatarProperties: () => picture,
    // In a replacement text "$&" stands for the match, so a plain string would turn this name into
    // "A<PLAYER_NAME>B".
    getAvatarName: () => 'A$&B',
  } as unknown as PlayerAvatarManager;
});

type Request = Partial<Parameters<typeof getPlayerAvatarProps>[0]>;

test.each<[string, AvatarStyle | undefined, Request, CharacterProperties | undefined]>([
  ['no style', undefined, {}, undefined],
  ['nobody', 'transparent', {}, { type: 'custom', image: '' }],
  ['the own picture', 'custom', {}, picture],
  ['the author’s choice', 'authors', {}, { ...hero.properties, ...forced }],
  ['no choice', 'authors', { character: { ...hero, isDefaultProps: true } }, { ...own, ...forced }],
  [
    'an old character that is nothing but what was forced',
    'authors',
    {
      character: {
        ...hero,
        properties: { scarfstyle: null, glassesstyle: 'round' },
        forcedProperties: { glassesstyle: 'round', scarfstyle: 'removed' },
      },
    },
    { ...own, ...forced, scarfstyle: 'removed' },
  ],
  ['the own avatar', 'norvan', {}, { ...own, ...forced }],
  [
    'the own avatar as a man',
    'norvan',
    { character: { ...hero, type: 'man' } },
    { ...own, expression: 'smile' },
  ],
  ['a live room', 'custom', { isMultiplayerPlaying: true }, { ...hero.properties, ...forced }],
  ['a template', undefined, { isPrompt: true }, { ...hero.properties, ...forced }],
])('%s (%s)', (_, style, request, look) => {
  // Without a style nothing is stored, which is how the rows for no style and for a template
  // start.
  if (style) app.storyAvatarManager.setAvatarStyleForStoryUuid('book', style);
  expect(getPlayerAvatarProps({ character: hero, bookId: 'book', ...request })).toEqual(look);
  const kept = request.isPrompt ? 'authors' : style;
  // A second manager over the same store shows what was really kept: a live room draws the
  // author's look but leaves 'custom' stored, while a template without a style stores 'authors'.
  expect(new StoryAvatarTypeManager(store).getAvatarStyleForStoryUuid('book')).toBe(kept);
});

test.each([
  ['<PLAYER_NAME>', false, 'A$&B'],
  ['Captain <playername> and <Player_Name>', true, 'Captain A$&B and A$&B'],
  ['Hero', true, 'Hero'],
  ['Hero', false, 'A$&B'],
])('a character called %s is shown by name', (name, hasForceAuthorsChoiceName, shown) => {
  const character = { ...hero, name, hasForceAuthorsChoiceName };
  // Asked twice, because a global expression used with test would remember its position and could
  // miss the second time.
  expect([getPlayerCharacterName({ character }), getPlayerCharacterName({ character })]).toEqual([
    shown,
    shown,
  ]);
});

test.each([
  ['', 'Hero', false, 'Hero'],
  ['', '<PLAYER_NAME>', false, 'Alex'],
  ['Wren', 'Hero', false, 'Wren'],
  ['Wren', 'Hero', true, 'Hero'],
  ['Wren', 'Captain <PLAYER_NAME>', true, 'Wren'],
])('"%s" may choose a name for %s (forced: %s): %s', (own, name, hasForceAuthorsChoiceName, shown) => {
  // Keeps the real method's contract: a reader without a name gets the suggestion, which is ''
  // from getPlayerCharacterName and the default from getChosenName.
  app.playerAvatarManager.getAvatarName = (suggestion = 'Alex') => own || suggestion;
  const player = { ...hero, name, hasForceAuthorsChoiceName, isPlayer: true };
  // The other character comes first and must be passed over. In the last row the result is Wren
  // without "Captain", although the author's name is forced.
  expect(getChosenName({ other: { ...hero, name: 'Other' }, player })).toBe(shown);
});
