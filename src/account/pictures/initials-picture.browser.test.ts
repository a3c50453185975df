/*
 * Checks the choice of initials as text, and the drawn picture by counting its pixels.
 */
import { expect, test } from 'vitest';
import { generateDefaultProfilePic, initialsOf } from './initials-picture';

// The capital of `ß` is two letters, a leading bracket is dropped while its word stays, and an
// emoji made of two code units counts as one letter.
test.each([
  ['Mara Jo Quill', 'MJ'],
  ['  zoë ', 'Z'],
  ['ß', 'SS'],
  ['Anna (she / her) Lee', 'AL'],
  ['(she)', 'S'],
  ['🦊 fox', '🦊F'],
])('the initials of %s are %s', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
});

/**
 * Gives the colours of the leftmost column, which the letters should not reach, and the number of
 * rows holding at least one pure white pixel.
 */
async function pixelsOf(url: string) {
  const image = new Image();
  image.src = url;
  await image.decode();
  const context = new OffscreenCanvas(256, 256).getContext('2d')!;
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, 256, 256);
  const colours = new Set<string>();
  let height = 0;
  for (let y = 0; y < 256; y++) {
    let isWritten = false;
    for (let x = 0; x < 256; x++) {
      const [red, green, blue] = data.slice((y * 256 + x) * 4, (y * 256 + x) * 4 + 3);
      if (red === 255 && green === 255 && blue === 255) isWritten = true;
      if (x === 0) colours.add(`${red},${green},${blue}`);
    }
    if (isWritten) height++;
  }
  return { background: [...colours], height };
}

test('the initials stand in white on the colour, a single one larger', async () => {
  const one = await pixelsOf(await generateDefaultProfilePic('Zoë', '#AA47BC'));
  const two = await pixelsOf(await generateDefaultProfilePic('Mara Jo', '#AA47BC'));
  expect(one.background).toEqual(['170,71,188']);
  // One initial is drawn at 160 px and two at 112 px, a ratio of about 1.43; the check allows a
  // difference below 0.05.
  expect(one.height / two.height).toBeCloseTo(10 / 7, 1);
  expect(two.height).toBeGreaterThan(60);
  await expect(generateDefaultProfilePic('  ')).rejects.toThrow('no initials');
});
