/*
 * Checks authoring from end to end. The first tests need no server: they turn sample episodes into
 * an editable script with toScript and back with toEpisodeFile, or ask problemsOf what is wrong
 * with a script. The others talk to services that are started once, with their state in memory,
 * and shared by the whole file. What one test stores there is still present in the next, so
 * newWriter makes a separate player and a separate copy of the template for each test that edits.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { EpisodeContent, StoryGoto } from '../../../contracts/story-content';
import { type RunningServices, startServices } from '../../plumbing/start';
import { sampleLibrary } from '../../sample-library';
import { wirePlayer } from '../../testing/wire-player';
import { TEMPLATE_TERMS } from './documents';
import type { DraftStep } from './drafts';
import { problemsOf } from './problems';
import { toEpisodeFile } from './to-episode-file';
import { toScript } from './to-script';

let servers: RunningServices;
/**
 * Counts up so that each writer gets a name of its own: writer-1, writer-2 and so on.
 */
let players = 0;
/**
 * If the library has no book of this title, the next line throws while the file loads, and none of
 * its tests run.
 */
const book = sampleLibrary().find(({ record }) => record.title === 'One Call Home')!;
const template = book.record;
/**
 * Converts anew on each call, because the tests below overwrite steps of the script in place.
 */
const scriptOfTemplate = () => toScript(book.episodes[0]!.content, book.characters);

beforeAll(async () => {
  servers = await startServices({ state: 'memory' });
});
afterAll(() => servers.stop());

/** The steps of each branch, with a Check that got a branch of its own back in its place. */
function played({ branches }: EpisodeContent, names: string[]) {
  // Gives the steps of the branch that a goto leads to if its name ends in "-check", and otherwise
  // an empty list, also for a step without a goto.
  const check = (goto?: StoryGoto) => (goto?.branch?.endsWith('-check') ? branches[goto.branch]!.steps : []);
  // Looks only at the named branches, so those that a copy has in addition don't count as a
  // difference. If step A leads to a "-check" branch that holds step C, the result is A without
  // its goto, then C, which equals an original that has both in one branch.
  return names.map(name => ({
    scene: branches[name]?.scene,
    steps: branches[name]?.steps.flatMap(step => [
      check(step.goto).length ? { ...step, goto: undefined } : step,
      ...check(step.goto),
    ]),
  }));
}

// Makes one test per episode of the library. The list is built while the file loads, before
// beforeAll has run, so it can't use the servers.
it.each(
  sampleLibrary().flatMap(book =>
    book.episodes.map(({ entry, content }) => [entry.title, content, book] as const),
  ),
)('an unedited copy of "%s" plays the same', (_, content, { characters }) => {
  const script = toScript(content, characters);
  const copy = toEpisodeFile(script, { templateId: null, uuid: '', revision: 1 });
  // The names come from the original, so a branch that the copy has lost shows up as a difference.
  const names = Object.keys(content.branches);
  // Also holds the library to the rules for going live: a new rule in problemsOf that a sample
  // episode breaks fails here.
  expect(problemsOf(script)).toEqual([]);
  expect(played(copy, names)).toEqual(played(content, names));
  expect([copy.scenes, copy.characters, copy.choice_indices]).toEqual([
    content.scenes,
    content.characters,
    content.choice_indices,
  ]);
});

// A row without a second value expects its text back unchanged, through the default of the
// parameter. In the second row just the "<" signs that open no known tag are escaped, and the ">"
// stays.
it.each([
  ['Text <i>leans</i>, <b><u>x</u></b><br><strong>y</strong> <c=#f00>red</c> <PLAYER_NAME>', undefined],
  ['<sigh> I <3 you', '&lt;sigh> I &lt;3 you'],
])('readers see "%s" as the editor shows it', (text, expected = text) => {
  const script = scriptOfTemplate();
  // The first branch of the script has to be the one named intro, since the result is read from
  // there.
  Object.assign(script.branches[0]!.steps[0]!, { text });
  const copy = toEpisodeFile(script, { templateId: null, uuid: '', revision: 1 });
  expect(copy.branches.intro?.steps[0]?.text).toBe(expected);
});

it('names a problem by the words beside it', () => {
  const script = scriptOfTemplate();
  const [intro] = script.branches;
  // The first branch that opens with a choice. A branch without steps has no first step and is
  // passed over.
  const fork = script.branches.find(({ steps: [first] }) => first?.answers.length)!;
  const [answer] = fork.steps[0]!.answers;
  // The steps with words in the branch that the first answer leads to. The test needs two of them:
  // one to empty and one to take the character from.
  const behind = script.branches
    .find(({ id }) => id === answer?.gotoBranchId)!
    .steps.filter(({ text }) => text);
  // A single space, to show that a bubble of mere white space counts as empty.
  const erase = (step?: DraftStep) => Object.assign(step!, { text: ' ' });
  erase(intro?.steps[1]);
  erase(behind[0]);
  Object.assign(behind[1]!, { stepTypeId: 1, characterId: null });
  // Covers three ways to say where a problem is: by the words before an empty bubble, by the
  // answer that leads to it if it comes first in its branch, and by the step's own words if it has
  // some.
  expect(problemsOf(script)).toEqual([
    `After “${intro?.steps[0]?.text}”: the bubble is empty.`,
    `After the answer “${answer?.text}”: the bubble is empty.`,
    `At “${behind[1]?.text}”: the character is missing.`,
  ]);
});

/**
 * Signs in a new player, copies the template and collects the addresses that the tests need. The
 * terms have to be accepted first, or the copy is refused with 403. Each later request uses an id
 * from the answer before it, so they can't run side by side.
 */
async function newWriter() {
  const player = await wirePlayer(servers, `writer-${++players}`);
  await player.ask('/engine/v1/user/accept', { uuids: [TEMPLATE_TERMS.uuid] });
  const { book } = (await player.ask('/engine/v1/books', { prompt_uuid: template.id })).body;
  const [episode] = (await player.ask(`GET /engine/v1/books/${book.id}/chapters`)).body.chapters;
  const story = `/engine/v1/stories/${episode.id}`;
  const intro = `${story}/branches/${(await player.ask(`GET ${story}/branches`)).body.branches[0].id}`;
  const [first] = (await player.ask(`GET ${intro}`)).body.branch.steps;
  // Sends the whole step with its new text, because the server sets a text or character that is
  // left out to null.
  const write = (text: string) => player.ask(`PUT ${intro}/steps/${first.id}`, { ...first, text });
  const goLive = () => player.ask(`/engine/v1/books/${book.id}/chapters/${episode.id}/golive`);
  return { ...player, book, episode, story, intro, first, write, goLive };
}

it('refuses what an author may not do', async () => {
  const { ask, book, episode, story, intro, first, goLive } = await newWriter();
  const other = await wirePlayer(servers, 'stranger');
  // Building this list already sends the requests, and they run side by side, so no case may rely
  // on another. The stranger has accepted no terms and owns no draft. The last case tries to go
  // live without the proveAddress and registerEmail calls that the publishing tests make first.
  const cases = [
    [403, other.ask(`GET /engine/v1/preview/${episode.internal_uuid}`)],
    [403, other.ask(`PATCH ${intro}`, { steps: [] })],
    [404, other.ask(`GET /images/v1/single/${book.uuid}`)],
    [403, other.ask('/engine/v1/books', { prompt_uuid: template.id })],
    [400, ask('/engine/v1/books', { prompt_uuid: sampleLibrary()[0]!.record.id })],
    [400, ask(`PUT ${story}`, { title: '<b>', summary: '' })],
    [400, ask(`PUT /engine/v1/books/${book.id}`, { title: 'Fine', tags: ['unknown'] })],
    [400, ask(`PATCH ${intro}`, { gotoBranchId: 99_999 })],
    [400, ask(`PATCH ${intro}`, { steps: [{ ...first, data: { aside: { contest_trigger: 'mine' } } }] })],
    [400, ask(`DELETE ${intro}`)],
    [403, goLive()],
  ] as const;
  // Promise.all keeps the order of the list, so each status is compared with the one written
  // beside its request.
  const answers = await Promise.all(cases.map(([, answer]) => answer));
  expect(answers.map(({ status }) => status)).toEqual(cases.map(([status]) => status));
});

it('shows a template’s cover also in a draft from when that was a JPEG', async () => {
  // The address must contain ".webp". Otherwise the replacement changes nothing and both rounds
  // fetch the same picture.
  const { small } = (await newWriter()).book.imageAlt.images;
  for (const address of [small, small.replace('.webp', '.jpg')])
    expect((await fetch(address)).headers.get('content-type')).toBe('image/webp');
});

it('takes a title as phone keyboards write it', async () => {
  const { ask, book } = await newWriter();
  // The tags go along unchanged because the route demands both fields.
  await ask(`PUT /engine/v1/books/${book.id}`, { title: '„Fünf ‘Minuten’“ – “now”…', tags: book.tags });
  expect((await ask(`GET /engine/v1/books/${book.id}`)).body.book.title).toBe(`"Fünf 'Minuten'" - "now"...`);
});

it('leaves an ending behind an answer whose last branch is deleted', async () => {
  const { ask, story } = await newWriter();
  const { branches } = (await ask(`GET ${story}/branches`)).body;
  // Relies on the last branch of the list being one that an answer leads to and that leads nowhere
  // itself. Without an ending put in its place, the answer would have no goal.
  await ask(`DELETE ${story}/branches/${branches.at(-1).id}`);
  expect((await ask(`GET ${story}/validate`)).body.data).toEqual([]);
});

it('freezes a revision with each going live, also under an address that had an account', async () => {
  const email = 'known@example.org';
  const oldPhone = await wirePlayer(servers, 'old phone');
  await oldPhone.ask('/identity/api/register', { username: 'Rex ', email, password: 'Right-one-1' });
  // The code is read from the newest mail, so registering has to be finished before this line.
  await oldPhone.ask('/identity/api/verify', {
    username: email,
    code: servers.rehearsal.outbox.at(-1)?.code,
  });
  // Another player now goes by Rex, the name that the writer registers with below.
  await (await wirePlayer(servers, 'rex')).ask('PUT /game/v2/updateUserV3', { username: 'Rex' });
  const { ask, book, episode, story, write, goLive, proveAddress } = await newWriter();
  await proveAddress(servers, email);
  await ask('/engine/v1/registerEmail', { email, firstName: 'Rex' });
  // Without an argument this reads the episode as readers get it now, and with "-1" the first
  // frozen revision.
  const firstLine = async (revision = '') =>
    (await ask(`GET /episodes/uuid-${episode.uuid}${revision}.json`)).body.branches.intro.steps[0].text;

  await write(' ');
  expect((await ask(`GET ${story}/validate`)).body.data).toEqual([
    { msg: 'At the start: the bubble is empty.' },
  ]);
  // A refused attempt uses up no revision: further down, "-1" holds the text "One" of the first
  // success.
  expect((await goLive()).status).toBe(400);
  await write('One');
  await goLive();
  const { author } = (await ask(`GET /images/v1/single/${book.uuid}`)).body;
  expect([author.name, author.username]).toEqual(['A new writer', 'A new writer']);
  // Changes the draft alone, so readers still get "One" until the next going live.
  await write('Two');
  expect(await firstLine()).toBe('One');
  await goLive();
  expect([await firstLine(), await firstLine('-1')]).toEqual(['Two', 'One']);
  // The book has gone live twice but counts as one entry.
  expect((await ask(`GET /engine/v1/getContestEntryIds?story=${template.id}`)).body.results).toHaveLength(1);
});

it('signs a book with the name that its author goes by', async () => {
  const { ask, book, episode, goLive, proveAddress } = await newWriter();
  const rename = (username: string) => ask('PUT /game/v2/updateUserV3', { username });
  // Reads the name in both places where readers meet it: the book's record and the episode file.
  const names = async () => {
    const { author } = (await ask(`GET /images/v1/single/${book.uuid}`)).body;
    return [author.name, (await ask(`GET /episodes/uuid-${episode.uuid}.json`)).body.author.name];
  };
  await rename('Norvan542666cdf0');
  const email = 'robin@example.org';
  await proveAddress(servers, email);
  await ask('/engine/v1/registerEmail', { email, firstName: 'Robin', lastName: 'Marsh' });
  await goLive();
  expect(await names()).toEqual(['Robin Marsh', 'Robin Marsh']);
  await rename('Rob');
  // There was no second going live, so the name is not frozen with the episode but follows the
  // account.
  expect(await names()).toEqual(['Rob', 'Rob']);
});
