/*
 * Checks that a cheer whose request fails is paid for only once, whether or not the room confirms
 * it. The request fails in each case; what differs is when the player's own cheer comes back as an
 * event. A second tap then shows, by the attempt numbers collected, whether the panel repeats the
 * old cheer or starts a new one.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { person, setUpRoom } from '../../multiplayer/testing/set-up-room';
import { ServerError } from '../../net/server-error';
import { MultiplayerCheersPanel } from './multiplayer-cheers-panel';

// The last three columns are the notice, the balance syncs before the second tap and the distinct
// attempt numbers after it. Heard late, the failure syncs once and the event once more, which
// makes 2, while the number is kept and the set stays at 1.
it.each([
  ['the room has heard', 'at once', undefined, 1, 2],
  ['the room hears late', 'late', 'Something went wrong', 2, 1],
  ['nobody has heard', 'never', 'Something went wrong', 1, 1],
])('pays once for a cheer without an answer that %s', async (_, heard, told, syncs, cheers) => {
  const { enter, hear, room, notice } = setUpRoom();
  const hearts = { balance: 100, isKnown: true, textAs: () => '', setHearts() {}, syncWithServer: vi.fn() };
  hearts.syncWithServer.mockResolvedValue(90);
  const serverGateway = { getCheerCosts: async () => [{ id: 1, hearts: 10 }] };
  Object.assign(app, { hearts });
  Object.assign(app.Managers, { serverGateway });
  await enter(5, [person('ada', { host: true, isCreator: true }), person('me')]);
  const attempts = new Set<unknown>();
  const tellRoom = () =>
    hear('cheer', { player: { playerId: 'me', name: 'me', avatarUrl: '' }, cost: { hearts: 10 } });
  vi.spyOn(room.server, 'multiplayerCheer').mockImplementation(async ({ attempt }) => {
    attempts.add(attempt);
    if (heard === 'at once') tellRoom();
    throw new ServerError(0);
  });
  const scope = new Scope();
  onTestFinished(() => scope.end());
  const getContext = () => ({}) as never;
  const panel = new MultiplayerCheersPanel(scope, document.body, {
    getContext,
    onDismiss() {},
    onBalanceTap() {},
  });
  await panel.open(false);
  const tap = async () => {
    document.querySelector<HTMLElement>('.mp-cheer-item')!.click();
    await vi.advanceTimersByTimeAsync(0);
  };
  await tap();
  if (heard === 'late') tellRoom();
  expect([notice(), hearts.syncWithServer.mock.calls.length]).toEqual([told, syncs]);
  // A button that still rests would ignore the second tap.
  await vi.advanceTimersByTimeAsync(1000);
  await tap();
  expect(attempts.size).toBe(cheers);
});
