import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import type { StoryPartners } from '../story-partners';

/** A reader goes on with the revision that they are in the middle of; everybody else gets the current one. */
export const revisionToPlay = (
  user: Pick<StoryPartners['user'], 'getInProgressRevision'>,
  { id, version }: EpisodeMetadata,
): number => user.getInProgressRevision(id) ?? version;
