const LETTERS = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';
const DIGITS = '123456789';
const SPECIAL = '!@#_%^';

/** A whole number below `limit`, each equally likely, that nobody can foresee. */
function secureInt(limit: number): number {
  const unbiased = 256 - (256 % limit);
  for (;;) {
    const [byte = 0] = crypto.getRandomValues(new Uint8Array(1));
    if (byte < unbiased) return byte % limit;
  }
}

const draw = (characters: string, count: number) =>
  Array.from({ length: count }, () => characters.charAt(secureInt(characters.length)));

/** The password of an account whose owner never sees it: 9 letters, 9 digits and 2 special characters. */
export function generatePass(): string {
  const characters = [...draw(LETTERS, 9), ...draw(DIGITS, 9), ...draw(SPECIAL, 2)];
  let password = '';
  while (characters.length) password += characters.splice(secureInt(characters.length), 1)[0];
  return password;
}
