import type { BookId, EpisodeContent, StoryCharacter } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AVATAR_STYLES, type AvatarStyle } from './avatar-styles';

/** The look that an author has designed for the reader's character; nothing when that is left to the reader. */
export function findAuthorChoiceCharacter(
  characters: EpisodeContent['characters'],
): StoryCharacter | undefined {
  const players = Object.values(characters).filter(character => character?.isPlayer);
  return (
    players.find(character => character?.type === 'custom') ??
    players.find(character => character?.type === 'man') ??
    players.find(character => !character?.isDefaultProps && character?.properties?.type)
  );
}

/** The author's look where there is one, else the given style. */
export const defaultAvatarStyle = (
  characters: EpisodeContent['characters'],
  otherwise: AvatarStyle = AVATAR_STYLES.NORVAN,
): AvatarStyle => (findAuthorChoiceCharacter(characters) ? AVATAR_STYLES.AUTHORS : otherwise);

/** For a book that starts without the avatar choice. A style that the reader has chosen stays. */
export async function setDefaultAvatarForStory(
  bookId: BookId,
  otherwise?: AvatarStyle,
  known?: EpisodeContent['characters'],
) {
  const { storyAvatarManager } = app;
  const style = defaultAvatarStyle(known ?? (await app.episodeFiles.getBookCharacters(bookId)), otherwise);
  if (!storyAvatarManager.hasAvatarStyleForStoryUuid(bookId))
    storyAvatarManager.setAvatarStyleForStoryUuid(bookId, style);
}
