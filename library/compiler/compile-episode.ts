/*
 * Turns the text of one episode into the content that the engine plays, together with its title,
 * picture and star ranks. The text is cut at the first "==" line: the part above is read as an
 * outline, the part below goes through parseScript and ScriptCompiler, and checkGraph then
 * completes the branches. The book supplies the characters, scenes and memories that both parts
 * may name. Mistakes are noted in one shared fault list while compiling goes on, so a returned
 * episode is usable only if that list has stayed empty.
 */
import type {
  EpisodeContent,
  IPerformanceRankDTO,
  MemoryValue,
  StoryCharacters,
} from '../../contracts/story-content';
import type { LibraryAssets } from './assets';
import { checkGraph } from './check-graph';
import { ScriptCompiler } from './compile-script';
import { expressions } from './expressions';
import type { FaultList } from './faults';
import { type Outline, parseOutline, splitList } from './outline';
import { parseScript } from './parse-script';
import type { BookSource } from './read-book';
import { typesetQuotes } from './typeset';

export interface CompiledEpisode {
  title: string;
  about: string;
  /** Background alias. */
  picture: string;
  featured: { alias: string; expression: string };
  content: EpisodeContent;
  /**
   * By memory, in the order in which the points are written, with starMax last.
   */
  ranks: IPerformanceRankDTO;
}

/** Compiles one episode file: a head of "name: value" lines, then the script. */
export function compileEpisode(
  text: string,
  book: BookSource,
  setting: { uuid: string; revision: number },
  assets: LibraryAssets,
  faults: FaultList,
): CompiledEpisode {
  const lines = text.split('\n');
  // Without a "==" line findIndex gives -1, which becomes 0: the head is then empty and the whole
  // text is read as script.
  const start = Math.max(
    0,
    lines.findIndex(line => line.startsWith('==')),
  );
  const head = parseOutline(lines.slice(0, start), faults).allow(
    ...['title', 'about', 'picture', 'with', 'starts', 'stars'],
  );
  // The script starts at index `start`, and writers count lines from 1, so `start + 1` makes
  // faults point at lines of the whole file and not of the script alone.
  const script = new ScriptCompiler(
    {
      characters: new Set(Object.keys(book.characters)),
      expressions: new Set(expressions),
      scenes: new Set(Object.keys(book.scenes)),
      memories: book.memories,
    },
    faults,
  ).compile(parseScript(lines.slice(start), faults, start + 1));
  // Writes inherited scenes into script.branches itself, so the branches in the content below
  // carry them.
  checkGraph(script, faults);
  const { tournament } = book;
  // ScriptCompiler sets this mode on a branch whose question is an elimination round. The first
  // such branch is enough for the fault below.
  const round = Object.keys(script.branches).find(
    name => script.branches[name]!.stepTypeMode === 'elimination',
  );
  if (round && !tournament.isTournament)
    faults.add(script.lines.get(round)!, 'an elimination round needs a book with "tournament:"');

  const picture = head.text('picture');
  if (!assets.backgrounds.has(picture)) head.optional('picture')?.fault(`no picture "${picture}"`);
  const author = { id: book.author.id, name: book.author.name };
  // If no start values are given, the content leaves out defaultVariables altogether.
  const defaults = readStartValues(head.children('starts'), book);
  return {
    title: typesetQuotes(head.text('title')),
    about: typesetQuotes(head.text('about')),
    picture,
    featured: readFeatured(head, book),
    content: {
      setting: {
        ...setting,
        scene: script.branches.intro?.scene ?? '',
        author,
        coAuthors: [],
        ...(tournament.isTournament && { tournament }),
      },
      scenes: usedScenes(script.branches, book),
      branches: script.branches,
      characters: usedCharacters(script.branches, book),
      choice_indices: script.choiceBranches,
      templateId: book.isTemplate ? book.id : null,
      disabledPrompt: false,
      author,
      ...(Object.keys(defaults).length && { defaultVariables: defaults }),
    },
    ranks: readRanks(head.children('stars'), book),
  };
}

/** "with: odile, worried" */
function readFeatured(head: Outline, book: BookSource): CompiledEpisode['featured'] {
  // The expression may be left out: "odile" alone is shown as neutral.
  const [alias = '', expression = 'neutral'] = splitList(head.text('with'));
  if (!book.characters[alias]) head.optional('with')?.fault(`unknown character "${alias}"`);
  if (!expressions.includes(expression)) head.optional('with')?.fault(`unknown expression "${expression}"`);
  return { alias, expression };
}

function readStartValues(starts: Outline[], { memories }: BookSource): Record<string, MemoryValue> {
  return Object.fromEntries(
    starts.map(start => {
      const type = memories[start.key]?.type;
      if (!type) start.fault(`unknown memory "${start.key}"`);
      // The text takes on the type of its memory, so "3" becomes 3 and "yes" becomes true.
      // Conditions compare with ===, and a number left as text would never equal one.
      const value =
        type === 'number' ? Number(start.value) : type === 'boolean' ? start.value === 'yes' : start.value;
      return [start.key, value];
    }),
  );
}

/** "trust: 1, 3, 5 of 6": the points of each star and the most that the episode gives. */
function readRanks(stars: Outline[], { memories }: BookSource): IPerformanceRankDTO {
  return Object.fromEntries(
    stars.map(entry => {
      // "1, 3, 5 of 6" splits into "1, 3, 5" and "6", which gives the points 1, 3, 5 and 6.
      const [steps = '', most = ''] = entry.value.split(' of ');
      const points = [...splitList(steps), most].map(Number);
      // A missing "of" leaves `most` empty, and Number('') is 0 and not NaN, so it needs a test of
      // its own.
      if (!most || points.some(Number.isNaN)) entry.fault('stars are written "1, 3, 5 of 6"');
      if (!memories[entry.key]?.showIn?.includes('summary')) {
        entry.fault(`the memory "${entry.key}" doesn't show in the summary`);
      }
      // For the points 1, 3, 5 and 6 the ranks are star1, star2, star3 and starMax, with sortOrder
      // 1 to 4.
      const ranks = points.map((minRequirement, position) => ({
        rank: position === points.length - 1 ? 'starMax' : `star${position + 1}`,
        minRequirement,
        sortOrder: position + 1,
      }));
      return [entry.key, { ranks }];
    }),
  );
}

/**
 * Collects scenes from two places: the one a branch plays in, and the backgrounds that single
 * steps switch to. Branches and steps without one add undefined, which matches no name.
 */
function usedScenes(branches: EpisodeContent['branches'], book: BookSource): EpisodeContent['scenes'] {
  const names = new Set(
    Object.values(branches).flatMap(({ scene, steps }) => [
      scene,
      ...steps.map(({ data }) => data?.background),
    ]),
  );
  return Object.fromEntries(Object.entries(book.scenes).filter(([name]) => names.has(name)));
}

/**
 * Keeps the characters that appear in a step, and the player's even if no step shows them.
 */
function usedCharacters(branches: EpisodeContent['branches'], book: BookSource): StoryCharacters {
  const steps = Object.values(branches).flatMap(branch => branch.steps);
  const names = new Set(steps.map(({ character }) => character?.alias));
  return Object.fromEntries(
    Object.entries(book.characters).filter(([alias, { isPlayer }]) => isPlayer || names.has(alias)),
  );
}
