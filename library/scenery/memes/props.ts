/*
 * Builds the recurring objects of the meme scenes as pieces of SVG text. Each helper borrows the
 * caller's painter, which keeps the gradients and clips that the piece refers to, so the text
 * belongs in that painter's picture only. Within a piece, later parts cover earlier ones. Shelves
 * and book piles also take numbers from the painter's random sequence, so adding or moving one
 * changes the random details drawn after it.
 */
import { mix, type Painter, type Point } from '../painter';

const COLOURS = ['rose', 'teal', 'amber', 'coral', 'glass', 'cream', 'mauve'];
const OUTLINE = 'stroke="#17132b" stroke-width="5" stroke-linejoin="round"';

/** A speech bubble around a caption's place, with a tail from one of its points to the speaker. */
export function bubble(p: Painter, [x, y, w, h]: number[], [fromX, fromY]: Point, to: Point) {
  // The tail's root is two points beside `from`, which should lie inside the box so that the root
  // disappears in it.
  const tail = p.poly([[fromX - 34, fromY - 14], [fromX + 34, fromY + 14], to]);
  const shapes = (extra: string) =>
    p.path(tail, '#fffaf0', extra) + p.rect(x!, y!, w!, h!, '#fffaf0', `rx="44" ${extra}`);
  // Box and tail are first drawn with a stroke of 10 and then again without one. The second pass
  // covers the stroke's inner half and the seam between them, leaving one joint outline 5 wide.
  return shapes(OUTLINE.replace('"5"', '"10"')) + shapes('');
}

export const rays = (p: Painter, [x, y]: Point, colour: string, alpha: number, count = 14) =>
  p.times(count, i => {
    const at = (turn: number): Point => {
      // Each ray fills half of its share of the circle: with 14 rays it spans about 12.9 degrees
      // and is followed by an equal gap.
      const angle = ((i + turn) / count) * 2 * Math.PI;
      return [x + Math.cos(angle) * 1600, y + Math.sin(angle) * 1600];
    };
    return p.path(p.poly([[x, y], at(0), at(0.5)]), colour, `opacity="${alpha}"`);
  });

export const sparkle = (p: Painter, x: number, y: number, r: number, colour = 'cream') =>
  p.path(`M${x} ${y - r}q0 ${r} ${r} ${r}q${-r} 0 ${-r} ${r}q0 ${-r} ${-r} ${-r}q${r} 0 ${r} ${-r}Z`, colour);

/** A board with books or packets of about this width on it. */
export function shelf(p: Painter, x: number, y: number, w: number, each: number, tall: number, tone: string) {
  const goods = p.times(Math.floor(w / each), i => {
    const [left, h] = [x + i * each + 2, tall * p.rnd(0.7, 1)];
    const label = p.rect(left + 4, y - h * 0.7, each - 13, h * 0.18, 'cream', 'opacity=".45"');
    return p.rect(left, y - h, each - 5, h, mix(p.pick(COLOURS), tone, 0.35), 'rx="4"') + label;
  });
  return goods + p.rect(x - 10, y, w + 20, 18, mix(tone, 'ink', 0.45));
}

export const bookPile = (p: Painter, x: number, y: number, count: number) =>
  p.times(count, i => {
    const [left, top] = [x + p.rnd(-14, 14), y - (i + 1) * 38];
    return (
      p.rect(left, top, 170, 38, COLOURS[i % 5]!, 'rx="7"') + p.rect(left + 22, top + 8, 148, 22, 'cream')
    );
  });

export const paperRoll = (p: Painter, x: number, y: number) =>
  p.path(`M${x - 54} ${y}v96a54 18 0 0 0 108 0v-96Z`, p.across('#fffaf0', 'mist')) +
  p.oval(x, y, 54, 18, '#ffffff') +
  p.oval(x, y, 19, 7, '#b98a6a');

export const pine = (p: Painter, x: number, y: number, h: number) =>
  p.times(3, i => {
    // Three tiers from the ground upwards, each narrower and overlapping the last. For a height of
    // 100 the lowest reaches from 55 down to 0, the highest from 99 to 60.
    const [top, w] = [y - h * (0.55 + i * 0.22), h * (0.3 - i * 0.07)];
    const bottom = top + h * 0.55 - i * h * 0.08;
    const d = p.poly([
      [x, top],
      [x + w, bottom],
      [x - w, bottom],
    ]);
    return p.lit(d, mix('deep', 'teal', i * 0.25), '#ffffff', 5, 7);
  });

/** A cat curled up on the line `y`, 300 wide before it is scaled. */
export const cat = (p: Painter, x: number, y: number, scale: number, fur: string) =>
  p.group(
    { move: `translate(${x} ${y}) scale(${scale})` },
    p.path('M-90 0Q-110 -150 40 -150Q170 -150 160 0Z', fur),
    p.line('M30 -146v34M70 -142l-6 32M108 -124l-14 26', mix(fur, 'plum', 0.3), 12),
    p.line('M150 -20Q130 14 10 -8', mix(fur, 'cream', 0.35), 34),
    p.path('M-150 -110L-146 -186L-96 -146H-60L-12 -186L-8 -110Z', mix(fur, 'plum', 0.12)),
    p.oval(-79, -88, 80, 66, mix(fur, 'cream', 0.2)),
    p.line('M-126 -94q15 14 30 0M-62 -94q15 14 30 0M-95 -60q8 10 16 -2q8 12 16 2', 'ink', 5),
    p.oval(-79, -71, 8, 6, 'rose'),
  );
