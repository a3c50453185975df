/** Curly quotes and an ellipsis for what a writer types. */
export function typesetQuotes(text: string): string {
  return text
    .replace(/(^|[\s(*—])"/g, '$1“')
    .replaceAll('"', '”')
    .replace(/(^|[\s(*—“])'(?=\w)/g, '$1‘')
    .replaceAll("'", '’')
    .replaceAll('...', '…');
}

/** Turns a line of a script into what a reader sees: also with emphasis and the player's name. */
export const typeset = (text: string) =>
  typesetQuotes(text)
    .replaceAll('{me}', '<PLAYER_NAME>')
    .replace(/\*([^*]+)\*/g, '<i>$1</i>');
