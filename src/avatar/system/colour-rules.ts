/*
 * Works out the colours and the eyebrow state of a look from its other properties, each rule a
 * function of the whole record. AvatarSystem writes the derived values only after the last is
 * computed, so a rule that needs another's result calls that rule instead of reading the record.
 */
import type { CharacterProperties } from '../../../contracts/story-content';

type Value = CharacterProperties[string];
type Rule = (character: CharacterProperties) => Value;

const SKIN_FAMILIES: Record<string, string> = {
  light1: 'lighter',
  light2: 'lighter',
  tan1: 'tan',
  tan2: 'tan',
};

const EYEBROWS: Record<string, string> = {
  black: 'black',
  darkblonde: 'darkblonde',
  darkbrown: 'darkbrown',
  lightblonde: 'lightbrown',
  lightbrown: 'darkbrown',
  orange: 'darkbrown',
  taupe: 'taupe',
};

const skincolorapprox: Rule = ({ skincolor }) => SKIN_FAMILIES[String(skincolor)] ?? 'darker';

/** "bob_black" is black. */
const haircolor: Rule = ({ hairstyle, haircolor }) =>
  typeof hairstyle === 'string' && hairstyle ? hairstyle.slice(hairstyle.indexOf('_') + 1) : haircolor;

/**
 * A colour set in the record wins. Otherwise bob_lightblonde gives lightbrown, and a hair colour
 * missing from the table gives black.
 */
const eyebrowcolor: Rule = character =>
  character.eyebrowcolor || (EYEBROWS[String(haircolor(character))] ?? 'black');

const eyebrowstate: Rule = character => {
  const { type, eyebrowstate } = character;
  // An angry light1 face gets angry_lighter; a second run leaves that as it is, since it no longer
  // equals angry.
  const isShaded = (type === 'female' || type === 'male') && eyebrowstate === 'angry';
  return isShaded ? `angry_${skincolorapprox(character)}` : eyebrowstate;
};

const facialhaircolor: Rule = character => {
  const { facialhairupperstyle, facialhairlowerstyle } = character;
  const hasBeard = facialhairupperstyle || facialhairlowerstyle;
  return character.facialhaircolor || (hasBeard ? haircolor(character) : character.facialhaircolor);
};

/** What follows from the rest of a look, by the names that the configuration uses. */
export const COLOUR_RULES: Readonly<Record<string, Rule>> = {
  skincolorapprox,
  haircolor,
  eyebrowcolor,
  eyebrowstate,
  facialhaircolor,
};
