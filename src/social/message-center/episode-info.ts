import type { EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { log } from '../../core/log';

export interface EpisodeInfo {
  book: string;
  chapter: number;
  cover?: string;
}

const known = new Map<string, EpisodeInfo>();

/** What has been looked up before. */
export const knownEpisode = (storyId: EpisodeNumber) => known.get(String(storyId));

/** From the catalogue, else from the story map; both share their requests between callers. */
export async function getStoryInfoByIntStoryId(storyId: EpisodeNumber): Promise<EpisodeInfo | undefined> {
  if (knownEpisode(storyId)) return knownEpisode(storyId);
  try {
    const [book, chapter] = await app.episodes.getChapterTitleFromId(storyId);
    if (!book) return undefined;
    const bookId = app.Managers.serverGateway.storyLookup.get(storyId)?.bookUid;
    const story =
      (await app.episodes.getStoryInfo(storyId)) ??
      (bookId ? await app.storyManager.getStoryById(bookId) : null);
    const info = { book, chapter, cover: thumbnailAddress(story) };
    if (story) known.set(String(storyId), info);
    return info;
  } catch (error) {
    log.error('getStoryInfoByIntStoryId error: ', error);
    return undefined;
  }
}

/** Empty for an episode that nobody knows. */
export async function episodeTitle(storyId: EpisodeNumber) {
  const info = await getStoryInfoByIntStoryId(storyId);
  return info ? `${info.book} Episode ${info.chapter}` : '';
}
