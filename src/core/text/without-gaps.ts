/** Also letters that nobody sees, such as the zero-width space. */
const INK = /[^\s\p{Default_Ignorable_Code_Point}\u2800]/u;

/** Leaves one of several empty lines in a row: they would push everybody else's texts off the screen. */
export const withoutGaps = (text: string) =>
  text
    .split('\n')
    .filter((line, index, lines) => INK.test(line) || (index > 0 && INK.test(lines[index - 1]!)))
    .join('\n');
