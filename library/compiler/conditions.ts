/*
 * Evaluates the conditions of compiled steps against a plain record of memories. `decide` runs a
 * Check step through `evaluate` and picks the case that fits, while `remember` applies a Remember
 * step by changing the record it is given. Nothing is kept between calls, so the caller owns the
 * memories and has to pass the same record on from step to step.
 */
import type {
  CheckCondition,
  MemoryBankBlueprint,
  MemoryValue,
  StoryGoto,
  StoryStep,
} from '../../contracts/story-content';

export type Memories = Readonly<Record<string, MemoryValue>>;

export const firstMemories = (blueprint: MemoryBankBlueprint): Record<string, MemoryValue> =>
  Object.fromEntries(Object.entries(blueprint).map(([name, { defaultValue }]) => [name, defaultValue]));

/** The memories that a condition reads. */
export function memoriesOf({ variable, value }: CheckCondition): string[] {
  // One operand may be a single name or a list of names; wrapping and flattening treats both
  // alike. Literal values read no memory.
  const operands = typeof value === 'object' ? [value.variable].flat() : [];
  return variable === undefined ? operands : [variable, ...operands];
}

/**
 * The result depends on the check: a number for a list of memories, the memory itself if there is
 * nothing to compare it with, and otherwise true or false.
 */
export function evaluate({ operator, variable, value }: CheckCondition, memories: Memories): MemoryValue {
  if (typeof value === 'object' && value.type === 'variable[]') {
    const numbers = value.variable.map(name => Number(memories[name]));
    return operator === 'min' ? Math.min(...numbers) : Math.max(...numbers);
  }
  const left = memories[variable!]!;
  if (value === undefined) return left;
  const right = typeof value === 'object' ? memories[value.variable as string]! : value;
  switch (operator) {
    case 'notEqual':
      return left !== right;
    case 'greater':
      return left > right;
    case 'atLeast':
      return left >= right;
    case 'less':
      return left < right;
    case 'atMost':
      return left <= right;
    default:
      return left === right;
  }
}

/** Where a Check step leads. */
export function decide({ check, switch: cases = [] }: StoryStep, memories: Memories): StoryGoto | undefined {
  const result = evaluate(check!, memories);
  // For a lowest or highest, cases name memories and are compared by what these hold. On a tie the
  // first case listed wins.
  const isExtreme = check!.operator === 'min' || check!.operator === 'max';
  const chosen = cases.find(
    ({ value }) => value !== undefined && (isExtreme ? memories[String(value)] : value) === result,
  );
  // The case without a value counts only when no other fits, wherever it stands in the list.
  return (chosen ?? cases.find(({ value }) => value === undefined))?.goto;
}

/** Does what a Remember step says to memories that exist. */
export function remember({ action }: StoryStep, memories: Record<string, MemoryValue>): void {
  // A "view" only shows a memory and changes nothing, and a name that isn't in the record is not
  // added.
  if (!action || action.type === 'view' || !Object.hasOwn(memories, action.variable)) return;
  const { type, variable, value } = action;
  if (type === 'set') memories[variable] = value;
  else memories[variable] = Number(memories[variable]) + (type === 'increase' ? 1 : -1) * Number(value);
}
