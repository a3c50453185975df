import { expect, test } from 'vitest';
import { accessibilityFaults } from './driver/inspect';
import { roomPhone } from './driver/room-phones';
import { tour } from './driver/tour';
import { openStandIn } from './journey';

test('every screen fits the smallest phone, and axe-core finds nothing serious on it', async () => {
  const standIn = await openStandIn({ community: true });
  const phone = await roomPhone(standIn, 'Robin', {
    context: { viewport: { width: 320, height: 568 }, deviceScaleFactor: 1, reducedMotion: 'reduce' },
  });
  await tour(phone, async name => {
    // A screen that still fades in has no contrast yet.
    await expect.poll(() => accessibilityFaults(phone), { message: name, interval: 500 }).toEqual([]);
    expect(await phone.page.evaluate(() => document.documentElement.scrollWidth), name).toBe(320);
  });
});
