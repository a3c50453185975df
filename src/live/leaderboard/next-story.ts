/*
 * Turns catalogue episodes into the records that rooms exchange about their next episode, and
 * reads the cover's address back out of such a record. `followingEpisode` picks a candidate,
 * `getStoryIdInt` supplies its number and shares, and `getNextStory` joins the two. What the
 * server answers is written back to the catalogue for later lookups.
 */
import type { NextStory, RevenueShares } from '../../../contracts/live/records';
import type { BookId, EpisodeId, EpisodeNumber } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { sameId } from '../../core/data/same-id';
import { getStoryImagePath } from '../../core/pictures/covers';

export type Attribution = RevenueShares & { storyIdInt: EpisodeNumber };

/** A cover in the form that a next-story record carries. */
export const toImageValue = (path: string | undefined) =>
  path ? `url("${app.storyManager.imageHost}${path}")` : '';

/** The record comes from a peer: only one address on the image host counts. */
export function coverAddress(image: unknown, imageHost: string): string | undefined {
  // Accepts one address inside `url(...)`, quoted or not, that has no quotes, brackets, spaces or
  // backslashes. A missing image becomes the text `undefined` and fails the match.
  const address = /^url\("?([^"()\s\\]+)"?\)$/.exec(String(image))?.[1];
  if (!address || !URL.canParse(address, imageHost)) return undefined;
  const { href } = new URL(address, imageHost);
  // Compared after resolving, when `..` steps are already gone. The slash that ends the prefix
  // rules out a longer host name that merely begins the same way.
  return href.startsWith(`${new URL(imageHost).href.replace(/\/$/, '')}/`) ? href : undefined;
}

/** The episode's number and shares, from the catalogue or else the server. Throws when neither knows them. */
export async function getStoryIdInt(episodeId: EpisodeId, bookId: BookId): Promise<Attribution> {
  const { episodes, storyManager } = app;
  const known = episodes.getFromStoriesById(episodeId);
  // A share of 0 counts as known; only undefined sends the lookup on to the server.
  if (known?.storyId && known.streamShare !== undefined)
    return {
      storyIdInt: Number(known.storyId),
      streamShare: known.streamShare,
      spinOffShare: known.spinOffShare,
    };
  if (!known && (await storyManager.getStoryById(bookId))) await storyManager.getEpisodeList(bookId);
  const [data] = await app.Managers.serverGateway.getStoryAttributionData(bookId, episodeId);
  if (!data) throw new Error(`The episode ${episodeId} has no attribution data.`);
  // The server's `storyId` is the episode's number, whereas `storyId` in a `NextStory` is the
  // book's id and the number travels as `storyIdInt`.
  const { storyId: episodeNumber, revenueShare: streamShare, revenueSpinOffShare: spinOffShare } = data;
  episodes.updateStoriesByIdParameter(episodeId, 'storyId', episodeNumber);
  episodes.updateStoriesByIdParameter(episodeId, 'streamShare', streamShare);
  episodes.updateStoriesByIdParameter(episodeId, 'spinOffShare', spinOffShare);
  return { storyIdInt: Number(episodeNumber), streamShare, spinOffShare };
}

export const getNextStory = (
  { id, number, title, bookId, book }: EpisodeMetadata,
  attribution: Attribution,
): NextStory => ({
  episodeId: id,
  episodeNumber: number,
  episodeTitle: title,
  image: toImageValue(getStoryImagePath(book)),
  storyId: bookId,
  storyTitle: book.bookTitle,
  storyType: book.tournament?.isTournament ? 'competitive' : 'regular',
  ...attribution,
});

/** The episode that follows in the book, unless it is kept for other writers. */
export function followingEpisode({ id, book }: EpisodeMetadata): EpisodeMetadata | undefined {
  const chapters = book.chaptersControlGroup;
  // After the last of 12 chapters the index is 12, past the end, so nothing follows. A restricted
  // chapter ends the search too; the one after it isn't tried.
  const next = chapters[chapters.findIndex(chapter => chapter.id === id) + 1];
  const isAuthor = sameId(book.author?.id, app.user.userData.authorId);
  return next && (isAuthor || !isRestrictedForReader(next.id)) ? next : undefined;
}
