/*
 * Checks which first names the registration schema accepts, with a valid last name and email
 * address held fixed so that the first name alone decides.
 */
import { expect, test } from 'vitest';
import { registrationSchema } from './validation';

test.each([
  ['Marta', true],
  ['Mary Ann', true],
  ['Lindström', true],
  ['Okafor-Lind', true],
  ['O’Neill', true],
  ['Юлия', true],
  ['Li', true],
  ['L', false],
  ['-Lind', false],
  ['Ma<b>', false],
])('a writer may be called %s: %s', (firstName, isAllowed) => {
  const result = registrationSchema.safeParse({ firstName, lastName: 'Marsh', email: 'a@b.example' });
  expect(result.success).toBe(isAllowed);
});
