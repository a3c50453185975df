/*
 * Draws underwear, swimwear and body hair straight onto the figure, without sleeves. The shapes
 * come from bodice and trousers, trimmed or striped with band; only the one-piece swimsuit has an
 * outline of its own with fixed points.
 */
import type { Figure } from './body';
import { fill, outline, solid, stroke, type Tone, tube, within } from './geometry';
import { CLOTH } from './palette';
import { bodice, trousers } from './tailor';

/**
 * Far wider than the trunk, so the garment's own shape sets its sides. A curve reaches half its
 * control offset: the top sags by 7, the bottom by 4.
 */
const band = (top: number, bottom: number) =>
  `M200 ${top}Q404 ${top + 14} 595 ${top}V${bottom}Q404 ${bottom + 8} 200 ${bottom}Z`;

const straps = (f: Figure, tone: Tone, y: number) =>
  fill(
    tube([
      [f.collar[0][0] - 16, f.collar[0][1] + 9, 4],
      [366, y + 6, 5],
    ]),
    tone.base,
  ) +
  fill(
    tube([
      [f.collar[1][0] + 16, f.collar[1][1] + 8, 4],
      [444, y + 5, 5],
    ]),
    tone.base,
  );

export const underwearTop = (f: Figure, tone: Tone) =>
  straps(f, tone, 470) +
  within(band(470, 562), solid(bodice(f, 'wide', 577, 1), tone, { dx: 9, dy: 0 })) +
  stroke('M346 540Q404 551 462 539', tone.shade, 5);

/**
 * The second pair of trousers only confines the waistband to the garment's width.
 */
export const underwearBottom = (f: Figure, tone: Tone) =>
  solid(trousers(f, { waist: 632, hem: f.male ? 826 : 790, ease: 2, flare: 2 }), tone, { dx: 10, dy: 2 }) +
  within(trousers(f, { waist: 632, hem: 800, ease: 2 }), fill(band(654, 676), tone.shade));

export const swimwear = (f: Figure, tone: Tone) => {
  if (f.male) {
    return solid(trousers(f, { waist: 636, hem: 846, ease: 7, flare: 12 }), tone, {
      dx: 10,
      dy: 2,
      inside: [700, 740, 780, 820].map(y => fill(band(y, y + 12), CLOTH.cream.base, 0.85)).join(''),
    });
  }
  const suit = outline([
    [340, 462, 1],
    [366, 450],
    [404, 472],
    [444, 449],
    [470, 461, 1],
    [474, 498],
    [462, 538],
    [455, 581],
    [468, 623],
    [482, 669, 1],
    [444, 690],
    [414, 756, 1],
    [388, 757, 1],
    [352, 691],
    [313, 671, 1],
    [328, 623],
    [346, 581],
    [342, 538],
    [331, 498],
  ]);
  return (
    straps(f, tone, 468) +
    solid(suit, tone, {
      dx: 10,
      dy: 2,
      inside: fill(band(590, 606), CLOTH.cream.base),
    })
  );
};

/**
 * Sine and remainder scatter the 26 hairs the same way each time, spreading wider as i grows, at
 * heights from 486 to 533.
 */
export const bodyHair = () =>
  Array.from({ length: 26 }, (_, i) => {
    const x = 404 + Math.sin(i * 2.4) * (8 + i * 1.1);
    const y = 486 + ((i * 37) % 48);
    return stroke(`M${x} ${y}q3 4 1 9`, '#3a2030', 1.5, 0.35);
  }).join('');
