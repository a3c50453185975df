/*
 * Checks who may go on writing a story, one row for each case. A row lays its own fields over a
 * state with a single episode that is no template, and names the story's author; the reader is 7
 * throughout.
 */
import { expect, it } from 'vitest';
import type { EpisodePlay } from '../episode-play';
import type { ScreenState } from '../state/screen-state';
import { mayEdit } from './edit-button';

const READER = 7;
const chosen = { id: READER, story_role: 'exclusive-access' };
const exclusive = { isPrompt: true, isExclusiveAccess: true };

it.each<[string, Partial<ScreenState>, author: number, boolean]>([
  ['any story', {}, 1, false],
  ['his own story', {}, READER, true],
  ['a story that he has written with others', { isAuthor: true }, 1, true],
  ['a template', { isPrompt: true }, 1, true],
  ['a template of several episodes', { isPrompt: true, episodesCount: 2 }, 1, false],
  ['a template for chosen writers', exclusive, 1, false],
  ['a template for him and others', { ...exclusive, users: [chosen] }, 1, true],
  [
    'a template that he may only read',
    { ...exclusive, users: [{ ...chosen, story_role: 'reader' }] },
    1,
    false,
  ],
])('whether a reader may write on: %s', (_, state, id, isAllowed) => {
  // Only what mayEdit reads is filled in, hence the cast. With engineService empty, ownership
  // rests on authorId alone, and metadata can be left out because setting.author has an id in each
  // row.
  const play = {
    state: { episodesCount: 1, isPrompt: false, users: [], ...state },
    content: { setting: { author: { id } } },
    partners: { engineService: {}, user: { userData: { authorId: READER } } },
  };
  expect(mayEdit(play as unknown as EpisodePlay)).toBe(isAllowed);
});
