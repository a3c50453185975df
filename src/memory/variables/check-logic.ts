import type { CheckCondition } from '../../../contracts/story-content';
import type { IMemoryValueResolver } from './memory-bank';
import { MemoryFunctions } from './memory-functions';

const FUNCTIONS = Object.values(MemoryFunctions);

/** What conditions may hold in place of a plain value. */
interface Reference {
  type?: string;
  variable?: unknown;
  value?: unknown;
}

const isReference = (value: unknown): value is Reference => typeof value === 'object' && value !== null;

/** Evaluates conditions over memories. */
export class CheckLogic {
  /** A boolean for comparisons, a number for extremes, the left operand itself without a value to compare. */
  evaluateCheckQuery(condition: CheckCondition | undefined, resolver: IMemoryValueResolver): unknown {
    if (!condition) throw new Error('CheckLogic requires a condition to be passed in.');
    if (!resolver) throw new Error('CheckLogic requires a MemoryValueResolver instance to be passed in.');
    const { operator, variable, value } = condition;
    const chosen = FUNCTIONS.find(({ name }) => name === operator) ?? MemoryFunctions.Equal;
    if (chosen.argumentCount === 1) return chosen.evaluate([this.argument(value, resolver)]);
    const left = variable === undefined ? undefined : resolver.getCurrentValue(variable);
    if (value === undefined) return left;
    const isName = isReference(value) && value.type === 'variable' && typeof value.variable === 'string';
    return chosen.evaluate([left, isName ? resolver.getCurrentValue(value.variable as string) : value]);
  }

  private argument(value: unknown, resolver: IMemoryValueResolver): unknown {
    if (!isReference(value)) return value;
    const names = [value.variable].flat() as string[];
    if (value.type === 'variable[]') return names.map(name => resolver.getCurrentValue(name));
    return value.type === 'variable' ? resolver.getCurrentValue(String(value.variable)) : value.value;
  }
}
