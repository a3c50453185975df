/*
 * Checks how long introduceGoal() holds back the first words, with fake timers and a goal's card
 * whose promise never settles. So the words can come only through the time limit, and not because
 * the card has gone.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Scope } from '../../core/scope';
import type { EpisodePlay } from '../episode-play';
import { introduceGoal } from './begin-episode';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['a goal’s card that has come', true],
  ['no card that takes longer than a second, which then stays away', false],
])('the first words wait for %s', async (_, hasCome) => {
  let owner = new Scope();
  const dailyGoalsModal = {
    isOpen: () => hasCome,
    open: (_: boolean, given: Scope) => {
      // Keeps the scope that the card was given, to see later whether it was ended.
      owner = given;
      return new Promise(() => {});
    },
  };
  const partners = { user: { isFirstAppSession: true }, dailyGoalsManager: { dailyGoalsModal } };
  const whenIntroduced = introduceGoal({ state: {}, scope: new Scope(), partners } as object as EpisodePlay);
  const onWords = vi.fn();
  void whenIntroduced().then(onWords);
  // Still within the limit of 1000 ms, so both cases must wait.
  await vi.advanceTimersByTimeAsync(900);
  expect(onWords).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect([onWords.mock.calls.length, owner.isEnded]).toEqual(hasCome ? [0, false] : [1, true]);
});
