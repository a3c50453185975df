/*
 * Finds the book title, chapter and cover for an episode number, and keeps answers in one map so
 * that rows can draw a known episode without waiting. A failed lookup is logged and comes back as
 * undefined, so callers need no error handling.
 */
import type { EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { log } from '../../core/log';

export interface EpisodeInfo {
  book: string;
  chapter: number;
  cover?: string;
}

/**
 * Keyed by string, so that 12 and "12" find the same entry.
 */
const known = new Map<string, EpisodeInfo>();

/** What has been looked up before. */
export const knownEpisode = (episodeNumber: EpisodeNumber) => known.get(String(episodeNumber));

/** From the catalogue, else from the story map; both share their requests between callers. */
export async function getStoryInfoByIntStoryId(
  episodeNumber: EpisodeNumber,
): Promise<EpisodeInfo | undefined> {
  if (knownEpisode(episodeNumber)) return knownEpisode(episodeNumber);
  try {
    const [book, chapter] = await app.episodes.getChapterTitleFromId(episodeNumber);
    if (!book) return undefined;
    const bookId = app.Managers.serverGateway.storyLookup.get(episodeNumber)?.bookUid;
    const story =
      (await app.episodes.getStoryInfo(episodeNumber)) ??
      (bookId ? await app.storyManager.getStoryById(bookId) : null);
    const info = { book, chapter, cover: thumbnailAddress(story) };
    // Only an answer with its story is kept. Without one, the title and chapter still go back to
    // the caller, and the next call looks again.
    if (story) known.set(String(episodeNumber), info);
    return info;
  } catch (error) {
    log.error('getStoryInfoByIntStoryId error: ', error);
    return undefined;
  }
}

/** Empty for an episode that nobody knows. */
export async function episodeTitle(episodeNumber: EpisodeNumber) {
  const info = await getStoryInfoByIntStoryId(episodeNumber);
  return info ? `${info.book} Episode ${info.chapter}` : '';
}
