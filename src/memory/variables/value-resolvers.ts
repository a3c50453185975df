/*
 * Looks up the values that stand behind names in story texts. A name with a dot is split into whom
 * it means and what is asked of them, and a name or a gendered word comes back; undefined means no
 * answer and lets the composite ask its next resolver. The reader and the story's characters share
 * one word table and differ in how name and gender are found.
 */
import { isPlaceholderName } from '../../../contracts/game-server/player-name';
import type { MemoryValue, StoryCharacter, StoryCharacters } from '../../../contracts/story-content';
import {
  carriesPlayerName,
  findPlayerCharacter,
  getPlayerCharacterName,
} from '../../avatar/player/player-character';
import type { PRONOUNS } from '../../config/enumerations';
import type { IMemoryValueResolver, MemoryBank } from './memory-bank';

type Gender = 'female' | 'male' | 'nonbinary';

/** Who reads, as texts name them. */
export interface ReaderIdentity {
  /** The profile's name, not the avatar's. */
  name: string;
  pronouns?: string | null;
}

const words = (they: string, them: string, their: string, theirs: string, themself: string) =>
  new Map([
    ['they', they],
    ['them', them],
    ['their', their],
    ['theirs', theirs],
    ['themself', themself],
  ]);

/** Texts name the neutral word, such as "{hero.their}". */
const CharacterVariablePronouns: Readonly<Record<Gender, ReadonlyMap<string, string>>> = {
  female: words('she', 'her', 'her', 'hers', 'herself'),
  male: words('he', 'him', 'his', 'his', 'himself'),
  nonbinary: words('they', 'them', 'their', 'theirs', 'themself'),
};

const PlayerPronounsToGender: Readonly<Record<keyof typeof PRONOUNS, Gender>> = {
  none: 'nonbinary',
  she: 'female',
  he: 'male',
  they: 'nonbinary',
};

const GENDERS = new Map<unknown, Gender>([
  ['woman', 'female'],
  ['female', 'female'],
  ['man', 'male'],
  ['male', 'male'],
]);

/**
 * Missing or unlisted pronouns give undefined in the table and so end as nonbinary.
 */
const genderOfPlayer = ({ pronouns }: ReaderIdentity): Gender =>
  PlayerPronounsToGender[pronouns as keyof typeof PRONOUNS] ?? 'nonbinary';

/**
 * An empty gender falls through to the type: gender '' with type 'woman' gives female.
 */
const genderOf = ({ gender, type }: StoryCharacter): Gender => GENDERS.get(gender || type) ?? 'nonbinary';

/** Files name the player's character by a placeholder. */
const nameOf = (character: StoryCharacter) =>
  character.isPlayer || carriesPlayerName(character) ? getPlayerCharacterName({ character }) : character.name;

/**
 * An unlisted property gives undefined, as does a name with further dots: "hero.name.x" asks for
 * "name.x".
 */
const describe = (property: string, name: string, gender: Gender): string | undefined => {
  if (property === 'name') return name;
  return property === 'gender' ? gender : CharacterVariablePronouns[gender].get(property);
};

/** Answers "base.property": the reader's words for "player", else those of the character that a memory names. */
export class CharacterVariablesResolver implements IMemoryValueResolver {
  constructor(
    private readonly characters: StoryCharacters,
    private readonly bank: Pick<MemoryBank, 'getMemory'>,
    private readonly reader: () => ReaderIdentity,
  ) {}

  getCurrentValue(name: string): MemoryValue | undefined {
    // Without a dot the index is -1 and the base is empty, so a plain name such as "trust" is left
    // to another resolver.
    const dot = name.indexOf('.');
    const base = name.slice(0, Math.max(dot, 0));
    const property = name.slice(dot + 1);
    if (!base || !property) return undefined;
    if (base === 'player') {
      // Read anew for each lookup, so a changed profile takes effect at once.
      const reader = this.reader();
      const isNamed = reader.name && !isPlaceholderName(reader.name);
      return describe(property, isNamed ? reader.name : this.nameOnStage(), genderOfPlayer(reader));
    }
    const alias = String(this.bank.getMemory(base)?.value ?? '');
    // hasOwn keeps an alias such as "constructor" from finding what objects inherit.
    const character = Object.hasOwn(this.characters, alias) ? this.characters[alias] : undefined;
    return character && describe(property, nameOf(character), genderOf(character));
  }

  /** For a reader whose profile has no name: the one on their name tag. */
  private nameOnStage() {
    return getPlayerCharacterName({ character: findPlayerCharacter(this.characters) });
  }
}

/** The first resolver that has a value answers. */
export class CompositeMemoryValueResolver implements IMemoryValueResolver {
  constructor(private readonly resolvers: readonly IMemoryValueResolver[]) {}

  getCurrentValue(name: string): MemoryValue | undefined {
    for (const resolver of this.resolvers) {
      const value = resolver.getCurrentValue(name);
      // Zero, false and an empty text are values and end the search; a test for truth would pass
      // them over.
      if (value !== undefined && value !== null) return value;
    }
    return undefined;
  }
}
