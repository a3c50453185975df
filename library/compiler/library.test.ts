/*
 * Checks the compiler with small books written to temporary folders, and then with the sample
 * library in the folder above. The helper bookWith puts a script into a fixed book and branchesOf
 * compiles it, so a test reads as script in, branches out. Tests of mistakes compare the text of
 * the thrown error, line numbers included, so the line count of the fixed files is part of what
 * they expect. The walk is tried on a script with known dead ends and on the sample books.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterEach, describe, expect, it } from 'vitest';
import type { StoryStep } from '../../contracts/story-content';
import { HAIR_COLOURS, HAIRSTYLES } from '../avatars/draw/hair';
import { type LibraryBook, loadLibrary } from './load-library';
import { walkBook } from './walk';

/**
 * Two folders up from this file, which is where the books folder lies.
 */
const library = dirname(dirname(fileURLToPath(import.meta.url)));
/**
 * Shared by the tests: bookWith adds a folder, and the hook after a test removes it.
 */
const folders: string[] = [];

/** A library of one small book with the given episode. */
function bookWith(script: string, book: (text: string) => string = text => text): string {
  // A new folder for each call keeps the books of different tests apart. The book callback can
  // change the text of the book file before it is written; the script goes in as given.
  const folder = mkdtempSync(join(tmpdir(), 'library-'));
  folders.push(folder);
  const write = (file: string, text: string) => {
    mkdirSync(dirname(join(folder, file)), { recursive: true });
    writeFileSync(join(folder, file), text);
  };
  // The pictures and the sound are empty files, because these tests need only their names, to
  // which the scenes and the cover refer.
  write('scenery/backgrounds/sea.jpg', '');
  write('scenery/covers/small-square-large.jpg', '');
  write('audio/waves.mp3', '');
  // The keys begin with "small", the folder of the book: without a "looks:" line a book finds its
  // cast under its own folder name.
  write('avatars/cast.json', '{"small/player":{"type":"female"},"small/ann":{"type":"female"}}');
  write(
    'books/small/small.book',
    book(`title: Small
id: 00000000-0000-4000-8000-000000000001
number: 1
about: A book.
cover: small
author: Ann Bo
  username: annbo
  number: 2
cast:
  player: {me}
  ann: Ann
scenes:
  sea: sea, waves
  shore: sea
memories:
  trust: 0
  key: no
episodes:
  1: one
    id: 00000000-0000-4000-8000-000000000002
    number: 3
    released: 2026-01-01`),
  );
  write('books/small/one.story', `title: One\nabout: First.\npicture: sea\nwith: ann\n${script}`);
  return folder;
}

const branchesOf = (script: string) => loadLibrary(bookWith(script))[0]!.episodes[0]!.content.branches;

afterEach(() => {
  // splice(0) empties the list while handing out its folders. Otherwise the next run of the hook
  // would try to delete them again, and rmSync throws on a path that is gone.
  for (const folder of folders.splice(0)) rmSync(folder, { recursive: true });
});

describe('an episode file', () => {
  it('gives a question and a new scene branches of their own', () => {
    const branches = branchesOf(`
== intro @ sea
"It's the *Halyard*'s bell," *she* says to {me}.
ANN (smile, right): Come in.
@ shore
ANN (sad)
[sea] > {NO|rose} SWIMMING
? ANN: Well?
- (paid 2, bonus, needs trust at least 3 or hide) Yes. -> end
- No. -> end
== end
THE END: So.`);
    // One heading gives three branches: "@ shore" starts intro-2 and the question starts intro-3.
    // The heading "== end" names no scene and gets "shore", the last one set above it.
    expect(Object.entries(branches).map(([name, { id, scene }]) => [name, id, scene])).toEqual([
      ['intro', 1, 'sea'],
      ['intro-2', 2, 'shore'],
      ['intro-3', 3, 'shore'],
      ['end', 4, 'shore'],
    ]);
    // The last step before a cut gets a goto to the next part, although the script has no arrow
    // there.
    expect(branches.intro!.steps).toEqual([
      { type: 'Narrator', text: '“It’s the <i>Halyard</i>’s bell,” <i>she</i> says to <PLAYER_NAME>.' },
      {
        type: 'Dialogue',
        text: 'Come in.',
        character: { alias: 'ann', expression: 'smile', characterPlacementSide: 'right' },
        goto: { branch: 'intro-2' },
      },
    ]);
    // Step 0 of this branch comes from "ANN (sad)", a reaction without words. The aside "[sea]"
    // sets the background of this one step, while the branch keeps the scene "shore".
    expect(branches['intro-2']!.steps[1]).toEqual({
      type: 'Text',
      text: '<c=#c94f6d>NO</c> SWIMMING',
      data: { background: 'sea' },
      goto: { branch: 'intro-3' },
    });
    // "paid 2" becomes type and level, "bonus" a modifier and "needs ... or hide" the requirement;
    // nothing of the brackets stays in the text.
    expect(branches['intro-3']!.steps[0]!.answers![0]).toEqual({
      text: 'Yes.',
      type: 'paid',
      traits: [],
      modifiers: [{ id: 'bonus_content' }],
      tags: [],
      data: { level: 2 },
      goto: { branch: 'end' },
      requirement: {
        check: { operator: 'atLeast', variable: 'trust', value: 3 },
        visualTreatmentIfNotMet: 'hide',
      },
    });
  });

  it('leaves the look of the player to the reader, and sets the quotes in the names of memories', () => {
    // "look: own" is indented deeper than "player", which makes it a setting of that character and
    // not another member of the cast.
    const folder = bookWith('== intro @ sea\nTHE END: So.', text =>
      text
        .replace('player: {me}', 'player: {me}\n    look: own')
        .replace('trust: 0', "trust: 0\n    name: Ann's trust"),
    );
    const [book] = loadLibrary(folder);
    expect(book!.characters.player).toMatchObject({ isDefaultProps: true, properties: { type: 'female' } });
    expect(book!.blueprint.trust!.displayName).toBe('Ann’s trust');
  });

  it('turns conditions into checks that always lead on', () => {
    const branches = branchesOf(`
== intro @ sea
~ trust + 2
if not key -> end
You have the key.
when highest of trust, key
| trust -> end
| else -> end
== end
THE END: So.`);
    // "not key" compares with false, so true means here that the reader lacks the key and goes to
    // "end". The case without a value leads to the text below the "if", which is cut off as
    // intro-2.
    expect(branches.intro!.steps[1]).toEqual({
      type: 'Check',
      check: { operator: 'equal', variable: 'key', value: false },
      switch: [{ value: true, goto: { branch: 'end' } }, { goto: { branch: 'intro-2' } }],
    });
    // With "highest of" several memories are compared, so a case holds the name of a memory
    // instead of a value.
    expect(branches['intro-2']!.steps[1]).toEqual({
      type: 'Check',
      check: { operator: 'max', value: { type: 'variable[]', variable: ['trust', 'key'] } },
      switch: [{ value: 'trust', goto: { branch: 'end' } }, { goto: { branch: 'end' } }],
    });
  });

  const end = '\n== end\nTHE END: So.';
  it.each([
    [
      'a target that is missing',
      'Hello.\n-> away',
      'one.story:6: "intro" leads to "away", and there is no such',
    ],
    ['an unknown character', 'BOB: Hello.\n-> end', 'one.story:7: unknown character "bob"'],
    ['an unknown expression', 'ANN (grim): Hello.\n-> end', 'one.story:7: unknown expression "grim"'],
    ['an unknown scene', 'Hello.\n@ moon\nHm.\n-> end', 'one.story:8: unknown scene "moon"'],
    ['an unknown memory', '~ luck + 1\n-> end', 'one.story:7: unknown memory "luck"'],
    ['a value of the wrong kind', '~ trust = yes\n-> end', 'one.story:7: "trust" is a number, not "yes"'],
    ['a branch that stops', 'Hello.', 'one.story:6: "intro" has no ending'],
    ['an answer without target', '? ANN: Hm?\n- Yes.\n- No. -> end', 'one.story:8: "Yes." leads nowhere'],
    ['a branch nobody reaches', 'THE END: Over.', 'one.story:8: nothing leads to the branch "end"'],
    ['a text that is too long', `${'Long. '.repeat(40)}\n-> end`, 'one.story:7: 239 characters, 220 fit'],
  ])('names %s with its place', (_, lines, message) => {
    // A text given to toThrow has to be only a part of the message, so a case may quote the
    // beginning of a fault, and other faults may stand beside it.
    expect(() => loadLibrary(bookWith(`\n== intro @ sea\n${lines}${end}`))).toThrow(message);
  });

  it('names everything that a book lacks in one error', () => {
    // The changed scene line gives two faults and the changed file name a third. One run finds
    // them together because reading goes on after a fault.
    const folder = bookWith(`== intro @ sea\nTHE END: So.`, text =>
      text.replace('sea: sea, waves', 'sea: lake, birds').replace('1: one', '1: two'),
    );
    expect(() => loadLibrary(folder)).toThrow(
      [
        'The sample library has 3 faults:',
        '  books/small/small.book:13: no picture "lake"',
        '  books/small/small.book:13: no sound "birds"',
        '  books/small/small.book:19: there is no file "two.story"',
      ].join('\n'),
    );
  });
});

describe('the walk', () => {
  const problemsOf = (script: string) => {
    const book = loadLibrary(bookWith(script))[0]!;
    return [...walkBook(book).values()].flatMap(({ problems }) => problems);
  };

  it('finds what no reader can get and what never ends', () => {
    // The memory "key" starts as "no" and nothing changes it, so "In." can't be answered; with
    // "disable" it is still shown and counts among the four answers. "Round again." leads back to
    // the same question with no memory changed.
    const script = `
== intro @ sea
? ANN: Where to?
- (needs key or disable) In. -> end
- Up. -> end
- Round again. -> intro
- Out. -> end
== end
THE END: So.`;
    expect(problemsOf(script)).toEqual([
      '"Where to?" can show 4 answers, 3 fit',
      'a reader can go round and round through "intro"',
      'nobody can ever answer "In."',
    ]);
  });
});

describe('the sample library', () => {
  // Loaded while the tests are collected, because it.each below needs the titles by then. A fault
  // in the library therefore fails this whole file before a test runs.
  const books = loadLibrary(library);
  const stepsOf = (book: LibraryBook): StoryStep[] =>
    book.episodes.flatMap(({ content }) => Object.values(content.branches).flatMap(({ steps }) => steps));

  it.each(books.map(book => [book.record.title, book] as const))(
    'can be read to every end: %s',
    (_, book) => {
      const walks = [...walkBook(book).values()];
      expect(walks.flatMap(({ problems }) => problems)).toEqual([]);
      for (const { typical } of walks) {
        // The lower bound is 40 when the book has several walks and 15 when it has a single one;
        // the upper bound is 80 for both.
        expect(typical).toBeGreaterThanOrEqual(walks.length > 1 ? 40 : 15);
        expect(typical).toBeLessThanOrEqual(80);
      }
      // A competition has one ending, to which the host can cut it short; an unfinished book has yet to end.
      const hasOneEnding = book.record.tournament?.isTournament || !book.record.completed;
      expect(walks.at(-1)!.endings.length).toBeGreaterThanOrEqual(hasOneEnding ? 1 : 2);
    },
  );

  it('has two template books, one tested chapter, and ids of its own everywhere', () => {
    expect(books.filter(({ record }) => record.isPrompt).map(({ record }) => record.title)).toEqual([
      'Nine Minutes of Dark',
      'One Call Home',
    ]);
    const tested = books.flatMap(({ episodes }) => episodes.filter(({ entry }) => entry.abTest));
    expect(tested.map(({ entry }) => entry.abTest!.cohort)).toEqual([
      { name: 'control', payload: { revision: 1 } },
      { name: 'rain', payload: { revision: 2 } },
    ]);
    const ids = books.flatMap(({ record, episodes }) => [
      record.id,
      ...episodes.map(({ entry }) => entry.id),
    ]);
    // The two variants of the tested chapter share one id, so exactly one id occurs twice.
    expect(new Set(ids).size).toBe(ids.length - 1);
  });

  it('uses every kind of step and of answer', () => {
    const steps = books.flatMap(stepsOf);
    const answers = steps.flatMap(step => step.answers ?? []);
    expect(new Set(steps.map(({ type }) => type)).size).toBe(10);
    // The sets must match both ways: a type that the books lack fails, and so does one outside
    // this list.
    expect(new Set(answers.map(({ type }) => type))).toEqual(
      new Set(['free', 'passive', 'paid', 'active', 'romantic']),
    );
    expect(new Set(answers.map(({ requirement }) => requirement?.visualTreatmentIfNotMet))).toEqual(
      new Set(['hide', 'disable', undefined]),
    );
  });
});

it.each(Object.keys(HAIRSTYLES))('draws the hair "%s" anew for each colour', style => {
  const folder = join(dirname(fileURLToPath(import.meta.url)), '../avatars/assets/avatar/full/hair');
  // Whole files are compared as text. Two colours with the same picture would leave the set
  // smaller than the list of colours.
  const draw = (colour: string) => readFileSync(join(folder, `${style}_${colour}_front.webp`), 'base64');
  expect(new Set(HAIR_COLOURS.map(draw)).size).toBe(HAIR_COLOURS.length);
});
