import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { PORTRAIT_RATIO_WIDTH } from '../../config/limits';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { partsOf, setShown } from '../../core/ui/parts';

/** The cover's address and width. A square picture wins, in the portrait's width when the book has both. */
export function getIconSettings({ book }: EpisodeMetadata) {
  const { imageHost } = app.storyManager;
  const upright = book.portraitAlt?.small || book.portraitAlt?.medium || book.portraitAlt?.large;
  const square = book.imageAlt?.['512x512'] || book.imageAlt?.['1024x1024'];
  const path = square || upright || book.image || book.chapters[0]?.homeIcon || '';
  return {
    picture: path.startsWith(imageHost) ? path : imageHost + path,
    width: upright ? `calc(23vh * ${PORTRAIT_RATIO_WIDTH})` : '23vh',
  };
}

/** Fills and shows the block "Next Up:". */
export function setEpisodeInfo(screen: HTMLElement, episode: EpisodeMetadata) {
  const part = partsOf(screen);
  const { bookTitle, chapters, chaptersControlGroup } = episode.book;
  // A room plays the control variant, which may not be among the chapters that this player reads.
  const place = Math.max(
    ...[chapters, chaptersControlGroup].map(list => list.findIndex(({ id }) => id === episode.id)),
  );
  const { picture, width } = getIconSettings(episode);
  part('lobby-chapter-title').textContent = bookTitle;
  part('lobby-chapter-subtitle').textContent = `Episode ${place + 1}`;
  part('lobby-cover-image').style.width = width;
  setBackgroundImageURL(part('lobby-cover-image'), picture);
  setShown(part('lobby-cover-container'), true);
}
