import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import type { StoryPartners } from '../story-partners';

interface RevisionPartners {
  follows: Pick<StoryPartners['follows'], 'isOwn'>;
  user: Pick<StoryPartners['user'], 'getInProgressRevision'>;
}

/** A reader goes on with the revision that they are in the middle of; its author and everybody else get the current one. */
export const revisionToPlay = (
  { follows, user }: RevisionPartners,
  { id, version, book }: EpisodeMetadata,
): number => (follows.isOwn(book.author?.id) ? version : (user.getInProgressRevision(id) ?? version));
