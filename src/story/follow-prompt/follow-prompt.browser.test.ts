/*
 * Checks when the follow sheet opens, after an episode and from a saved session. `setUp` replaces
 * the app's services with small stubs and returns a controller on a fresh scope; the tests then
 * look at the document, the logged trigger and the storage.
 */
import { afterEach, expect, it } from 'vitest';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { norvanStorage } from '../../storage/norvan-storage';
import { FollowCreatorsModalController } from './follow-creators-modal-controller';
import { getStorageSavedCreatorData, STORAGE_SETTINGS, savePrompt } from './saved-prompt';

const CREATOR = 7;
/**
 * As many creators as the default limit, which holds because the stubbed flags all answer 0.
 */
const SIX = [1, 2, 3, 4, 5, 6];
let scope: Scope;
let trigger: unknown;

function setUp({ follows = [] as number[], dismissals = 0, authorId = 0, leaves = false }) {
  scope = new Scope();
  trigger = undefined;
  norvanStorage.setJSON(STORAGE_SETTINGS.DISMISSED_CREATORS, { [CREATOR]: dismissals });
  Object.assign(app, {
    user: { userData: { authorId }, creatorSubscriptions: follows },
    follows: { isFollowing: (id: number) => follows.includes(id) },
  });
  // The profile request always yields undefined. With `leaves` it also ends the scope, which
  // imitates a reader who goes while the request runs.
  Object.assign(app.Managers, {
    statsigManager: { get: async () => 0 },
    serverGateway: { getPlayerProfile: async () => void (leaves && scope.end()) },
    analytics: {
      logEvent(_: string, { trigger_type }: Record<string, unknown>) {
        trigger = trigger_type;
      },
    },
  });
  return new FollowCreatorsModalController(scope);
}

// Takes an open sheet away, so that the next case doesn't find it in the document.
afterEach(() => scope.end());

it.each([
  [{}, true],
  [{ follows: SIX.slice(1), dismissals: 9 }, true],
  [{ follows: SIX, dismissals: 1 }, true],
  [{ follows: SIX, dismissals: 2 }, false],
  [{ follows: [CREATOR] }, false],
  [{ authorId: CREATOR }, false],
  [{ leaves: true }, false],
])('after an episode, with %j the sheet opens: %s', async (reader, opens) => {
  const controller = setUp(reader);
  // The content may be empty because the author is given and nothing has to be loaded.
  await controller.init({} as never, { id: CREATOR, name: 'Ines' }, null);
  expect(await controller.displayFollowCreatorsModal(() => {})).toBe(opens);
  expect(document.querySelector('.follow-sheet strong')?.textContent).toBe(opens ? 'Ines' : undefined);
});

it.each([
  [{ playTime: 180_000, isQuit: true }, 'stream exit'],
  [{ playTime: 180_000, isQuit: false }, 'stream end'],
  [{ playTime: 179_999, isQuit: true }, undefined],
  [{ playTime: 180_000, isQuit: true, isHost: true }, undefined],
])('the session %j is offered once, as %s', async (session, expected) => {
  const controller = setUp({});
  savePrompt({
    creatorData: { creatorId: CREATOR, creatorFullName: 'Marlowe', creatorProfileImage: '' },
    ...session,
  });
  await controller.displayFollowCreatorsModalFromStorage();
  // The record must be gone in every case, also when no sheet opened and the trigger stayed
  // undefined.
  expect([trigger, getStorageSavedCreatorData()]).toEqual([expected, null]);
});
