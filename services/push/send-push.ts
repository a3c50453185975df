import { z } from 'zod';
import type { PushApi, PushMessage } from '../../contracts/push';
import { accountOfPlayer, playersOf } from '../game-server/players';
import { type NotificationKind, preferencesOf } from '../game-server/preferences';
import { deviceReportsOf } from '../game-server/session';
import { anyRecord, checked, id, text } from '../plumbing/checks';
import { DAY } from '../plumbing/durations';
import { type Handlers, type Service, serve, service } from '../plumbing/framework';
import type { Rehearsal } from '../plumbing/rehearsal';
import { type State, table } from '../plumbing/state';
import type { ServiceTools } from '../tools';

const MOST_WAITING = 10;
const WAIT_MS = 25_000;

/** What a phone hasn't collected yet, by its token. */
const waitingPushesOf = table<{ message: PushMessage; time: number }[]>('waiting-pushes');

/** By "{player} {subject}": when the phone rang for it. */
const ringsOf = table<{ time: number }>('push-subjects', { indexes: [['time']] });

/** For each stand-in its outbox, and the requests that wait for a push, by token. */
const hubs = new WeakMap<State, { rehearsal: Rehearsal; waiting: Map<string, Set<() => void>> }>();

/** The id of the phone that is in use with the player's account. */
const phoneOf = (state: State, playerId: string) => accountOfPlayer(state, playerId)?.activePlayerId ?? '';

/** What that phone has told the game server about notifications. */
export const pushReportsOf = (state: State, playerId: string) =>
  (deviceReportsOf(state).get(phoneOf(state, playerId)) ?? {}) as {
    push?: { token: string };
    notifications?: { enabled: 0 | 1 };
  };

/**
 * Sends a push to the player's phone and to the outbox, unless the phone's permission, the setting for this kind
 * or the setting "general" is off. A phone rings once a day for a subject, such as one player's like, however often
 * it is given and taken back. Call it inside a transaction. Tells whether it was sent.
 */
export function sendPush(
  state: State,
  playerId: string,
  kind: NotificationKind,
  content: PushMessage,
  subject?: string,
) {
  const { push, notifications } = pushReportsOf(state, playerId);
  const settings = preferencesOf(state, playerId).notifications;
  if (notifications?.enabled === 0 || settings.general === 0 || settings[kind] === 0) return false;
  const time = state.now();
  if (subject) {
    const rings = ringsOf(state);
    rings.deleteAll({ time: { below: time - DAY } });
    if (rings.has(`${playerId} ${subject}`)) return false;
    rings.set(`${playerId} ${subject}`, { time });
  }
  const message = { showForeground: true, typeAlias: kind, time_received: time, ...content };
  if (push) {
    const earlier = waitingPushesOf(state).get(push.token) ?? [];
    waitingPushesOf(state).set(push.token, [...earlier, { message, time }].slice(-MOST_WAITING));
  }
  state.afterCommit(() => {
    const hub = hubs.get(state);
    hub?.rehearsal.send('push', { ...message, playerId });
    for (const wake of hub?.waiting.get(push?.token ?? '') ?? []) wake();
  });
  return true;
}

/** The push service, and `POST /dev/push` for any record: to one player, else to every phone. */
export function pushService({ state, rehearsal }: ServiceTools): Service[] {
  const waiting = new Map<string, Set<() => void>>();
  hubs.set(state, { rehearsal, waiting });

  // The woken request carries nothing: its page may be closed by now, and an open one asks again.
  const waitForPush = (token: string) =>
    new Promise<[]>(resolve => {
      const requests = waiting.get(token) ?? new Set();
      const timer = setTimeout(wake, WAIT_MS).unref();
      function wake() {
        clearTimeout(timer);
        requests.delete(wake);
        if (requests.size === 0) waiting.delete(token);
        resolve([]);
      }
      waiting.set(token, requests.add(wake));
    });

  const collection = {
    '/collect': checked({ token: id }, ({ body: { token } }) => {
      const pushes = waitingPushesOf(state).get(token);
      if (!pushes) return waitForPush(token);
      waitingPushesOf(state).delete(token);
      return pushes.map(({ message, time }) => ({ message, age: state.now() - time }));
    }),
  } satisfies Handlers<PushApi>;

  const wish = z.object({
    playerId: id.optional(),
    kind: text().default('general'),
    message: anyRecord(4000),
  });
  const rehearse = checked(wish, ({ body: { playerId, kind, message } }) => {
    const withPhone = () =>
      playersOf(state)
        .find()
        .map(player => player.playerId)
        .filter(own => phoneOf(state, own) === own && pushReportsOf(state, own).push);
    const players = playerId ? [playerId] : withPhone();
    return { sent: players.filter(own => sendPush(state, own, kind as NotificationKind, message)).length };
  });

  return [serve<PushApi>('/push')(collection), service('/dev/push', { '': rehearse })];
}
