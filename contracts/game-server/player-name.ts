/**
 * What tells one player's name from another's: neither letter case, kinds of blanks and hyphens, nor letters
 * that nobody sees. Empty for a name that shows nothing.
 */
export const nameKey = (name: string) =>
  name
    .normalize('NFKC')
    .replace(/[\p{Format}\p{Default_Ignorable_Code_Point}\u2800]|(?!\s)\p{Control}/gu, '')
    .replace(/\p{Dash}/gu, '-')
    .replace(/\s+/g, ' ')
    .trim()
    .toLowerCase();
