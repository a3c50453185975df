/** A place in the list: an item, and how far it reaches above the edge (negative: it begins below it). */
export interface Anchor {
  index: number;
  offset: number;
}

export interface Heights {
  /** Measured heights by position; 0 or nothing while unmeasured. */
  at(index: number): number;
  readonly count: number;
  /** The height that stands in for an unmeasured one. */
  readonly estimate: number;
}

/** The anchor after the content has moved by so many pixels. */
export function moveAnchor({ index, offset }: Anchor, delta: number, heights: Heights): Anchor {
  if (delta === 0) return { index, offset };
  let rest = offset + delta;

  if (rest < 0) {
    while (rest < 0 && index > 0 && heights.at(index - 1)) rest += heights.at(--index);
    if (rest < 0 && index > 0) {
      const steps = Math.min(index, Math.trunc(-rest / heights.estimate));
      index -= steps;
      rest += steps * heights.estimate;
    }
    return { index, offset: rest };
  }

  while (rest > 0 && index < heights.count && heights.at(index) && heights.at(index) < rest) {
    rest -= heights.at(index++);
  }
  if (index >= heights.count || !heights.at(index)) {
    const steps = Math.trunc(rest / heights.estimate);
    index += steps;
    rest -= steps * heights.estimate;
  }
  return { index, offset: rest };
}

export const isAfter = (one: Anchor, other: Anchor) =>
  one.index > other.index || (one.index === other.index && one.offset >= other.offset);
