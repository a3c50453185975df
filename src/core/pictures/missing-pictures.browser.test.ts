/*
 * Checks that a picture failing after the online event is marked, then retried by the delayed
 * pass.
 */
import { expect, test, vi } from 'vitest';
import { MISSING } from './missing-pictures';

test('a picture that fails while the network comes back is asked for once more', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const image = new Image();
  const hasFailed = () => new Promise(resolve => image.addEventListener('error', resolve, { once: true }));
  document.body.append(image);
  // The immediate pass runs here, before any mark exists, so only the timer can retry.
  window.dispatchEvent(new Event('online'));
  image.src = 'data:image/png,late';
  await hasFailed();
  expect(image.hasAttribute(MISSING)).toBe(true);
  const again = hasFailed();
  vi.runAllTimers();
  await again;
});
