import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { UnsentText } from '../../storage/unsent-text';
import { openAccountLink } from './open-account-link';
import { startSignOut } from './sign-out';

vi.mock('../start/when-account-is-settled', () => ({ whenAccountIsSettled: async () => undefined }));

const open = (path: string) => openAccountLink(`https://norvan.example/u/${path}`);

beforeEach(() => {
  norvanStorage.clear();
  Object.assign(platform, { device: { platform: 'android' }, openInBrowser() {} });
  Object.assign(app, { user: { isNewUser: () => false } });
  Object.assign(app.Managers, { analytics: { logEvent() {} }, userService: {} });
});

test('only a sign-out that began on this device forgets what is unsent, and only once', async () => {
  const text = new UnsentText('comment');
  text.keep('Half a thought');
  await open('logout/ok');
  expect(text.read()).toBe('Half a thought');
  startSignOut();
  await open('logout/ok');
  expect(text.read()).toBe('');
  text.keep('Another');
  await open('logout/ok');
  expect(text.read()).toBe('Another');
});
