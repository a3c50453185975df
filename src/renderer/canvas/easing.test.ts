/*
 * Compares the named curves with expected values to four decimals, and checks which control points
 * are refused.
 */
import { describe, expect, it } from 'vitest';
import { CSS_EASING, cubicBezier } from './easing';

describe('easing curves', () => {
  it.each([
    ['linear', 0.37, 0.37],
    ['ease', 0.5, 0.8024],
    ['ease-in-out', 0.5, 0.5],
    ['ease-out', 0.25, 0.3781],
    ['ease-out', 0.75, 0.9065],
  ] as const)('%s at %f', (name, progress, eased) => {
    // The middle of 'ease-in-out' stays at 0.5 because its control points mirror each other.
    expect(CSS_EASING[name](progress)).toBeCloseTo(eased, 4);
    expect([CSS_EASING[name](0), CSS_EASING[name](1)]).toEqual([0, 1]);
  });

  it('refuses control points that lie outside the time', () => {
    expect(() => cubicBezier(1.2, 0, 0.5, 1)).toThrow('bezier x values must be in [0, 1] range');
    // Only the x values are bounded: a y1 of 1.5 is accepted.
    expect(cubicBezier(0.2, 1.5, 0.5, 1)(0.5)).toBeGreaterThan(0.5);
  });
});
