/*
 * Runs the episode filter over two small books with different cohort lists for the reader. Each
 * case compares two lists by id: the episodes the reader gets, and the control versions that go
 * with them.
 */
import { expect, test } from 'vitest';
import { ABTestEpisodes } from './ab-test-episodes';

const tested = (cohort: string, changes = {}) => ({
  test: { name: 'rain', namespace: 'episodes', mainKey: 'b1', secondaryKey: '2', ...changes },
  cohort: { name: cohort, payload: { revision: 1 } },
});
const episode = (id: string, chapter: number, cohort?: string) => ({
  id,
  story: 'b1',
  chapter,
  abTest: cohort ? tested(cohort) : undefined,
});

/**
 * Chapter 3 stands first to show that the result follows the chapters and not the input. `none`
 * (0) and `half` (1.5) have no proper chapter and drop out. `rain` precedes `plain`, so taking the
 * first version gives another result than taking the control.
 */
const BOOK = [
  episode('three', 3),
  episode('rain', 2, 'rain'),
  episode('plain', 2, 'control'),
  episode('none', 0),
  episode('half', 1.5),
];
/**
 * No version here is the control, so the first one, `first`, takes that part.
 */
const UNCONTROLLED = [episode('first', 1), episode('rain', 1, 'rain')];

test.each([
  ['without tests', BOOK, null, ['rain', 'three'], ['rain', 'three']],
  ['with an empty list', BOOK, [], ['rain', 'three'], ['rain', 'three']],
  ['in the second cohort', BOOK, [tested('rain')], ['rain', 'three'], ['plain', 'three']],
  ['in the control group', BOOK, [tested('control')], ['plain', 'three'], ['plain', 'three']],
  [
    'after the end',
    BOOK,
    [tested('rain', { endTime: '2020-01-01' })],
    ['plain', 'three'],
    ['plain', 'three'],
  ],
  ['of another test', BOOK, [tested('rain', { name: 'snow' })], ['plain', 'three'], ['plain', 'three']],
  [
    'of another namespace',
    BOOK,
    [tested('rain', { namespace: 'x' })],
    ['plain', 'three'],
    ['plain', 'three'],
  ],
  ['outside, without a control', UNCONTROLLED, [tested('a', { name: 'snow' })], ['first'], ['first']],
])('a reader %s gets one episode a chapter', (_, book, values, own, control) => {
  const chosen = ABTestEpisodes.filterEpisodesBasedOnABTest(values, book);
  expect(chosen.finalEpisodesList.map(({ id }) => id)).toEqual(own);
  expect(chosen.episodesWithControlGroup.map(({ id }) => id)).toEqual(control);
});
