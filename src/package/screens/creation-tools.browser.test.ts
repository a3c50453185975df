/*
 * Checks the creation tools screen against a faked app. Each test puts its own parts into the
 * shared `app`, creates the screen with stub mounts and opens it through `didOpen`. The stubs
 * catch what the screen passes to a tool, so a test can send an exit code or ask for prices
 * itself. What is assigned to `app` isn't taken back between tests.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { app } from '../../app/registry';
import { releasedDrafts } from '../../app/released-drafts';
import type { CreationToolsExitCode, EditorProps, ExitCallback } from '../creation-tools';
import { CreationTools } from './creation-tools';

vi.mock('../../avatar/system/load-avatar-system', () => ({ getAvatarSystem: () => ({}) }));

/**
 * The recorded call that shows the feed, method name first. A test with a plain mock cuts the name
 * off by `slice(1)`.
 */
const feed = (skipModalCheck: boolean) => [
  'showPreviousInstantStoryScreen',
  'CreationTools',
  null,
  undefined,
  { skipModalCheck },
];

// Each row has the route, the exit code and the calls that must follow `dispose`, in that order.
// "opened" is the episode the screen began with, "next" the one named on exit.
it.each<[string, CreationToolsExitCode, unknown[][]]>([
  ['edit_episode', 'exit', [feed(false)]],
  ['edit_episode', 'pass-to-publish-dialog', [['showCreationToolsPublishEpisode', 'next']]],
  ['publish_episode', 'exit', [['showCreationToolsEditEpisode', 'opened']]],
  ['publish_episode', 'show-profile', [['showProfileScreen']]],
  ['publish_episode', 'show-story-cover', [['creator', 7], feed(true), ['cover', { id: 'book' }]]],
  ['clone_book', 'pass-to-episode-editing', [['showCreationToolsEditEpisode', 'next']]],
  [
    'clone_book',
    'return-to-story',
    [['showStoryScreen', 'opened', { resume: true, promptRequireLegal: ['terms'] }]],
  ],
])('%s ends its mount and follows "%s"', async (route, code, expected) => {
  const calls: unknown[][] = [];
  const record =
    (name: string | symbol) =>
    (...parameters: unknown[]) =>
      void calls.push([name, ...parameters]);
  // The proxy answers every view method but `router` with a recorder, so a wrong screen would also
  // land in `calls`.
  Object.assign(app, {
    getInstance: () =>
      new Proxy({}, { get: (_, name) => (name === 'router' ? { replace() {} } : record(name)) }),
    Managers: { engineService: { authorData: { id: 7 } } },
    user: { setAuthorId: record('creator') },
    playerAvatarManager: { getNorvanStyleAvatarProperties: () => ({}) },
    episodeFiles: { forget() {} },
    storyManager: { getStoryById: async (id: string) => ({ id }) },
    storyCover: { show: record('cover') },
  });
  let exit: ExitCallback | undefined;
  const load =
    async () =>
    ({ exitCallback }: { exitCallback: ExitCallback }) => {
      exit = exitCallback;
      return record('dispose');
    };
  const host = CreationTools.create(
    { route, episodeUuid: 'opened', episodeId: 'opened', promptRequireLegal: ['terms'] },
    { initEditor: load, initPublishDialog: load, initCloneBook: load },
  );
  document.body.append(host.el);
  await host.didOpen();
  exit?.(code, { episodeUuid: 'next', bookUuid: 'book' });
  // Polled, since the cover shows only after several awaits. The fake `storyManager` has no
  // `getSingleStory`, so `refreshBook` goes through its catch and takes the book from
  // `getStoryById`.
  await expect.poll(() => calls).toEqual([['dispose'], ...expected]);
  expect(releasedDrafts.has('opened')).toBe(code === 'show-story-cover');
  host.remove();
  host.didClose();
  // The exit has already disposed of the tool, so closing the screen must not do it a second time.
  expect(calls).toHaveLength(expected.length + 1);
  await host.didOpen();
  // Opening a draft again takes it off the released list.
  expect(releasedDrafts.has('opened')).toBe(false);
  host.didClose();
  expect(calls.at(-1)).toEqual(['dispose']);
});

it('shows the feed alone when the record of a released book is late', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const showFeed = vi.fn();
  Object.assign(app, {
    getInstance: () => ({ router: { replace() {} }, showPreviousInstantStoryScreen: showFeed }),
    Managers: { engineService: {} },
    user: { setAuthorId() {} },
    episodeFiles: { forget() {} },
    storyManager: { getStoryById: () => new Promise(() => {}) },
  });
  let exit: ExitCallback | undefined;
  const load = async () => (props: { exitCallback: ExitCallback }) => {
    exit = props.exitCallback;
    return () => {};
  };
  const host = CreationTools.create(
    { route: 'publish_episode' },
    { initEditor: load, initPublishDialog: load, initCloneBook: load },
  );
  document.body.append(host.el);
  await host.didOpen();
  exit?.('show-story-cover', { bookUuid: 'book' });
  const spinner = () => document.querySelector('.modal-container:not(.anim-out) .spinner');
  await vi.advanceTimersByTimeAsync(1000);
  expect(spinner()).not.toBeNull();
  // The clock now stands at 6000 ms, past the 5000 of `RECORD_PATIENCE`. The wait ends without a
  // book, so the feed shows with `skipModalCheck` false and the spinner goes.
  await vi.advanceTimersByTimeAsync(5000);
  expect(showFeed).toHaveBeenCalledWith(...feed(false).slice(1));
  expect(spinner()).toBeNull();
  host.remove();
});

it('asks for the prices of answers until the server gives them', async () => {
  const prices = { default: 12 };
  const getChoiceCosts = vi.fn().mockRejectedValueOnce({ status: 500 }).mockResolvedValue(prices);
  // With `COSTS` set, `loadChoiceCosts` would answer from it and never reach the gateway, whose
  // first answer here is a failure.
  Object.assign(app, { COSTS: undefined });
  Object.assign(app.Managers, { serverGateway: { getChoiceCosts } });
  let answer: unknown;
  const mount = ({ loadChoiceCosts }: EditorProps) => {
    // Kept as a promise, because the mount function is synchronous; the test awaits it after
    // opening.
    answer = loadChoiceCosts();
    return () => {};
  };
  const unused = vi.fn();
  const host = CreationTools.create(
    { route: 'edit_episode' },
    { initEditor: async () => mount, initPublishDialog: unused, initCloneBook: unused },
  );
  await host.didOpen();
  expect(await answer).toBe(prices);
  host.didClose();
});
