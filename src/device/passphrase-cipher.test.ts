import { expect, test } from 'vitest';
import { decrypt, encrypt } from './passphrase-cipher';

test('a value comes back under its passphrase only', () => {
  const stored = encrypt('zoë@example.com', 'secret');
  expect(decrypt(stored, 'secret')).toBe('zoë@example.com');
  expect(() => decrypt(stored, 'other')).toThrow();
});

test('reads what earlier versions stored', () => {
  const stored = 'U2FsdGVkX1/gdnXbK6l0YwSwLOM08zEcSvVKgMhwXjmhVHjgnvcUD2NK991EurWf';
  expect(decrypt(stored, 'secret')).toBe('mina@example.com');
});
