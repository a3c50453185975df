import type { StoryAnswer, StoryStep } from '../../contracts/story-content';
import { decide, evaluate, type Memories, memoriesOf, remember } from './conditions';
import type { LibraryBook, LibraryEpisode } from './load-library';

/** What walking every path of an episode found. */
export interface Walk {
  /** Steps that a reader sees on the shortest and longest path, and on average when choosing by chance. */
  shortest: number;
  longest: number;
  typical: number;
  /** Steps that a reader can see in all branches together. */
  total: number;
  /** Distinct endings by the name of their branch. */
  endings: string[];
  /** Branches and answers that no path reaches, answers that no path withholds, and paths that don't end. */
  problems: string[];
  /** The memories with which readers leave the episode. */
  leaves: Memories[];
}

interface Length {
  shortest: number;
  longest: number;
  typical: number;
}

const mostPlaces = 400_000;
const unseen = new Set(['Check', 'Remember']);
/** The stage has room for no more. */
const mostAnswers = 3;

/** Walks a book from its first episode to its last; each starts with every outcome of the one before. */
export function walkBook(book: LibraryBook): Map<LibraryEpisode, Walk> {
  const read = memoriesRead(book);
  const start = Object.fromEntries(
    Object.entries(book.blueprint).map(([name, { defaultValue }]) => [name, defaultValue]),
  );
  const walks = new Map<LibraryEpisode, Walk>();
  let carried: Memories[] = [];
  let outcomes: Memories[] = [];
  let chapter = 1;
  for (const episode of book.episodes) {
    if (episode.entry.chapter !== chapter) {
      carried = distinct(outcomes, read);
      outcomes = [];
      chapter = episode.entry.chapter;
    }
    // A reader who skipped the episodes before starts with this episode's own values.
    const fresh = { ...start, ...episode.content.defaultVariables };
    const walk = new EpisodeWalker(episode, read).walk([fresh, ...carried]);
    outcomes.push(...walk.leaves);
    walks.set(episode, walk);
  }
  return walks;
}

/**
 * Follows every answer of every question. Two paths that stand at the same place with the same memories go on
 * alike, so each such place is walked once; only the memories that some condition reads tell places apart.
 */
class EpisodeWalker {
  private readonly lengths = new Map<string, Length | 'open'>();
  private readonly seen = new Set<string>();
  private readonly taken = new Set<StoryAnswer>();
  private readonly withheld = new Set<StoryAnswer>();
  private readonly endings = new Set<string>();
  private readonly problems = new Set<string>();
  private readonly leaves: Memories[] = [];

  constructor(
    private readonly episode: LibraryEpisode,
    private readonly read: ReadonlySet<string>,
  ) {}

  walk(starts: Memories[]): Walk {
    const { branches } = this.episode.content;
    const lengths = starts.map(start => this.from('intro', start));
    const steps = Object.values(branches).flatMap(branch => branch.steps);
    for (const name of Object.keys(branches)) {
      if (!this.seen.has(name)) this.problems.add(`no path reaches the branch "${name}"`);
    }
    for (const answer of steps.flatMap(({ answers = [] }) => answers)) {
      if (!this.taken.has(answer)) this.problems.add(`nobody can ever answer "${answer.text}"`);
      if (answer.requirement && !this.withheld.has(answer)) {
        this.problems.add(`everybody can answer "${answer.text}"; its requirement does nothing`);
      }
    }
    return {
      ...joined(lengths),
      total: steps.filter(({ type }) => !unseen.has(type)).length,
      endings: [...this.endings],
      problems: [...this.problems],
      leaves: distinct(this.leaves, this.read),
    };
  }

  private from(branch: string, memories: Memories): Length {
    const key = `${branch} ${placeOf(memories, this.read)}`;
    const known = this.lengths.get(key);
    if (known === 'open') {
      this.problems.add(`a reader can go round and round through "${branch}"`);
      return { shortest: 0, longest: 0, typical: 0 };
    }
    if (known) return known;
    if (this.lengths.size > mostPlaces) throw new Error('Too many paths: let fewer memories decide');
    this.lengths.set(key, 'open');
    this.seen.add(branch);
    const length = this.through(branch, memories);
    this.lengths.set(key, length);
    return length;
  }

  private through(branch: string, start: Memories): Length {
    const memories = { ...start };
    let steps = 0;
    for (const step of this.episode.content.branches[branch]!.steps) {
      if (!unseen.has(step.type)) steps += 1;
      if (step.type === 'Remember') remember(step, memories);
      if (step.type === 'Ending') {
        this.endings.add(branch);
        this.leaves.push(memories);
        return { shortest: steps, longest: steps, typical: steps };
      }
      const next = this.nextOf(step, memories);
      if (next.length) return longer(joined(next.map(name => this.from(name, memories))), steps);
    }
    this.problems.add(`the branch "${branch}" just stops`);
    return { shortest: steps, longest: steps, typical: steps };
  }

  private nextOf(step: StoryStep, memories: Memories): string[] {
    if (step.type === 'Check') return [decide(step, memories)?.branch ?? 'intro'];
    if (step.type !== 'Choice') return step.goto?.branch ? [step.goto.branch] : [];
    const open = step.answers!.filter(answer => {
      const isMet = !answer.requirement || Boolean(evaluate(answer.requirement.check, memories));
      (isMet ? this.taken : this.withheld).add(answer);
      return isMet;
    });
    const shown = step.answers!.filter(
      answer => open.includes(answer) || answer.requirement?.visualTreatmentIfNotMet === 'disable',
    );
    if (shown.length > mostAnswers) {
      this.problems.add(`"${step.text}" can show ${shown.length} answers, ${mostAnswers} fit`);
    }
    return open.map(({ goto = step.goto }) => goto!.branch!);
  }
}

function memoriesRead(book: LibraryBook): Set<string> {
  const steps = book.episodes.flatMap(({ content }) =>
    Object.values(content.branches).flatMap(branch => branch.steps),
  );
  const checks = steps.flatMap(({ check, answers = [] }) => [
    check,
    ...answers.map(({ requirement }) => requirement?.check),
  ]);
  return new Set(checks.flatMap(check => (check ? memoriesOf(check) : [])));
}

function joined(lengths: Length[]): Length {
  return {
    shortest: Math.min(...lengths.map(({ shortest }) => shortest)),
    longest: Math.max(...lengths.map(({ longest }) => longest)),
    typical: lengths.reduce((sum, { typical }) => sum + typical, 0) / lengths.length,
  };
}

function longer({ shortest, longest, typical }: Length, steps: number): Length {
  return { shortest: shortest + steps, longest: longest + steps, typical: typical + steps };
}

/** One of each kind, as far as conditions can tell them apart. */
function distinct(all: Memories[], read: ReadonlySet<string>): Memories[] {
  return [...new Map(all.map(memories => [placeOf(memories, read), memories])).values()];
}

function placeOf(memories: Memories, read: ReadonlySet<string>): string {
  return JSON.stringify([...read].map(name => memories[name]));
}
