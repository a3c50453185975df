/*
 * Runs the main button against stubs that note their names in the order they are called. Each row
 * gives an event type, its data, a permission status and the expected trail, ending with the
 * address hash.
 */
import { expect, it, vi } from 'vitest';
import type { EventScreen } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { platform } from '../../platform/platform';
import { PromotionActions } from './promotion-actions';

// A type and redirect that don't belong together, such as episode with avatar, do nothing more. An
// address that isn't http or https still closes the carousel but opens nothing.
it.each<[string, EventScreen['data'], number, string]>([
  ['episode', { redirect: 'showcase', story: 'b', episode: 'e' }, 2, 'close #showcase/b/e'],
  ['episode', { redirect: 'avatar', keep_open: 1 }, 2, ''],
  ['multiplayer', { redirect: 'lobby', episode: 'e' }, 2, 'close room'],
  ['engine', { redirect: 'engine', url: 'https://other.example/w' }, 2, 'close https://other.example/w'],
  ['engine', { redirect: 'engine', url: 'javascript:alert(1)' }, 2, 'close'],
  ['notification', { redirect: 'opt-in', keep_open: 1 }, 3, 'ask close settings'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 3, 'ask'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 1, 'ask close settings'],
  ['notification', { redirect: 'prompt', keep_open: 1 }, 2, 'close settings'],
  ['notification', { redirect: 'prompt-only', keep_open: 1 }, 1, 'ask system'],
])('the main button of %s with %j, at permission %i, does "%s"', async (type, data, status, expected) => {
  const done: string[] = [];
  // The stub returns the new length from push, at least 1, so a noted prompt counts as a yes and
  // the steps behind it run.
  const does = (name: string) => async () => done.push(name);
  Object.assign(platform, {
    device: { platform: 'android' },
    push: { hasPermission: async () => ({ status }), openSettings: does('system') },
    openInApp: (address: string) => done.push(address),
  });
  Object.assign(app, {
    user: { userData: { id: 'me', serverId: 'secret' } },
    clientConfig: { getObjectForKey: () => undefined },
    notificationPrompt: { tryOpen: does('ask') },
    openNotificationSettings: does('settings'),
    enterRoom: does('room'),
  });
  Object.assign(app.Managers, { analytics: { logEvent: vi.fn() } });
  // The rows share one page, so a hash left by an earlier row would show up in the next.
  location.hash = '';
  const list = {
    find: () => ({ identifier: 'one', sort_order: 1, template: '', type, data }),
    isFtue: false,
  };
  await new PromotionActions(list, does('close')).eventSelected('one');
  // An empty hash leaves a space at the end, which trim removes.
  expect([...done, location.hash].join(' ').trim()).toBe(expected);
});
