/*
 * Tests the state, its tables and its timers through a small table of notes. Before each test a
 * new in-memory state gets the same five records with ids 1 to 5, from which the expected numbers
 * follow. Later tests open a database in a temporary folder, because they need one that is
 * damaged, reopened or shared with a second process. The last one runs the real server and kills
 * it.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { playersOf } from '../game-server/players';
import { wirePlayer } from '../testing/wire-player';
import type { Page, Where } from './query';
import { startServices } from './start';
import { State, table } from './state';
import { Timers } from './timers';

interface Note {
  id: number;
  book: string;
  stars: number;
  isHidden?: boolean;
  tags: string[];
}

/**
 * A `let`, called through the closure below, so that a test can change the derivation although the
 * table is declared just once.
 */
let titleOf = (book: string) => book.toLowerCase();
const notesOf = table<Note, { title: string }>('test-notes', {
  derived: { title: ({ book }) => titleOf(book) },
  indexes: [['book', 'stars'], ['title']],
});

let state: State;
beforeEach(() => {
  state = new State();
  const notes = [
    ['A', 5],
    ['A', 1, true],
    ['B', 3],
    ['A', 5],
    ['Émile', 0],
  ] as const;
  for (const [book, stars, isHidden] of notes) {
    const id = state.nextId('note');
    notesOf(state).set(id, { id, book, stars, isHidden, tags: [] });
  }
});

/**
 * Reads anew at each call: a frozen copy outside a transaction, the one shared object inside it.
 */
const note = (id: number) => notesOf(state).get(id) as Note;

function temporaryFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'norvan-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

// A condition of undefined matches nothing, yet an undefined bound in a range is ignored. A note
// without `isHidden` counts as false. Ties follow `newestFirst`, so notes 1 and 4, both with 5
// stars, come as 4, 1. With `stars` ascending the order is 2, 1, 4, and offset 1 with limit 1
// leaves 1.
it.each<[Where<Note & { title: string }>, Page<Note>, number[]]>([
  [{ book: 'A' }, {}, [1, 2, 4]],
  [{ book: 'A' }, { orderBy: 'stars desc', newestFirst: true }, [4, 1, 2]],
  [{ book: 'A' }, { orderBy: 'stars', offset: 1, limit: 1 }, [1]],
  [{ book: 'A', isHidden: false }, {}, [1, 4]],
  [{ book: 'A', id: { above: 1, below: undefined } }, {}, [2, 4]],
  [{ book: { oneOf: ['B', 'Émile'] }, stars: { not: 0 } }, {}, [3]],
  [{ title: { contains: 'ém' } }, {}, [5]],
  [{ book: undefined }, {}, []],
  [{ book: "' OR 1 --\0\ud800" }, {}, []],
  [{}, { limit: -1 }, []],
])('finds %j with %j', (where, page, ids) => {
  expect(
    notesOf(state)
      .find(where, page)
      .map(({ id }) => id),
  ).toEqual(ids);
});

it('refuses a search that no index serves', () => {
  // `stars` is only the second field of its index, and an index serves a search only through its
  // first.
  expect(() => notesOf(state).count({ stars: 5 })).toThrow(/needs an index/);
});

it('saves what is changed in place, and searches see it at once', () => {
  state.transaction(() => {
    note(3).book = 'A';
    note(3).tags.push('moved');
    // The search first writes pending changes, the derived title included: notes 1 to 4 give 5 + 1
    // + 3 + 5 = 14.
    expect(notesOf(state).sum('stars', { title: 'a' })).toBe(14);
    notesOf(state).first({ book: 'A', id: 3 })?.tags.push('found');
  });
  expect(note(3)).toMatchObject({ book: 'A', tags: ['moved', 'found'] });
});

it('throws at a change that would be lost', () => {
  const kept = state.transaction(() => note(1));
  // The end of the transaction froze the record deeply, its `tags` too.
  expect(() => kept.tags.push('late')).toThrow(TypeError);
  expect(() => note(1).stars++).toThrow(TypeError);
});

it('keeps nothing of a failed transaction but the count of attempts, and tells only of committed ones', () => {
  const told: number[] = [];
  const attempt = () => {
    note(1).stars = 0;
    notesOf(state).deleteAll({ book: 'A' });
    state.blobs.set('picture', Buffer.from('x'));
    state.afterCommit(() => told.push(notesOf(state).count()));
    // Runs after the rollback, in a transaction of its own: note 3 goes from 3 to 4 stars although
    // the rest is undone.
    state.evenIfRefused(() => note(3).stars++);
  };
  const failing = () => {
    attempt();
    throw new Error('refused');
  };
  expect(() => state.transaction(failing)).toThrow('refused');
  expect([note(1).stars, note(3).stars, state.blobs.get('picture'), told]).toEqual([5, 4, undefined, []]);

  state.transaction(attempt);
  // Deleting the three notes of A leaves 3 and 5, hence the count of 2. The counter stood at 5
  // after the setup, so the next id is 6.
  expect([String(state.blobs.get('picture')), told, state.nextId('note')]).toEqual(['x', [2], 6]);
});

it('runs timers as transactions until the stop', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const timers = new Timers(state);
  timers.every(10, () => note(5).stars++);
  // Fires at 10 and 20 ms, which makes 2; the timer set after the stop adds nothing.
  vi.advanceTimersByTime(25);
  timers.stop();
  timers.after(10, () => note(5).stars++);
  vi.advanceTimersByTime(100);
  expect(note(5).stars).toBe(2);
});

it('says so when the database is damaged', () => {
  const folder = temporaryFolder();
  writeFileSync(join(folder, 'services.db'), 'This is no database. '.repeat(50));
  expect(() => new State(folder)).toThrow(/can't be opened: delete the folder/);
});

it('finds the records of an earlier version that derived a field in another way', () => {
  const folder = temporaryFolder();
  const earlier = new State(folder);
  notesOf(earlier).set(1, { id: 1, book: 'Émile', stars: 0, tags: [] });
  earlier.close();
  const before = titleOf;
  onTestFinished(() => {
    titleOf = before;
  });
  titleOf = book => book.toUpperCase();
  // Opening the folder again derives the titles anew and rewrites those that differ.
  const later = new State(folder);
  expect(notesOf(later).count({ title: 'ÉMILE' })).toBe(1);
  later.close();
});

it('lets no second server into its folder, and has an answered save after being killed', async () => {
  const folder = temporaryFolder();
  const server = spawn(
    process.execPath,
    ['--import=tsx', 'services/main.ts', '--port=0', `--state=${folder}`],
    {
      env: { ...process.env, COMMUNITY: 'off' },
      stdio: ['ignore', 'pipe', 'inherit'],
    },
  );
  onTestFinished(() => void server.kill('SIGKILL'));
  const [address = ''] = /http\S+/.exec(String(await once(server.stdout, 'data'))) ?? [];
  await expect(startServices({ state: folder })).rejects.toThrow(/^Another server is using/);

  const { ask } = await wirePlayer({ address }, 'mina');
  const { id } = (await ask('PUT /engine/v2/threads', { bookId: 'b', mode: 0 })).body.data.thread;
  const place = { episodeId: 'e', branchName: 'hill', stepIndex: 7, state: {} };
  await ask(`PUT /engine/v2/threads/${id}/save`, { ...place, isFinal: false, isSavePoint: false });
  // SIGKILL leaves no time to write or close, so what survives was stored before the save was
  // answered.
  server.kill('SIGKILL');
  await once(server, 'exit');
  const earlier = new State(folder);
  // An earlier version kept a player's uploads here.
  const gameData = { playerLevel: { playerXp: 7 } };
  // Records read outside a transaction are frozen, so the field goes on a copy.
  playersOf(earlier).set('mina', Object.assign({ ...playersOf(earlier).get('mina')! }, { gameData }));
  earlier.close();

  const again = await startServices({ state: folder });
  const mina = await wirePlayer(again, 'mina');
  const { body } = await mina.ask(`GET /engine/v2/threads/${id}/resume`);
  const uploads = await mina.ask('/game/v2/getUserGameData');
  // Stopped before the checks, so that a failing one leaves no server running.
  await again.stop();
  expect(body.data.latestResumePoint).toMatchObject(place);
  expect(uploads.body).toMatchObject({ gameData });
});
