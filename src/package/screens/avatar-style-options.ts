import type { StoryCharacters } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';
import { findAuthorChoiceCharacter } from '../../avatar/player/default-avatar';
import { prepareAuthorChoiceAvatarProps } from '../../avatar/player/player-character';
import type { AvatarStyleOption } from '../avatar-choice/avatar-cards-select';

/** The author's option, where the book has one: as the story will show it, with a look that is left to the reader. */
export function createAuthorAvatarStyleOptions(characters: StoryCharacters): AvatarStyleOption[] {
  const character = findAuthorChoiceCharacter(characters);
  if (!character) return [];
  const own = app.playerAvatarManager.getNorvanStyleAvatarProperties();
  const properties = prepareAuthorChoiceAvatarProps(character, own);
  return [{ style: AVATAR_STYLES.AUTHORS, properties }];
}

/** The options of every book, with the reader's latest picture. */
export const createConstantAvatarStyleOptions = (): AvatarStyleOption[] => [
  { style: AVATAR_STYLES.TRANSPARENT },
  { style: AVATAR_STYLES.CUSTOM, properties: app.playerAvatarManager.getCustomStyleAvatarProperties() },
];
