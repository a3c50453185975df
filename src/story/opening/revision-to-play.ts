import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import type { StoryPartners } from '../story-partners';

interface RevisionPartners {
  follows: Pick<StoryPartners['follows'], 'isOwn'>;
  user: Pick<StoryPartners['user'], 'getInProgressRevision' | 'isInProgress'>;
}

/**
 * A reader goes on with the revision that they are in the middle of. Its author and everybody else get the current one,
 * also whoever plays a finished episode again.
 */
export const revisionToPlay = (
  { follows, user }: RevisionPartners,
  { id, version, book }: EpisodeMetadata,
): number => {
  const goesOn = user.isInProgress(id) && !follows.isOwn(book.author?.id);
  return (goesOn && user.getInProgressRevision(id)) || version;
};
