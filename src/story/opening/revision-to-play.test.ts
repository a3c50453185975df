/*
 * Checks which revision is played when the current one is 3 and a reader may have kept 2. Each row
 * sets up fake partners and names the revision expected from them.
 */
import { expect, it } from 'vitest';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { revisionToPlay } from './revision-to-play';

it.each([
  ['a new reader', { kept: null, isInProgress: false }, 3],
  ['a reader in its middle', { kept: 2, isInProgress: true }, 2],
  ['a reader who has finished it', { kept: 2, isInProgress: false }, 3],
  ['its author in its middle', { kept: 2, isInProgress: true, isOwn: true }, 3],
])('of three revisions, %s plays the right one', (_, { kept, isInProgress, ...author }, revision) => {
  // The presence of the key decides, so rows without isOwn stand for readers who aren't the
  // author.
  const partners = {
    follows: { isOwn: () => 'isOwn' in author },
    user: { getInProgressRevision: () => kept, isInProgress: () => isInProgress },
  };
  const episode = { id: 'e-1', version: 3, book: {} } as EpisodeMetadata;
  expect(revisionToPlay(partners, episode)).toBe(revision);
});
