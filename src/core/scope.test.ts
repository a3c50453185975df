/*
 * Ends a scope with an inner scope, a failing end and a later one, to see that each still gets its
 * turn.
 */
import { expect, it, vi } from 'vitest';
import { Scope } from './scope';

it('ends all that it owns, whatever fails at that', () => {
  // The scope rethrows in a microtask, which would fail the test run; the mock holds that function
  // back until `toThrow` calls it below.
  const reports = vi.spyOn(globalThis, 'queueMicrotask').mockImplementation(() => {});
  const ended: string[] = [];
  const scope = new Scope();
  scope.inner().add(() => ended.push('part'));
  scope.add(() => {
    throw new Error('The element is gone.');
  });
  scope.add(() => ended.push('whole'));
  scope.end();
  expect(ended).toEqual(['part', 'whole']);
  expect(reports.mock.calls[0]![0]).toThrow('The element is gone.');
});
