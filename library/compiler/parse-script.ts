/*
 * Turns the script of an episode into branches, each with a flat list of items, and tells the kind
 * of a line by how it begins. At a heading parseScript opens a branch; other lines go to
 * parseLine, which adds to the latest branch. Answers and cases attach to the item just before
 * them, so the order of lines matters. Mistakes go to the FaultList and parsing goes on. Whether a
 * named scene, memory, character or branch exists isn't checked here.
 */
import type { CheckOperator, FileAnswerType } from '../../contracts/story-content';
import type { FaultList } from './faults';
import { splitList } from './outline';
import type {
  Aside,
  ScriptAnswer,
  ScriptBranch,
  ScriptCondition,
  ScriptItem,
  Speech,
  WhenSubject,
} from './script';

type ScriptStep = Extract<ScriptItem, { kind: 'step' }>;

/**
 * The words that can stand as a setting of an answer to give its type; without one, parseAnswer
 * leaves it at "free".
 */
const answerTypes: FileAnswerType[] = ['free', 'passive', 'active', 'paid', 'romantic', 'erotic'];

/** The longest wording first, so that "is not" isn't read as "is". */
const comparisons: [string, CheckOperator][] = [
  ['is not', 'notEqual'],
  ['at least', 'atLeast'],
  ['at most', 'atMost'],
  ['above', 'greater'],
  ['below', 'less'],
  ['is', 'equal'],
];

/**
 * The groups are name, words in brackets, verb and text: "ANN (smile, right): Come in." gives
 * "ANN", "smile, right", nothing and "Come in.". The last group is undefined without a colon but
 * empty after a bare "ANN:", and parseSpoken relies on that difference.
 */
const speechLine = /^([A-Z][A-Z0-9_]*)(?:\s+\(([^)]*)\))?(?:\s+(thinks|texts))?(?::\s*(.*))?$/;

/** Reads the script of an episode: everything from its first "== branch" line on. */
export function parseScript(lines: string[], faults: FaultList, firstLine: number): ScriptBranch[] {
  const branches: ScriptBranch[] = [];
  lines.forEach((text, position) => {
    const content = text.trim();
    // Blank lines and notes are skipped but still counted, so the numbers in faults stay those of
    // the file.
    const line = firstLine + position;
    if (!content || content.startsWith('//')) return;
    // "== intro @ sea" gives the name "intro" and the scene "sea"; without "@" the scene stays
    // undefined.
    const heading = /^==\s*([\w-]+)(?:\s+@\s*([\w-]+))?$/.exec(content);
    if (heading) {
      branches.push({ line, name: heading[1]!, scene: heading[2], items: [] });
      return;
    }
    const branch = branches.at(-1);
    // Catches text above the first heading as well as a malformed heading. The latter opens no
    // branch, so the lines below it join the branch above, if there is one.
    if (!branch || content.startsWith('==')) {
      faults.add(line, `"${content}" is no branch heading; write "== name" or "== name @ scene"`);
      return;
    }
    parseLine(content, line, branch.items, faults);
  });
  return branches;
}

function parseLine(content: string, line: number, items: ScriptItem[], faults: FaultList): void {
  // The order of the tests counts: prose comes last, as whatever no mark claims. Case counts too,
  // so "if " starts a condition and "If " a sentence.
  const mark = content[0];
  const previous = items.at(-1);
  // The space tells an answer from "->", which starts with the same character.
  if (mark === '-' && content[1] === ' ') {
    if (previous?.kind === 'choice')
      previous.answers.push(parseAnswer(content.slice(2), line, faults, Boolean(previous.elimination)));
    else faults.add(line, 'an answer without a question; write "? NAME: question" above the answers');
  } else if (mark === '|') {
    // "| else -> end" becomes a case with an undefined value, which stands for whatever the other
    // cases leave.
    const [value, target] = splitTarget(content.slice(1), line, faults);
    if (previous?.kind !== 'when') faults.add(line, 'a case without "when memory" above it');
    else previous.cases.push({ line, value: value === 'else' ? undefined : value, target });
  } else if (content.startsWith('->')) {
    items.push({ kind: 'goto', line, target: content.slice(2).trim() });
  } else if (mark === '@') {
    items.push({ kind: 'scene', line, scene: content.slice(1).trim() });
  } else if (mark === '~') {
    items.push(...parseRemember(content.slice(1).trim(), line, faults));
  } else if (content.startsWith('if ')) {
    const [condition, target] = splitTarget(content.slice(3), line, faults);
    items.push({ kind: 'if', line, target, condition: parseCondition(condition, line, faults) });
  } else if (content.startsWith('else ')) {
    items.push({ kind: 'else', line, target: splitTarget(content, line, faults)[1] });
  } else if (content.startsWith('when ')) {
    // The cases are empty at first; the "|" lines directly below fill them.
    items.push({ kind: 'when', line, subject: parseSubject(content.slice(5)), cases: [] });
  } else if (mark === '?') {
    const isElimination = content[1] === '!';
    // With "?!" the question carries the target and its answers have none; with a plain "?" it is
    // the other way round.
    const [question, target = ''] = isElimination
      ? splitTarget(content.slice(2), line, faults)
      : [content.slice(1)];
    const speech = speechLine.exec(question.trim());
    // Group 4 must hold some text, so a question without a name, or with nothing after the colon,
    // is refused.
    if (speech?.[4]) {
      items.push({
        kind: 'choice',
        line,
        speech: parseSpeech(speech, line, faults),
        text: speech[4],
        answers: [],
        ...(isElimination && { elimination: { target } }),
      });
    } else faults.add(line, 'a question needs somebody who asks it: "? NAME (expression): question"');
  } else {
    // Without an aside the match fails, and spoken falls back to the whole line. Something must
    // follow the bracket, so "[sea]" alone is read as narration.
    const [, aside, spoken = content] = /^\[([^\]]+)\]\s+(.+)$/.exec(content) ?? [];
    const step = parseSpoken(spoken, line, faults);
    items.push(aside ? { ...step, aside: parseAside(aside) } : step);
  }
}

/** "[harbour]" or "[find green-brush]" in front of a line. */
function parseAside(text: string): Aside {
  const find = /^find (.+)$/.exec(text.trim())?.[1];
  return find ? { find } : { scene: text.trim() };
}

function parseSpoken(content: string, line: number, faults: FaultList): ScriptStep {
  const ending = /^THE END:\s*(.+)$/.exec(content);
  if (ending) return { kind: 'step', line, type: 'Ending', text: ending[1]! };
  // "> " marks what is written or heard in the story: a letter, a sign in capitals, a voice without a face.
  if (content.startsWith('> ')) return { kind: 'step', line, type: 'Text', text: content.slice(2).trim() };
  const match = speechLine.exec(content);
  // "ANN (sad)" has brackets but no colon: a new face without words. A lone "HELP" has neither and
  // stays narration, although it matches as a name.
  const isReaction = match?.[4] === undefined && match?.[2] !== undefined;
  if (!match || (match[4] === undefined && !isReaction))
    return { kind: 'step', line, type: 'Narrator', text: content };
  const speech = parseSpeech(match, line, faults);
  if (isReaction) return { kind: 'step', line, type: 'Reaction', speech, text: '' };
  if (!match[4]) faults.add(line, `${match[1]} says nothing`);
  const type = match[3] === 'thinks' ? 'Thinking' : match[3] === 'texts' ? 'Texting' : 'Dialogue';
  // Only a default: an expression given in the brackets stays.
  if (type === 'Thinking') speech.expression ??= 'thinking';
  return { kind: 'step', line, type, speech, text: match[4] ?? '' };
}

function parseSpeech(match: RegExpExecArray, line: number, faults: FaultList): Speech {
  // "ANN" becomes the alias "ann", so a character needs a key in lower case to be found in the
  // cast.
  const speech: Speech = { alias: match[1]!.toLowerCase() };
  for (const word of splitList(match[2] ?? '')) {
    // Side and expression may come in either order. A second side replaces the first, while a
    // second expression is a fault and the first one stays.
    if (word === 'left' || word === 'right') speech.side = word;
    else if (speech.expression) faults.add(line, `two expressions: "${speech.expression}" and "${word}"`);
    else speech.expression = word;
  }
  return speech;
}

/** "~ trust + 1", "~ key = yes", "~ show trust in hud, panel"; several changes are parted by ";". */
function parseRemember(content: string, line: number, faults: FaultList): ScriptItem[] {
  return content.split(';').flatMap((part): ScriptItem[] => {
    const show = /^show ([\w-]+) in (.+)$/.exec(part.trim());
    if (show) return [{ kind: 'show', line, memory: show[1]!, places: splitList(show[2]!) }];
    // The spaces around the sign are required because a name may contain a hyphen: "brush-2 - 1"
    // lowers "brush-2" by 1.
    const change = /^([\w-]+)\s+([=+-])\s+(.+)$/.exec(part.trim());
    if (!change) {
      faults.add(line, `"${part.trim()}" changes no memory; write "~ memory = value" or "~ memory + 1"`);
      return [];
    }
    const kinds = { '=': 'set', '+': 'increase', '-': 'decrease' } as const;
    const kind = kinds[change[2] as keyof typeof kinds];
    // The value stays text, because the parser doesn't know the kind of the memory.
    return [{ kind: 'remember', line, change: kind, memory: change[1]!, value: change[3]!.trim() }];
  });
}

/** "- (paid 2, bonus, needs trust at least 3 or hide) Text of the answer. -> branch" */
function parseAnswer(content: string, line: number, faults: FaultList, isElimination: boolean): ScriptAnswer {
  // "(paid 2, bonus) Yes. -> end" gives the settings "paid 2, bonus" and the rest "Yes. -> end".
  const settings = /^\(([^)]*)\)\s*(.*)$/.exec(content);
  const said = settings ? settings[2]! : content;
  // In an elimination the part after " | " holds the last words instead of a target, and it may be
  // absent.
  const [text = '', rest] = isElimination ? said.split(' | ') : splitTarget(said, line, faults);
  const after = isElimination ? { lastWords: rest } : { target: rest };
  const answer: ScriptAnswer = { line, text, ...after, type: 'free', bonus: false, traits: [] };
  for (const setting of splitList(settings?.[1] ?? '')) {
    // The closing "or hide" or "or disable" is required; without it the setting ends as an unknown
    // one below.
    const needs = /^needs (.+) or (hide|disable)$/.exec(setting);
    const type = /^(\w+)(?: (\d+))?$/.exec(setting);
    if (needs) {
      const otherwise = needs[2] as 'hide' | 'disable';
      answer.requirement = { condition: parseCondition(needs[1]!, line, faults), otherwise };
    } else if (setting === 'bonus') answer.bonus = true;
    else if (setting === 'correct' && isElimination) answer.isCorrect = true;
    else if (setting.startsWith('trait ')) answer.traits.push(setting.slice(6));
    else if (type && answerTypes.includes(type[1] as FileAnswerType)) {
      // "paid 2" sets type and level, "paid" the type alone. If two types are given, the later one
      // wins.
      answer.type = type[1] as FileAnswerType;
      if (type[2]) answer.level = Number(type[2]);
    } else faults.add(line, `"${setting}" is no setting of an answer`);
  }
  return answer;
}

/** "trust at least 3", "key is yes", and for short "key" and "not key". */
function parseCondition(text: string, line: number, faults: FaultList): ScriptCondition {
  const content = text.trim();
  const short = /^(not )?([\w.-]+)$/.exec(content);
  // "not key" becomes "key" equal to "no", and "key" alone equal to "yes", so the short form suits
  // memories of yes and no.
  if (short) return { memory: short[2]!, operator: 'equal', value: short[1] ? 'no' : 'yes' };
  for (const [words, operator] of comparisons) {
    // "trust at least 3" splits into "trust" and "3". A wording that occurs twice leaves a further
    // part, and the match is refused.
    const [memory, value, ...more] = content.split(` ${words} `);
    if (memory && value && !more.length) return { memory: memory.trim(), operator, value: value.trim() };
  }
  faults.add(line, `"${content}" is no condition; write for instance "trust at least 3"`);
  // Lets parsing go on with a condition of the right shape; the fault noted above already keeps
  // the library from loading.
  return { memory: content, operator: 'equal', value: 'yes' };
}

function parseSubject(text: string): WhenSubject {
  // "highest of trust, key" gives "max" with both names; other text is taken as the name of one
  // memory.
  const extreme = /^(highest|lowest) of (.+)$/.exec(text.trim());
  if (!extreme) return { memory: text.trim() };
  return { extreme: extreme[1] === 'highest' ? 'max' : 'min', memories: splitList(extreme[2]!) };
}

function splitTarget(content: string, line: number, faults: FaultList): [text: string, target: string] {
  // The last arrow counts, so the text may hold one itself: "Left -> right -> end" has the text
  // "Left -> right" and the target "end".
  const at = content.lastIndexOf('->');
  if (at < 0) {
    faults.add(line, `"${content.trim()}" leads nowhere; end it with "-> branch"`);
    return [content.trim(), ''];
  }
  return [content.slice(0, at).trim(), content.slice(at + 2).trim()];
}
