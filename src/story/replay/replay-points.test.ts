/*
 * Checks which save points are offered for a replay, with threads written as short lines of branch
 * names.
 */
import { expect, it } from 'vitest';
import type { EngineSavePoint } from '../../../contracts/engine/threads';
import { pickPoints } from './replay-points';

const choice = (scene: string, texts = ['Well?']) => ({
  id: 1,
  scene,
  steps: texts.map(text => ({ type: 'Choice' as const, text })),
});
/**
 * Three branches can't be offered: "plain" isn't among the choice indices, "lost" names a scene
 * that doesn't exist, and "bare" has no steps.
 */
const content = {
  scenes: { pier: { alias: 'pier' } } as never,
  branches: {
    a: choice('pier'),
    b: choice('pier'),
    plain: choice('pier'),
    lost: choice('gone'),
    bare: choice('pier', []),
  },
  choice_indices: ['a', 'b', 'lost', 'bare'],
};

// A "!" marks a final save point; the numbers are places in the thread.
it.each([
  ['', undefined, []],
  ['intro b a b b', 0, [1, 2]],
  ['intro! a! intro', 2, []],
  ['plain lost bare a', undefined, [3]],
])('the save points "%s" give the start %s and the choices %j', (names, start, choices) => {
  // In "intro b a b b" the start is 0 and the choices are 1 and 2; the later visits to b are
  // dropped.
  const points = names.split(' ').map((name, stepIndex) => ({
    branchName: name.replace('!', ''),
    isFinal: Number(name.endsWith('!')),
    stepIndex,
  }));
  const picked = pickPoints(points as EngineSavePoint[], content);
  expect(picked.start?.stepIndex).toBe(start);
  expect(picked.choices.map(({ point }) => point.stepIndex)).toEqual(choices);
});
