/** Turns what a writer types into what a reader sees: curly quotes, an ellipsis, emphasis, the player's name. */
export function typeset(text: string): string {
  return text
    .replace(/(^|[\s(*—])"/g, '$1“')
    .replaceAll('"', '”')
    .replace(/(^|[\s(*—“])'(?=\w)/g, '$1‘')
    .replaceAll("'", '’')
    .replaceAll('...', '…')
    .replaceAll('{me}', '<PLAYER_NAME>')
    .replace(/\*([^*]+)\*/g, '<i>$1</i>');
}
