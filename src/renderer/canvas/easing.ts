/**
 * Turns the elapsed share of a duration into the share of the way covered. A curve's parameter is
 * searched for along its time axis, then used to read the other axis.
 */
export type Easing = (progress: number) => number;

const HALVINGS = 24;

const onCurve = (t: number, first: number, second: number) =>
  3 * (1 - t) ** 2 * t * first + 3 * (1 - t) * t ** 2 * second + t ** 3;

/** The timing function that style sheets write as `cubic-bezier(x1, y1, x2, y2)`. */
export function cubicBezier(x1: number, y1: number, x2: number, y2: number): Easing {
  if (!(x1 >= 0 && x1 <= 1 && x2 >= 0 && x2 <= 1)) throw new Error('bezier x values must be in [0, 1] range');
  if (x1 === y1 && x2 === y2) return progress => progress;
  return progress => {
    if (progress === 0 || progress === 1) return progress;
    let low = 0;
    let high = 1;
    // With x1 and x2 in [0, 1], x never falls as t grows, so halving closes in on t, to within
    // 2^-24.
    for (let halving = 0; halving < HALVINGS; halving++) {
      const middle = (low + high) / 2;
      if (onCurve(middle, x1, x2) < progress) low = middle;
      else high = middle;
    }
    return onCurve((low + high) / 2, y1, y2);
  };
}

export const CSS_EASING = {
  linear: cubicBezier(0, 0, 1, 1),
  ease: cubicBezier(0.25, 0.1, 0.25, 1),
  'ease-in-out': cubicBezier(0.42, 0, 0.58, 1),
  'ease-in': cubicBezier(0.42, 0, 1, 1),
  'ease-out': cubicBezier(0, 0, 0.58, 1),
} as const;
