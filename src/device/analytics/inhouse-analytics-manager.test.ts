/*
 * Checks that the in-house sender keeps few requests open at a time and still works through its
 * queue, using a fetch that stays pending until the test answers it.
 */
import { expect, test, vi } from 'vitest';
import { fakePhone } from '../testing/fake-phone';
import { InhouseAnalyticsManager } from './inhouse-analytics-manager';

test('leaves the app connections while the server hangs, and sends the rest once it answers', async () => {
  const answers: (() => void)[] = [];
  vi.stubGlobal('fetch', () => new Promise(resolve => answers.push(() => resolve(new Response()))));
  const analytics = new InhouseAnalyticsManager(fakePhone('ios').platform);
  for (let count = 0; count < 10; count++) analytics.logEvent('tick', {});
  expect(answers.length).toBeLessThan(6);
  // The list grows during the loop: each answer frees a place, the next request adds its own
  // answer, and the loop reaches that too. The pause lets the promise callbacks run first.
  for (const answer of answers) {
    answer();
    await new Promise(setImmediate);
  }
  expect(answers).toHaveLength(10);
  vi.unstubAllGlobals();
});
