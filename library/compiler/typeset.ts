/** Curly quotes and an ellipsis for what a writer types. A quote after "*" opens only where emphasis begins. */
export function typesetQuotes(text: string): string {
  return text
    .replace(/(^|[\s(—])(\*?)"/g, '$1$2“')
    .replaceAll('"', '”')
    .replace(/(^|[\s(—“])(\*?)'(?=\w)/g, '$1$2‘')
    .replaceAll("'", '’')
    .replaceAll('...', '…');
}

/** Readable on the light bubbles and on the dark ones. */
const COLOURS: Record<string, string> = {
  amber: '#c27a10',
  coral: '#d9573a',
  rose: '#c94f6d',
  teal: '#21808a',
};

/** Turns a line of a script into what a reader sees: also with emphasis, colours and the player's name. */
export const typeset = (text: string, onUnknownColour: (colour: string) => void) =>
  typesetQuotes(text)
    .replaceAll('{me}', '<PLAYER_NAME>')
    .replace(/\*([^*]+)\*/g, '<i>$1</i>')
    .replace(/\{([^{}|]+)\|(\w+)\}/g, (_, words: string, colour: string) => {
      if (!COLOURS[colour]) onUnknownColour(colour);
      return `<c=${COLOURS[colour]}>${words}</c>`;
    });
