import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';

/** A reader goes on with the revision that they are in the middle of; everybody else gets the current one. */
export const revisionToPlay = ({ id, version }: EpisodeMetadata): number =>
  app.user.getInProgressRevision(id) ?? version;
