import { expect, it, onTestFinished, vi } from 'vitest';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { person, setUpRoom } from '../../multiplayer/testing/set-up-room';
import { ServerError } from '../../net/server-error';
import { MultiplayerCheersPanel } from './multiplayer-cheers-panel';

it.each([
  ['the room has heard', true, undefined, 2],
  ['nobody has heard', false, 'Something went wrong', 1],
])('pays once for a cheer without an answer that %s', async (_, isHeard, told, cheers) => {
  const { enter, hear, room, notice } = setUpRoom();
  const hearts = { balance: 100, isKnown: true, textAs: () => '', setHearts() {}, syncWithServer: vi.fn() };
  hearts.syncWithServer.mockResolvedValue(90);
  const serverGateway = { getCheerCosts: async () => [{ id: 1, hearts: 10 }] };
  Object.assign(app, { hearts });
  Object.assign(app.Managers, { serverGateway });
  await enter(5, [person('ada', { host: true, isCreator: true }), person('me')]);
  const attempts = new Set<unknown>();
  vi.spyOn(room.server, 'multiplayerCheer').mockImplementation(async ({ attempt }) => {
    attempts.add(attempt);
    const player = { playerId: 'me', name: 'me', avatarUrl: '' };
    if (isHeard) hear('cheer', { player, cost: { hearts: 10 } });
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
  expect([notice(), hearts.syncWithServer.mock.calls.length]).toEqual([told, 1]);
  await vi.advanceTimersByTimeAsync(1000);
  await tap();
  expect(attempts.size).toBe(cheers);
});
