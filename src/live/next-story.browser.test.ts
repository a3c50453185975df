/*
 * Checks which background images count as a cover, and how long a step stays for its text.
 */
import { expect, it } from 'vitest';
import { coverAddress } from './leaderboard/next-story';
import { autoAdvanceDelay } from './story/auto-advance-delay';

const HOST = 'https://app.example/images';

// The fourth address begins like the host's, but its dots lead out of the images folder to
// /game/a.
it.each([
  [`url(${HOST}/covers/a.webp)`, `${HOST}/covers/a.webp`],
  [`url("${HOST}/covers/a.webp")`, `${HOST}/covers/a.webp`],
  ['url(/images/covers/a.webp)', `${HOST}/covers/a.webp`],
  [`url(${HOST}/../game/a)`, undefined],
  ['url(https://elsewhere.example/images/a.webp)', undefined],
  [`url(${HOST}/a.webp), url(https://elsewhere.example/b)`, undefined],
  [null, undefined],
])('the cover of %s', (image, address) => {
  expect(coverAddress(image, HOST)).toBe(address);
});

it('times a step by the length of its shown text', () => {
  // Tags don't count: 49 letters with theirs make 56 characters, yet still get 3000.
  const texts = [49, 50, 110, 111].map(length => `<b>${'a'.repeat(length)}</b>`);
  expect([...texts, undefined].map(autoAdvanceDelay)).toEqual([3000, 5000, 5000, 6000, 5000]);
});
