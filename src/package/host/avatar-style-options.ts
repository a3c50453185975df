import type { StoryCharacters } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';
import { findAuthorChoiceCharacter } from '../../avatar/player/default-avatar';
import type { AvatarStyleOption } from '../avatar-choice/avatar-cards-select';

/** The author's option, where the book has one. */
export function createAuthorAvatarStyleOptions(characters: StoryCharacters): AvatarStyleOption[] {
  const character = findAuthorChoiceCharacter(characters);
  return character ? [{ style: AVATAR_STYLES.AUTHORS, properties: character.properties }] : [];
}

/** The options of every book, with the reader's latest picture. */
export const createConstantAvatarStyleOptions = (): AvatarStyleOption[] => [
  { style: AVATAR_STYLES.TRANSPARENT },
  { style: AVATAR_STYLES.CUSTOM, properties: app.playerAvatarManager.getCustomStyleAvatarProperties() },
];
