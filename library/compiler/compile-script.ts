/*
 * Compiles parsed script sections into the branches and steps of the engine. Each section opens a
 * branch, and its items are added as steps to whichever branch is current; where the engine needs
 * a new one, the compiler links the last step to a numbered continuation and goes on there. Two
 * pieces of state steer this: whether the branch has been closed, and whether an "if" still waits
 * for its other way out. Names, values and lengths are checked along the way, and a fault is noted
 * without stopping, so that one run reports as many as it can. Scenes that a writer left out stay
 * empty here and are filled in by checkGraph.
 */
import type {
  CheckCondition,
  MemoryBankBlueprint,
  MemoryDisplay,
  MemoryValue,
  StoryAnswer,
  StoryBranch,
  StoryStep,
  SwitchCase,
} from '../../contracts/story-content';
import type { FaultList } from './faults';
import type {
  Aside,
  ScriptAnswer,
  ScriptBranch,
  ScriptCondition,
  ScriptItem,
  Speech,
  WhenSubject,
} from './script';
import { typeset } from './typeset';

/** What a script may name. */
export interface ScriptNames {
  characters: ReadonlySet<string>;
  expressions: ReadonlySet<string>;
  scenes: ReadonlySet<string>;
  memories: MemoryBankBlueprint;
}

export interface CompiledScript {
  branches: Record<string, StoryBranch>;
  /**
   * Names of the branches that hold a question, in the order compiled. A name may be that of a
   * continuation, such as "intro-2".
   */
  choiceBranches: string[];
  /** Where each branch stands in the source, for messages about the graph. */
  lines: Map<string, number>;
}

/** A bubble on a phone holds no more. */
const longestText = 220;
const longestAnswer = 80;
const displays: MemoryDisplay[] = ['alert', 'panel', 'hud', 'hide', 'summary'];

/**
 * Turns script branches into the engine's branches. A writer goes on writing after a question or a change of
 * scene; the engine wants a question at the start of its branch and one scene a branch, so such places
 * continue in a branch of their own, named after the writer's branch with a number.
 */
export class ScriptCompiler {
  /**
   * The three collections are filled over the whole script and never emptied, so a compiler serves
   * for one script only.
   */
  private readonly branches: Record<string, StoryBranch> = {};
  private readonly lines = new Map<string, number>();
  private readonly choices: string[] = [];
  /**
   * The writer's branch being compiled. Set by compileSection before anything reads it.
   */
  private section!: ScriptBranch;
  /**
   * The engine's branch that steps now go to: the section's own name at first, then that of its
   * latest continuation.
   */
  private name = '';
  /**
   * Counts the section itself as the first piece, so its first continuation ends in "-2".
   */
  private pieces = 0;
  /** The last step decides by itself where play goes on. */
  private closed = false;
  /** An "if" that still waits for its "else" or for the text that follows it. */
  private openCases: SwitchCase[] | undefined;

  constructor(
    private readonly names: ScriptNames,
    private readonly faults: FaultList,
  ) {}

  compile(script: ScriptBranch[]): CompiledScript {
    const known = new Set(script.map(({ name }) => name));
    if (!known.has('intro')) this.faults.add(1, 'the branch "intro", where play starts, is missing');
    for (const section of script) {
      // A repeated name is reported and then replaces the earlier branch. The map also holds
      // continuations, so a writer's own "intro-2" is caught if "intro" has already been split.
      if (this.lines.has(section.name)) this.faults.add(section.line, `a second branch "${section.name}"`);
      this.compileSection(section);
    }
    return { branches: this.branches, choiceBranches: this.choices, lines: this.lines };
  }

  private compileSection(section: ScriptBranch): void {
    this.section = section;
    this.pieces = 1;
    this.openBranch(section.name, section.line, section.scene && this.scene(section.scene, section.line));
    for (const item of section.items) this.compileItem(item);
    // An open "if" is reported instead of a missing ending, so that one mistake doesn't give two
    // faults.
    if (this.openCases) this.faults.add(section.line, `"${section.name}" ends in an "if" without an "else"`);
    else if (!this.closed) {
      this.faults.add(
        section.line,
        `"${section.name}" has no ending; close it with "-> branch" or "THE END:"`,
      );
    }
    // Otherwise the first item of the next section would be tied to this section's "if".
    this.openCases = undefined;
  }

  /**
   * The order of the tests matters: dead lines are dropped first, then an "else" may complete an
   * open "if", and any other item after an "if" gets a continuation before it is compiled.
   */
  private compileItem(item: ScriptItem): void {
    if (this.closed) {
      this.faults.add(item.line, 'nothing leads to this line: the branch has ended above it');
      // Dropping this line and opening the branch again gives one fault for a run of dead lines,
      // and the rest are still checked.
      this.closed = false;
      return;
    }
    if (this.openCases && item.kind === 'else') {
      // A case without a value is the one taken when no other matches. The array is the one
      // already held by the Check step, so pushing here completes that step.
      this.openCases.push({ goto: { branch: item.target } });
      this.openCases = undefined;
      this.closed = true;
      return;
    }
    // The new branch is empty, so a scene or a question that comes right after an "if" finds no
    // steps and isn't split off a second time.
    if (this.openCases) this.continueIn(item.line);
    switch (item.kind) {
      case 'scene': {
        const scene = this.scene(item.scene, item.line);
        // A branch has one scene. Before its first step the scene can still be set; after that,
        // the change needs a new branch.
        if (this.steps.length) this.continueIn(item.line, scene);
        else this.branches[this.name]!.scene = scene;
        break;
      }
      case 'choice':
        if (this.steps.length) this.continueIn(item.line);
        this.compileChoice(item);
        break;
      case 'goto':
        // The step before carries the way on, so there must be one. A bare "-> branch" right after
        // an "if" fails here as well, since its continuation is still empty; "else" is the form
        // for that.
        if (this.steps.length) this.steps.at(-1)!.goto = { branch: item.target };
        else this.faults.add(item.line, 'an empty branch; lead straight to the next one instead');
        this.closed = true;
        break;
      case 'else':
        this.faults.add(item.line, 'an "else" without an "if" above it');
        break;
      case 'if': {
        const check = this.condition(item.condition, item.line);
        // A comparison evaluates to true or false. True finds this case, and false falls through
        // to the one without a value that is added later.
        this.openCases = [{ value: true, goto: { branch: item.target } }];
        this.steps.push({ type: 'Check', check, switch: this.openCases });
        break;
      }
      case 'when':
        this.compileWhen(item.subject, item.cases, item.line);
        break;
      case 'remember': {
        const value = this.value(item.memory, item.value, item.line);
        if (item.change !== 'set' && typeof value !== 'number') {
          this.faults.add(item.line, `only a number can go up or down, and "${item.memory}" is none`);
        }
        this.steps.push({
          type: 'Remember',
          action: { type: item.change, variable: item.memory, value },
        });
        break;
      }
      case 'show':
        this.compileShow(item.memory, item.places, item.line);
        break;
      case 'step':
        // `speech` and `aside` give empty objects when there is nothing to say, so the step has no
        // undefined fields.
        this.steps.push({
          type: item.type,
          text: this.text(item.text, item.line, longestText),
          ...this.speech(item.speech, item.line),
          ...this.aside(item.aside, item.line),
        });
        // Other steps leave the branch open, and it then needs a "->", a question or an ending
        // further down.
        this.closed = item.type === 'Ending';
    }
  }

  private compileChoice(item: Extract<ScriptItem, { kind: 'choice' }>): void {
    if (item.answers.length < 2) this.faults.add(item.line, 'a question needs two answers or more');
    // Counts answers that are free or passive and have no requirement. Without one, a reader could
    // be stuck at the question.
    const free = item.answers.filter(({ type, requirement }) => isFree(type) && !requirement);
    if (!free.length) this.faults.add(item.line, 'a question needs an answer that everybody can give');
    const { elimination } = item;
    if (elimination) {
      // compileEpisode looks for this mode to make sure that the book has a tournament.
      this.branches[this.name]!.stepTypeMode = 'elimination';
      if (!free.some(({ isCorrect }) => isCorrect))
        this.faults.add(item.line, 'an elimination round needs a correct answer that everybody can give');
    }
    this.choices.push(this.name);
    this.steps.push({
      type: 'Choice',
      text: this.text(item.text, item.line, longestText),
      ...this.speech(item.speech, item.line),
      answers: item.answers.map(answer => ({
        ...this.answer(answer),
        ...(elimination && { tournamentElimination: this.verdict(answer) }),
      })),
      ...(elimination && { goto: { branch: elimination.target } }),
    });
    // Play goes on through the answers or the elimination's target, so later items of the section
    // are dead lines.
    this.closed = true;
  }

  /**
   * Optional parts are left out and not set to undefined. The level is compared with undefined, so
   * that a level of 0 is kept.
   */
  private answer({ line, text, target, type, level, bonus, traits, requirement }: ScriptAnswer): StoryAnswer {
    return {
      text: this.text(text, line, longestAnswer),
      type,
      traits: traits.map(id => ({ id })),
      modifiers: bonus ? [{ id: 'bonus_content' }] : [],
      tags: [],
      ...(level !== undefined && { data: { level } }),
      ...(target !== undefined && { goto: { branch: target } }),
      ...(requirement && {
        requirement: {
          check: this.condition(requirement.condition, line),
          visualTreatmentIfNotMet: requirement.otherwise,
        },
      }),
    };
  }

  private verdict({ line, isCorrect, lastWords }: ScriptAnswer): StoryAnswer['tournamentElimination'] {
    if (isCorrect) return { type: 'correct' };
    if (!lastWords) this.faults.add(line, 'a wrong answer needs its last words: "- Answer | last words"');
    // Missing last words become an empty text after the fault, so the verdict keeps its shape.
    return { type: 'incorrect', text: this.text(lastWords ?? '', line, longestText) };
  }

  /**
   * Handles two kinds of "when". With one memory, the cases are values to compare it with. With
   * several, the check finds the lowest or highest, and the cases are names of memories: if trust
   * is 4 and fear is 2, "max" gives 4 and the case "trust" is taken.
   */
  private compileWhen(
    subject: WhenSubject,
    cases: Extract<ScriptItem, { kind: 'when' }>['cases'],
    line: number,
  ): void {
    const isSingle = 'memory' in subject;
    // The single form has no value to compare with, so evaluating it returns the memory itself,
    // which is then matched against the cases.
    const check: CheckCondition = isSingle
      ? { operator: 'equal', variable: this.memory(subject.memory, line) }
      : {
          operator: subject.extreme,
          value: { type: 'variable[]', variable: subject.memories.map(name => this.memory(name, line)) },
        };
    // If no case fitted and there was no "else", the step would lead nowhere.
    if (!cases.some(({ value }) => value === undefined)) {
      this.faults.add(line, 'a "when" needs a case "| else -> branch"');
    }
    this.steps.push({
      type: 'Check',
      check,
      switch: cases.map(({ value, target, line: at }) => ({
        ...(value !== undefined && {
          value: isSingle ? this.value(subject.memory, value, at) : this.memory(value, at),
        }),
        goto: { branch: target },
      })),
    });
    this.closed = true;
  }

  private compileShow(memory: string, places: string[], line: number): void {
    // Only the first unknown place is named in the fault.
    const unknown = places.find(place => !displays.includes(place as MemoryDisplay));
    if (unknown) this.faults.add(line, `memories show in ${displays.join(', ')}, not in "${unknown}"`);
    const value = places as MemoryDisplay[];
    this.steps.push({
      type: 'Remember',
      action: { type: 'view', variable: this.memory(memory, line), value },
    });
  }

  /**
   * Looked up by the current name on every use, so after continueIn the same expression means the
   * new, empty list.
   */
  private get steps(): StoryStep[] {
    return this.branches[this.name]!.steps;
  }

  /**
   * The line is stored before the id is taken from the map's size, so the first branch gets 1. A
   * branch without a scene has no `scene` key at all, which checkGraph relies on to fill it.
   */
  private openBranch(name: string, line: number, scene?: string): void {
    this.name = name;
    this.lines.set(name, line);
    this.branches[name] = {
      id: this.lines.size,
      ...(scene && { scene }),
      steps: [],
      stepTypeMode: 'regular',
    };
    this.closed = false;
  }

  /** Goes on in a branch of its own, to which the last step leads. */
  private continueIn(line: number, scene?: string): void {
    this.pieces += 1;
    const next = `${this.section.name}-${this.pieces}`;
    // An open "if" leads on through its last case, any other step through its own goto. The latter
    // needs a step to exist, so callers check the steps first. The link must be made before
    // openBranch, which changes what `steps` refers to.
    if (this.openCases) this.openCases.push({ goto: { branch: next } });
    else this.steps.at(-1)!.goto = { branch: next };
    this.openCases = undefined;
    this.openBranch(next, line, scene);
  }

  /**
   * Returns the name even if it is unknown, as `memory` does, so that callers can go on building
   * the step.
   */
  private scene(name: string, line: number): string {
    if (!this.names.scenes.has(name)) this.faults.add(line, `unknown scene "${name}"`);
    return name;
  }

  private memory(name: string, line: number): string {
    if (!this.names.memories[name]) this.faults.add(line, `unknown memory "${name}"`);
    return name;
  }

  private speech(speech: Speech | undefined, line: number): Pick<StoryStep, 'character'> {
    if (!speech) return {};
    const { alias, expression = 'neutral', side } = speech;
    if (!this.names.characters.has(alias)) this.faults.add(line, `unknown character "${alias}"`);
    if (!this.names.expressions.has(expression)) this.faults.add(line, `unknown expression "${expression}"`);
    return { character: { alias, expression, ...(side && { characterPlacementSide: side }) } };
  }

  private aside({ scene, find }: Aside = {}, line: number): Pick<StoryStep, 'data'> {
    // A scene takes precedence: if an aside has both, `find` is left out.
    if (scene) return { data: { background: this.scene(scene, line) } };
    return find ? { data: { contest_trigger: find } } : {};
  }

  private condition({ memory, operator, value }: ScriptCondition, line: number): CheckCondition {
    this.memory(memory, line);
    // A value that names a memory is read as that memory before it is taken literally, so "trust"
    // compared with "fear" compares the two numbers.
    if (this.names.memories[value]) {
      return { operator, variable: memory, value: { type: 'variable', variable: value } };
    }
    return { operator, variable: memory, value: this.value(memory, value, line) };
  }

  /**
   * Turns a writer's word into the memory's type. For an unknown memory there is no type, and the
   * text is returned as it stands.
   */
  private value(memory: string, text: string, line: number): MemoryValue {
    const { type } = this.names.memories[this.memory(memory, line)] ?? {};
    if (type === 'boolean') {
      if (text !== 'yes' && text !== 'no') this.faults.add(line, `"${memory}" is yes or no, not "${text}"`);
      return text === 'yes';
    }
    if (type === 'number') {
      // Accepts forms such as 3, -2 and 0.5, but not ".5", "+1" or "1e3", which Number alone would
      // let through.
      if (!/^-?\d+(\.\d+)?$/.test(text)) this.faults.add(line, `"${memory}" is a number, not "${text}"`);
      return Number(text);
    }
    if (type === 'character' && !this.names.characters.has(text)) {
      this.faults.add(line, `"${memory}" holds a character, and "${text}" is none`);
    }
    return text;
  }

  private text(text: string, line: number, longest: number): string {
    // Measured as written, so braces and other marks count towards the limit.
    if (text.length > longest) this.faults.add(line, `${text.length} characters, ${longest} fit`);
    // Finds names in braces. Braces with a "|" inside don't match and are not checked here.
    for (const [, name] of text.matchAll(/\{([^}|]+)\}/g)) {
      // Only the part before the first dot has to be a memory: "{odile.name}" asks for "odile".
      // "me" and whatever starts with "player." are exempt.
      const base = name!.split('.')[0]!;
      if (name !== 'me' && base !== 'player' && !this.names.memories[base]) {
        this.faults.add(line, `unknown memory "${name}" in the text`);
      }
    }
    return typeset(text, colour => this.faults.add(line, `unknown colour "${colour}"`));
  }
}

function isFree(type: StoryAnswer['type']): boolean {
  return type === 'free' || type === 'passive';
}
