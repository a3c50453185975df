/*
 * Picks the goto of a switch case by the result of its check. The check runs first, then the cases
 * with a goto are tried in order for a strict match, next for a case without a value, and at last
 * one is drawn at random. An error is thrown when none has a goto.
 */
import type { StoryGoto, StoryStep, SwitchCase } from '../../../contracts/story-content';
import { log } from '../../core/log';
import type { CheckLogic } from './check-logic';
import type { IMemoryValueResolver } from './memory-bank';

/** Finds where a Check step leads. */
export class SwitchLogic {
  constructor(private readonly checkLogic: CheckLogic) {
    if (!checkLogic) throw new Error('SwitchLogic requires a CheckLogic instance to be passed in.');
  }

  computeDestinationBranch(
    { check, switch: cases = [] }: Pick<StoryStep, 'check' | 'switch'>,
    resolver: IMemoryValueResolver,
  ): StoryGoto {
    const result = this.checkLogic.evaluateCheckQuery(check, resolver);
    const namesMemories = typeof check?.value === 'object' && check.value?.type === 'variable[]';
    const usable = cases.filter(({ goto }) => goto);
    // When the check ranks a list of memories, a case names a memory and its current value is
    // compared: with a result of 7 and doubt and fear both at 7, the case listed first wins.
    const match = usable.find(
      ({ value }) =>
        value !== undefined && (namesMemories ? resolver.getCurrentValue(String(value)) : value) === result,
    );
    const chosen = match ?? usable.find(({ value }) => value === undefined);
    const goto = chosen?.goto ?? this._getRandomGotoValue(cases, usable);
    if (!goto) throw new Error(`Not valid switch data: ${JSON.stringify(cases)}`);
    return goto;
  }

  /** A story whose cases fit nothing goes on somewhere. */
  private _getRandomGotoValue(cases: SwitchCase[], usable: SwitchCase[]): StoryGoto | undefined {
    if (cases.length === 0) log.warn('[SwitchLogic._getRandomGotoValue] No switch cases found.');
    else if (usable.length === 0)
      log.warn('[SwitchLogic._getRandomGotoValue] No goto destinations found on any switch case.');
    return usable[Math.floor(Math.random() * usable.length)]?.goto;
  }
}
