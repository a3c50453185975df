import type { BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { type Covered, getStoryThumbnailPath } from '../../core/pictures/covers';

/** The address of a cover's path on the image host; empty for a book without one. */
export const coverAddress = (path: string | null | undefined) =>
  path ? app.storyManager.imageHost + path : '';

/** The address of the smallest cover that will do in a list. */
export const thumbnailAddress = (story: Covered | null | undefined) =>
  coverAddress(story && getStoryThumbnailPath(story));

/** The largest cover that is worth its bytes on a whole screen. */
export function largeCover({ portraitAlt, imageAlt, image }: BookRecord) {
  const portrait = portraitAlt?.medium || portraitAlt?.small || portraitAlt?.large;
  const path = portrait || imageAlt?.['1024x1024'] || imageAlt?.['512x512'] || image;
  return { path, isPortrait: Boolean(portrait) };
}
