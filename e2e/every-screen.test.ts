/*
 * Takes one phone, 320 pixels wide, through the screens of `tour` and checks each while it shows:
 * no accessibility faults, no sideways scrolling and no written text without a direction. The
 * reader's own name is among those texts, beside the community's names and the library's titles
 * and descriptions.
 */
import { expect, test } from 'vitest';
import { everybody } from '../services/community/people';
import { sampleLibrary } from '../services/sample-library';
import { accessibilityFaults, textsWithoutDirection } from './driver/inspect';
import { roomPhone } from './driver/room-phones';
import { tour } from './driver/tour';
import { openStandIn } from './journey';

const NAME = 'Robin';
const written = [
  NAME,
  ...everybody.map(({ name }) => name),
  ...sampleLibrary().flatMap(({ record }) => [record.title, record.description]),
];

test('every screen fits the smallest phone and texts of any direction, and axe-core finds nothing serious on it', async () => {
  const standIn = await openStandIn({ community: true });
  const phone = await roomPhone(standIn, NAME, {
    context: { viewport: { width: 320, height: 568 }, deviceScaleFactor: 1, reducedMotion: 'reduce' },
  });
  await tour(phone, async name => {
    // A screen that still fades in has no contrast yet.
    await expect.poll(() => accessibilityFaults(phone), { message: name, interval: 500 }).toEqual([]);
    // A scroll width above the viewport's 320 pixels means that something sticks out sideways.
    expect(await phone.page.evaluate(() => document.documentElement.scrollWidth), name).toBe(320);
    expect(await textsWithoutDirection(phone, written), name).toEqual([]);
  });
});
