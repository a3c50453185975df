import type { EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { isUUID } from '../../core/data/is-uuid';

/** The number by which rooms know an episode, from its id or from that number as text. */
export async function findEpisodeNumber(id: AnyEpisodeId): Promise<EpisodeNumber | undefined> {
  if (!isUUID(id)) return Number(id) || undefined;
  const episodeId = id.toLowerCase();
  const { storyLookup } = app.Managers.serverGateway;
  const find = () => {
    const learned = app.episodes.getFromStoriesById(episodeId)?.storyId;
    const listed = [...storyLookup.storyIdToEpisodeId].find(([, episode]) => episode === episodeId)?.[0];
    return Number(learned ?? listed) || undefined;
  };
  if (!find()) await storyLookup.refresh();
  return find();
}
