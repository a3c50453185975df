/**
 * Converts names between cases; this one raises the first character and leaves the rest, so "aBC"
 * gives "ABC" and an empty text stays empty.
 */
export const startUpperCase = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const startLowerCase = (text: string) => text.charAt(0).toLowerCase() + text.slice(1);

/** "StoryCover" is "story_cover". */
export const toUnderscore = (text: string) =>
  text
    .replace(/[A-Z]/g, letter => `_${letter}`)
    .replace(/^_/, '')
    .toLowerCase();
