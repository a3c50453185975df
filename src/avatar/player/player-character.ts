import type {
  BookId,
  CharacterProperties,
  StoryCharacter,
  StoryCharacters,
} from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { DEFAULT_AVATAR_NAME } from '../../config/flags';
import { AVATAR_STYLES, type AvatarStyle } from './avatar-styles';

/** A character of a book with what the step says of it. */
export type ShownCharacter = StoryCharacter & { expression?: string };

export interface PlayerCharacterRequest {
  character: ShownCharacter;
  bookId: BookId;
  /** The book is a template that others write in. */
  isPrompt?: boolean;
  /** A live session plays: everybody sees the author's choice. */
  isMultiplayerPlaying?: boolean;
  /** Drawn, and not stored, while the book has no style. */
  defaultStyle?: AvatarStyle;
}

const placeholderRegexp = /<PLAYER_?NAME>/i;
const everyPlaceholder = new RegExp(placeholderRegexp, 'gi');

const sameRecord = (one: object, other: object) => {
  const sorted = (record: object) =>
    JSON.stringify(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)));
  return sorted(one) === sorted(other);
};

/** The look that the author gave the reader's character; empty when that was left to the reader. */
export function getAuthorChoiceProperties(character?: StoryCharacter): CharacterProperties {
  if (!character || character.isDefaultProps) return {};
  const { properties = {}, forcedProperties = {} } = character;
  const forced = Object.fromEntries(
    Object.entries(forcedProperties).map(([name, value]) => [name, value === 'removed' ? null : value]),
  );
  // Old characters hold nothing but what was forced.
  return sameRecord(properties, forced) ? {} : properties;
}

export function prepareAuthorChoiceAvatarProps(
  character: ShownCharacter,
  own: CharacterProperties,
): CharacterProperties {
  const { properties, forcedProperties, expression } = character;
  const isChosen = Object.keys(getAuthorChoiceProperties(character)).length > 0;
  return { ...(isChosen ? properties : own), ...forcedProperties, expression };
}

/** How the reader's character looks in a book. Nothing without a style or a default: then nobody is drawn. */
export function getPlayerAvatarProps({
  character,
  bookId,
  isPrompt = false,
  isMultiplayerPlaying = false,
  defaultStyle,
}: PlayerCharacterRequest): CharacterProperties | undefined {
  const { playerAvatarManager, storyAvatarManager } = app;
  const own = playerAvatarManager.getNorvanStyleAvatarProperties();
  let style = storyAvatarManager.getAvatarStyleForStoryUuid(bookId);
  if (isMultiplayerPlaying) style = AVATAR_STYLES.AUTHORS;
  else if (isPrompt && !style) {
    style = AVATAR_STYLES.AUTHORS;
    storyAvatarManager.setAvatarStyleForStoryUuid(bookId, style);
  }
  const { type, forcedProperties, expression } = character;
  switch (style ?? defaultStyle) {
    case AVATAR_STYLES.TRANSPARENT:
      return { type: 'custom', image: '' };
    case AVATAR_STYLES.CUSTOM:
      return { ...playerAvatarManager.getCustomStyleAvatarProperties() };
    case AVATAR_STYLES.AUTHORS:
      return prepareAuthorChoiceAvatarProps(character, own);
    case AVATAR_STYLES.NORVAN:
      return { ...own, ...(type !== 'man' && forcedProperties), expression };
  }
}

/** Other characters may carry the player's name in theirs. */
export const carriesPlayerName = ({ name }: StoryCharacter) => placeholderRegexp.test(name);

/** The name under which a character speaks. For a reader without a name it is the author's, else the default. */
export function getPlayerCharacterName({ character }: { character: StoryCharacter }): string {
  const { name, hasForceAuthorsChoiceName } = character;
  const avatarName = app.playerAvatarManager.getAvatarName('');
  // A function, since names may hold "$&".
  if (carriesPlayerName(character))
    return name.replace(everyPlaceholder, () => avatarName || DEFAULT_AVATAR_NAME);
  return hasForceAuthorsChoiceName ? name : avatarName || name || DEFAULT_AVATAR_NAME;
}

/** The reader's own character in a book; a nameless one when the author has made none. */
export const findPlayerCharacter = (characters: StoryCharacters): StoryCharacter =>
  Object.values(characters).find(character => character?.isPlayer) ?? { name: '', type: 'custom' };

/** The part of their character's name that readers choose: it may stand in one such as "Captain <PLAYER_NAME>". */
export function getChosenName(characters: StoryCharacters): string {
  const character = findPlayerCharacter(characters);
  return carriesPlayerName(character)
    ? app.playerAvatarManager.getAvatarName()
    : getPlayerCharacterName({ character });
}
