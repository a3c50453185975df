/*
 * Applies a Remember step to a memory bank and returns a result with one change report. A step is
 * checked first, then either replaces the modes in which a memory shows or runs an operator on its
 * value. The old state is read before the bank is written and the new state after, because the
 * report compares the two.
 */
import type { MemoryValue } from '../../../contracts/story-content';
import { log } from '../../core/log';
import type { Memory } from './memory';
import type { MemoryBank } from './memory-bank';
import { type ChangedMemory, MemoryChangeReport, type RememberResult } from './remember-result';

export const RememberTypes = {
  SET: 'set',
  INCREASE: 'increase',
  DECREASE: 'decrease',
  VIEW: 'view',
} as const;

/** A step as files may hold it, also a broken one. */
export interface RememberStep {
  action?: { type?: string; variable: string; value?: unknown };
}

// Operands of the wrong kind give a value that the memory refuses.
const OPERATORS = new Map<string, (current: never, value: never) => unknown>([
  [RememberTypes.SET, (_: unknown, value: unknown) => value],
  [RememberTypes.INCREASE, (current: number, value: number) => current + value],
  [RememberTypes.DECREASE, (current: number, value: number) => current - value],
]);

const result = (
  success: boolean,
  message: string,
  memory?: ChangedMemory,
  before?: MemoryValue | string[],
): RememberResult => ({ success, changes: [new MemoryChangeReport(success, memory, before, message)] });

/**
 * Copies the fields out, so that a later write to the memory leaves the report as it is. Fields in
 * change replace the copies.
 */
const afterChange = (memory: Memory, change: Partial<ChangedMemory> = {}): ChangedMemory => {
  const { key, type, value, displayName, icon, defaultChangeDescription, showIn } = memory;
  return { key, type, value, displayName, icon, defaultChangeDescription, showIn, ...change };
};

/** Carries out Remember steps. Bad steps are refused with a report; they never stop the story. */
export class RememberLogic {
  remember(step: RememberStep | undefined, bank: MemoryBank): RememberResult {
    const action = step?.action;
    if (!action) {
      log.error('[RememberLogic] rememberValue missing action data');
      return result(false, step ? 'Missing action data' : 'Invalid Step');
    }
    const { type, variable, value } = action;
    if (bank.get(variable) === undefined) {
      log.error(
        '[RememberLogic] tried to remember a non-existent memory. Memories must be defined before use.',
      );
      return result(false, `Memory ${variable} not found`);
    }
    const memory = bank.getMemory(variable);
    if (memory && type === RememberTypes.VIEW) return this.changeVisibility(memory, value, bank);
    const before = memory?.value;
    // Both operands need the same kind. Without this test 'Ann' increased by the number 3 would
    // become 'Ann3', which a text memory accepts.
    if (!memory || before === undefined || typeof before !== typeof value) {
      const message = `Memory ${variable} has invalid value. No action performed`;
      return result(false, message, memory && afterChange(memory));
    }
    const operate = this.operator(type) as (current: unknown, value: unknown) => unknown;
    // With 2 increased by 3 the bank takes 5. The memory may still refuse the result: false + true
    // is 1, no boolean, so the value stays and the report shows no change.
    bank.set(variable, operate(before, value));
    return result(true, memory.defaultChangeDescription, afterChange(memory), before);
  }

  private operator(type: string | undefined) {
    const known = OPERATORS.get(String(type).toLowerCase());
    if (known) return known;
    log.error(`[RememberLogic] Unknown operator: ${type}. Returning SET operator to prevent crash.`);
    return OPERATORS.get(RememberTypes.SET);
  }

  private changeVisibility(memory: Memory, value: unknown, bank: MemoryBank) {
    const before = bank.getVisibility(memory.key);
    // A lone mode and a list of modes both end up as a flat list; without a value it is empty.
    const modes = [value].flat().filter(mode => typeof mode === 'string');
    bank.setVisibility(memory.key, modes);
    // The type 'view' keeps the report from computing a delta, even for a number.
    const changed = afterChange(memory, { type: 'view', value: modes });
    return result(true, memory.defaultChangeDescription, changed, before);
  }
}
