import type { CoverPaths, PortraitPaths } from '../../../contracts/story-content';
import { log } from '../log';

/** Whatever carries covers: a book, its metadata, an episode. */
export interface Covered {
  image?: string;
  imageAlt?: CoverPaths;
  portraitAlt?: PortraitPaths;
}

/** The cover to show large. */
export const getStoryImagePath = ({ image, imageAlt, portraitAlt }: Covered): string | undefined =>
  portraitAlt?.small ||
  portraitAlt?.medium ||
  portraitAlt?.large ||
  imageAlt?.['512x512'] ||
  imageAlt?.['1024x1024'] ||
  image;

/** The smallest cover that will do in a list. */
export function getStoryThumbnailPath(story: Covered): string | undefined {
  const { image, imageAlt, portraitAlt } = story;
  const fitting =
    portraitAlt?.thumbnail ||
    portraitAlt?.small ||
    imageAlt?.thumbnail ||
    imageAlt?.small ||
    imageAlt?.['512x512'];
  if (fitting) return fitting;
  log.error('------------------------- getStoryThumbnailPath', story);
  return (
    imageAlt?.['1024x1024'] ||
    portraitAlt?.medium ||
    imageAlt?.medium ||
    portraitAlt?.large ||
    imageAlt?.large ||
    image
  );
}

/** Address of a scene picture that ships with the app; a full path stays as it is. */
export function toSceneImagePath(name: string, extension = 'jpg', isFullPath = false): string | null {
  if (isFullPath) return name;
  return name ? `assets/img/scene/${name}.${extension}` : null;
}
