/*
 * Checks that encryption can be reversed with the same passphrase, including a character outside
 * ASCII, that another passphrase is rejected, and that a fixed stored value stays readable.
 */
import { expect, test } from 'vitest';
import { decrypt, encrypt } from './passphrase-cipher';

test('a value comes back under its passphrase only', async () => {
  const stored = await encrypt('zoë@example.com', 'secret');
  expect(await decrypt(stored, 'secret')).toBe('zoë@example.com');
  await expect(decrypt(stored, 'other')).rejects.toThrow();
});

test('reads what earlier versions stored', async () => {
  const stored = 'U2FsdGVkX1/gdnXbK6l0YwSwLOM08zEcSvVKgMhwXjmhVHjgnvcUD2NK991EurWf';
  expect(await decrypt(stored, 'secret')).toBe('mina@example.com');
});
