/*
 * Reads a book file into a BookSource: parseOutline makes a tree of its lines, and small readers
 * check the parts and shape them for the story contracts. Names of pictures, sounds, icons and
 * looks are checked against LibraryAssets. The cast is read before the memories, because a memory
 * can point to a character. A reader that meets a mistake notes a fault and still returns a value,
 * so that the rest gets checked too; a caller must look at the faults before using the result.
 */
import type {
  BookAuthor,
  CharacterProperties,
  MemoryBankBlueprint,
  MemoryDisplay,
  MemoryDTO,
  MemoryKind,
  MemoryValue,
  StoryCharacters,
  StoryScene,
  TournamentSettings,
} from '../../contracts/story-content';
import { tagGroups } from '../tags';
import type { LibraryAssets } from './assets';
import type { FaultList } from './faults';
import { type Outline, parseOutline, splitList } from './outline';
import { typesetQuotes } from './typeset';

/** What the file of a book says, apart from its episodes' texts. */
export interface BookSource {
  id: string;
  number: number;
  title: string;
  about: string;
  author: BookAuthor;
  coAuthors: BookAuthor[];
  tags: string[];
  /**
   * The name only; toBookRecord looks up the pictures that belong to it.
   */
  cover: string;
  isTemplate: boolean;
  /** What spin-offs owe a template, a fraction of 1. */
  royalty: number;
  /** Its writers must accept the terms of templates. */
  hasTerms: boolean;
  /** The numbers of the only writers who may use the template. */
  exclusiveTo: number[] | undefined;
  /** The id of the template from which the book was made. */
  spinOffOf: string | undefined;
  /**
   * False unless the file says "complete: yes".
   */
  completed: boolean;
  tournament: TournamentSettings;
  /** A colour filter for its bubbles. */
  tint: string;
  /**
   * By alias, which is the key of the character in the cast.
   */
  characters: StoryCharacters;
  scenes: Record<string, StoryScene>;
  memories: MemoryBankBlueprint;
  episodes: EpisodeSource[];
}

/** One chapter; more than one cohort for an A/B test. */
export interface EpisodeSource {
  chapter: number;
  /**
   * The variants of a chapter share this id and differ by revision.
   */
  id: string;
  number: number;
  /** Date text. */
  released: string;
  test?: string;
  /**
   * The control comes first. The line is the place in the book file, used when the story file is
   * missing.
   */
  variants: { cohort: string; file: string; revision: number; line: number }[];
}

/**
 * Checks the shape alone: groups of 8, 4, 4, 4 and 12 hexadecimal digits in lower case.
 */
const uuid = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/;
/**
 * In milliseconds, the unit of Date.now(): 86,400,000.
 */
const day = 24 * 3600 * 1000;
/**
 * Titles are compared exactly, so a tag with different capitals is unknown.
 */
const knownTags = new Set(Object.values(tagGroups).flatMap(({ tags }) => tags.map(({ title }) => title)));

export function readBook(text: string, folder: string, assets: LibraryAssets, faults: FaultList): BookSource {
  // An unknown name is noted as a fault, but allow returns the same outline, so reading goes on.
  const book = parseOutline(text.split('\n'), faults).allow(
    ...['title', 'id', 'number', 'about', 'author', 'tags', 'cover', 'template', 'complete', 'tint'],
    ...['tournament', 'terms', 'exclusive'],
    ...['co-author', 'royalty', 'spin-off', 'looks', 'cast', 'scenes', 'memories', 'episodes'],
  );
  // With "looks:" a book takes its avatars from the cast of another folder; without it the name of
  // its own folder is used.
  const characters = readCast(book.children('cast'), book.optional('looks')?.value ?? folder, assets);
  const coAuthor = book.optional('co-author');
  // A missing text or number is noted and comes back as an empty text or 0, so the object has its
  // full shape even with faults.
  return {
    id: readId(book),
    number: book.number('number'),
    title: typesetQuotes(book.text('title')),
    about: typesetQuotes(book.text('about')),
    author: readAuthor(book.optional('author') ?? book),
    coAuthors: coAuthor ? [readAuthor(coAuthor)] : [],
    tags: readTags(book),
    cover: readCover(book, assets),
    isTemplate: book.optional('template')?.value === 'yes',
    royalty: readRoyalty(book),
    hasTerms: book.optional('terms')?.value === 'yes',
    exclusiveTo: book.optional('exclusive')?.value.split(',').map(Number),
    spinOffOf: book.optional('spin-off')?.value,
    completed: book.optional('complete')?.value === 'yes',
    tournament: readTournament(book),
    tint: book.optional('tint')?.value ?? '',
    characters,
    scenes: readScenes(book.children('scenes'), assets),
    memories: readMemories(book.children('memories'), assets, characters),
    episodes: book.children('episodes').map(readEpisode),
  };
}

function readId(outline: Outline): string {
  const id = outline.text('id');
  // The call to text has already noted a missing id, so an empty one gets no second fault here.
  if (id && !uuid.test(id)) outline.fault(`"${id}" is no id; use a UUID in lower case`);
  return id;
}

function readAuthor(outline: Outline): BookAuthor {
  // Without an "author:" line the outline passed in is the whole book. The value of its root is
  // empty, which leads to the fault below.
  const fullname = outline.value;
  if (!fullname) outline.fault('"author:" is missing');
  const username = outline.text('username');
  // The first name is what stands before the first space: "Ann Bo" gives "Ann". The field
  // isVerified is left out unless the file says "yes".
  return {
    id: outline.number('number'),
    name: fullname,
    fullname,
    firstName: fullname.split(' ')[0],
    username,
    ...(outline.optional('verified')?.value === 'yes' && { isVerified: true }),
  };
}

function readRoyalty(book: Outline): number {
  const royalty = book.optional('royalty');
  // "15 %" gives 15 and then 0.15, and a book without the line gets 0. One or two digits fit, so
  // 99 % is the most; other text gives NaN and a fault.
  const percent = Number(/^(\d{1,2}) ?%$/.exec(royalty?.value ?? '0%')?.[1]);
  if (Number.isNaN(percent)) royalty?.fault(`"${royalty.value}" is no royalty; write it as "15 %"`);
  return percent / 100;
}

/** "tournament: anybody" or "tournament: author" says who may stream the competition. */
function readTournament(book: Outline): TournamentSettings {
  const entry = book.optional('tournament');
  if (entry && entry.value !== 'anybody' && entry.value !== 'author')
    entry.fault(`a tournament is streamed by "anybody" or its "author", not by "${entry.value}"`);
  // The presence of the line makes the book a tournament; its value decides only who may stream.
  return { isTournament: Boolean(entry), isAllowedToStreamByNonCreators: entry?.value === 'anybody' };
}

function readCover(book: Outline, assets: LibraryAssets): string {
  const name = book.text('cover');
  // The check is skipped when hasCovers is false. Without a "cover:" line, text has noted the
  // fault already, and "?." keeps it from being noted twice.
  if (assets.hasCovers && !assets.cover(name).square.large)
    book.optional('cover')?.fault(`no cover "${name}"`);
  return name;
}

function readTags(book: Outline): string[] {
  const tags = book.list('tags');
  for (const tag of tags) if (!knownTags.has(tag)) book.optional('tags')?.fault(`unknown tag "${tag}"`);
  return tags;
}

/**
 * "odile: Odile Marsh"; the looks come from the cast of the avatars. What the player "wears" there, the reader's
 * own avatar puts on too. With "look: own" that avatar plays unless the reader chooses otherwise.
 */
function readCast(cast: Outline[], folder: string, assets: LibraryAssets): StoryCharacters {
  return Object.fromEntries(
    cast.map(person => {
      // The character "ann" of a book in the folder "small" has the key "small/ann". If there is
      // no such look, empty properties let the reading go on after the fault.
      const look: CharacterProperties | undefined = assets.looks[`${folder}/${person.key}`];
      if (!look) person.fault(`the cast of the avatars has no look "${folder}/${person.key}"`);
      // Only the exact value "{me}" marks the player, whose name is then a token instead of a
      // fixed text.
      const isPlayer = person.value === '{me}';
      const name = isPlayer ? '<PLAYER_NAME>' : person.value;
      const forcedProperties = readClothes(person.allow('look', 'wears'), look ?? {});
      const character = { name, isPlayer, properties: look ?? {}, forcedProperties };
      const ownLook = person.optional('look');
      if (ownLook) {
        if (!isPlayer || ownLook.value !== 'own') ownLook.fault('only "look: own" is known, for the player');
        // The avatar choice offers the author's wish to leave the look to the reader only for a "man".
        return [person.key, { ...character, type: 'man', isDefaultProps: true }] as const;
      }
      // Whatever is neither "custom" nor "male" counts as "woman", also when the look is missing.
      const type = look?.type === 'custom' ? 'custom' : look?.type === 'male' ? 'man' : 'woman';
      return [person.key, { ...character, type }] as const;
    }),
  );
}

function readClothes(person: Outline, look: CharacterProperties): CharacterProperties {
  return Object.fromEntries(
    person.list('wears').map(name => {
      // The names under "wears" are properties of the look, and their values come from there, so a
      // name that the look lacks is a fault.
      if (!look[name]) person.fault(`"${person.key}" wears no "${name}"`);
      return [name, look[name]];
    }),
  );
}

/** "ferry: marrow_ferry, fog-sea" repeats the sound; "horn: marrow_ferry, ferry-horn once" plays it once. */
function readScenes(scenes: Outline[], assets: LibraryAssets): Record<string, StoryScene> {
  return Object.fromEntries(
    scenes.map(scene => {
      // "sea, waves" gives the picture "sea" and the sound "waves"; without a second part the
      // scene gets no audio.
      const [alias = '', sound] = splitList(scene.value);
      if (!assets.backgrounds.has(alias)) scene.fault(`no picture "${alias}"`);
      if (!sound) return [scene.key, { alias }];
      const [name = '', once] = sound.split(' ');
      const file = assets.sound(name);
      if (!file) scene.fault(`no sound "${name}"`);
      // The settings are JSON text, not an object. Any word other than "once" after the sound
      // leaves the loop on.
      const settings = JSON.stringify({ loop: once !== 'once' });
      return [scene.key, { alias, audio: { url: `prod/assets/audio/custom/${file}`, settings } }];
    }),
  );
}

function readMemories(
  memories: Outline[],
  assets: LibraryAssets,
  cast: StoryCharacters,
): MemoryBankBlueprint {
  return Object.fromEntries(
    memories.map(memory => {
      memory.allow('name', 'icon', 'shows', 'change');
      const { type, defaultValue } = readDefault(memory, cast);
      const icon = memory.optional('icon')?.value;
      if (icon && !assets.icons.has(icon)) memory.fault(`no icon "${icon}"`);
      const dto: MemoryDTO = { type, defaultValue, showIn: memory.list('shows') as MemoryDisplay[] };
      // Without "shows:" the list is empty, and a memory of any kind passes.
      if (dto.showIn?.length && type !== 'number') memory.fault('only numbers can be shown');
      // An absent line gives an empty text, and the spreads below then leave the field out instead
      // of storing it empty.
      const displayName = typesetQuotes(memory.optional('name')?.value ?? '');
      const change = typesetQuotes(memory.optional('change')?.value ?? '');
      return [
        memory.key,
        {
          ...dto,
          ...(displayName && { displayName }),
          ...(icon && { icon }),
          ...(change && { defaultChangeDescription: change }),
        },
      ];
    }),
  );
}

/** The first value tells the kind: "no", "3", "character odile", or any other text. */
function readDefault(
  memory: Outline,
  cast: StoryCharacters,
): { type: MemoryKind; defaultValue: MemoryValue } {
  const text = memory.value;
  // After the fault an empty value runs through the tests below and ends as an empty string
  // memory.
  if (!text) memory.fault(`"${memory.key}" needs a first value`);
  if (text === 'yes' || text === 'no') return { type: 'boolean', defaultValue: text === 'yes' };
  // Text that only contains a number stays text: "-2.5" becomes a number, "3 days" does not.
  if (/^-?\d+(\.\d+)?$/.test(text)) return { type: 'number', defaultValue: Number(text) };
  const alias = /^character (\w+)$/.exec(text)?.[1];
  if (!alias) return { type: 'string', defaultValue: text };
  if (!cast[alias]) memory.fault(`unknown character "${alias}"`);
  return { type: 'character', defaultValue: alias };
}

/** "1: episode-1", or with an A/B test "2: episode-2" with "test:" and its "variants:" below it. */
function readEpisode(episode: Outline): EpisodeSource {
  episode.allow('id', 'number', 'released', 'test', 'variants');
  // Refuses "0" and numbers with a leading zero.
  if (!/^[1-9]\d*$/.test(episode.key)) episode.fault(`"${episode.key}" is no chapter number`);
  // The file on the line of the chapter itself is the control, with revision 1, whether or not
  // there is a test.
  const first = { cohort: 'control', file: episode.value, revision: 1, line: episode.line };
  // Revisions follow the position: the first variant gets 2, the next 3. Moving a line therefore
  // changes which revision a file has.
  const others = episode.children('variants').map(({ key, value, line }, position) => ({
    cohort: key,
    file: value,
    revision: position + 2,
    line,
  }));
  const test = episode.optional('test')?.value;
  // The negations compare presence: a test name without variants gives false and true, which
  // differ, so it is a fault. Both present or both absent passes.
  if (!test !== !others.length) episode.fault('a test needs variants, and variants need a test');
  return {
    chapter: Number(episode.key),
    id: readId(episode),
    number: episode.number('number'),
    released: readDate(episode),
    ...(test && { test }),
    variants: [first, ...others],
  };
}

/** "2026-03-14", or "3 days ago" for a book that stays new. */
function readDate(episode: Outline): string {
  const text = episode.text('released');
  const ago = /^(\d+) days? ago$/.exec(text);
  // "3 days ago" is 259,200,000 ms before the moment of loading, so that date moves on with each
  // load. A plain "2026-03-14" is read as midnight in UTC.
  const time = ago ? Date.now() - Number(ago[1]) * day : Date.parse(text);
  // Unreadable text gives NaN, on which toISOString would throw and hide the other faults.
  if (Number.isNaN(time)) {
    episode.fault(`"${text}" is no date`);
    return '';
  }
  return new Date(time).toISOString();
}
