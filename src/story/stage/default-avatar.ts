import type { BookId, EpisodeContent, StoryCharacter } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';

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

/** A reader who enters a book for the first time is shown as its author wants, else as his own avatar. */
export function setDefaultAvatarForStory(bookId: BookId, characters: EpisodeContent['characters']) {
  const { storyAvatarManager } = app;
  if (storyAvatarManager.getAvatarStyleForStoryUuid(bookId)) return;
  const style = findAuthorChoiceCharacter(characters) ? AVATAR_STYLES.AUTHORS : AVATAR_STYLES.NORVAN;
  storyAvatarManager.setAvatarStyleForStoryUuid(bookId, style);
}
