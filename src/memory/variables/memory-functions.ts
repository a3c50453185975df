/**
 * Evaluates the comparisons and extremes of story conditions through objects that refuse a wrong
 * number of arguments before calling their function. The order functions and Min and Max share one
 * rule for ordering, so a pair of values ranks alike in either; equality instead compares
 * strictly, without conversion.
 */
type Evaluate = (...values: never[]) => unknown;

/** A function that conditions name. */
export class MemoryValueFunction {
  constructor(
    readonly name: string,
    readonly func: Evaluate,
    /** They document the function; only their number is enforced. */
    readonly expectedArguments: readonly string[],
  ) {
    // The keys become the word in the message. An empty name is refused like a missing one,
    // whereas an empty argument list passes, since an array is truthy.
    for (const [part, value] of Object.entries({ name, func, expectedArguments })) {
      if (!value) throw new Error(`MemoryValueFunction requires a valid ${part} to be passed in.`);
    }
  }

  get argumentCount() {
    return this.expectedArguments.length;
  }

  evaluate(values: readonly unknown[]): unknown {
    if (values.length !== this.argumentCount) {
      const kinds = JSON.stringify(values.map(value => typeof value));
      throw new Error(
        `MemoryValueFunction ${this.name} requires [${this.expectedArguments.join(',')}] as arguments, but ${kinds} were passed in.`,
      );
    }
    return this.func(...(values as never[]));
  }
}

/** Lists and records have no place in an order. */
const toNumber = (value: unknown) =>
  typeof value === 'object' && value !== null ? Number.NaN : Number(value);

/** Two texts are ordered as texts, everything else as numbers. */
const ordered =
  (isInOrder: (left: number | string, right: number | string) => boolean) =>
  (left: unknown, right: unknown): boolean =>
    typeof left === 'string' && typeof right === 'string'
      ? isInOrder(left, right)
      : isInOrder(toNumber(left), toNumber(right));

/**
 * A list, a record or undefined becomes NaN, and a comparison with NaN is false, so neither order
 * holds for it. As texts '10' < '9' is true; '10' against the number 9 compares 10 with 9 and is
 * false.
 */
const isGreater = ordered((left, right) => left > right);
const isLess = ordered((left, right) => left < right);

/** Of equal values the first counts. */
const extreme = (start: number, isBetter: typeof isGreater) => (values: unknown) => {
  // A single value counts as a list of one, and undefined as an empty list, which has no extreme.
  const list = Array.isArray(values) ? values : [values].filter(value => value !== undefined);
  if (list.length === 0) return undefined;
  return list.reduce((best, value) => (isBetter(value, best) ? value : best), start);
};

const ANY = ['any', 'any'];
const NUMBERS = ['number', 'number'];
const LIST = ['number[]'];

export const MemoryFunctions = {
  Equal: new MemoryValueFunction('equal', (left, right) => left === right, ANY),
  NotEqual: new MemoryValueFunction('notEqual', (left, right) => left !== right, ANY),
  Greater: new MemoryValueFunction('greater', isGreater, NUMBERS),
  AtLeast: new MemoryValueFunction(
    'atLeast',
    ordered((left, right) => left >= right),
    NUMBERS,
  ),
  Less: new MemoryValueFunction('less', isLess, NUMBERS),
  AtMost: new MemoryValueFunction(
    'atMost',
    ordered((left, right) => left <= right),
    NUMBERS,
  ),
  Min: new MemoryValueFunction('min', extreme(Number.POSITIVE_INFINITY, isLess), LIST),
  Max: new MemoryValueFunction('max', extreme(Number.NEGATIVE_INFINITY, isGreater), LIST),
};
