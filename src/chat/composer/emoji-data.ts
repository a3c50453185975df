/**
 * Loads the emojis by group on first use, without those too new for older phones, and searches
 * them by name. The loaded groups are kept for later calls; a failed import leaves them unset, so
 * the next call tries again.
 */
export interface Emoji {
  native: string;
  name: string;
}

export interface EmojiGroup {
  name: string;
  emojis: Emoji[];
}

/** Older phones have no pictures for newer ones. */
const NEWEST_VERSION = 13;

let groups: EmojiGroup[] | undefined;

export async function loadEmojis() {
  groups ??= (await import('unicode-emoji-json/data-by-group.json')).default.map(group => ({
    name: group.name,
    emojis: group.emojis
      .filter(({ emoji_version }) => Number(emoji_version) <= NEWEST_VERSION)
      .map(({ emoji, name }) => ({ native: emoji, name })),
  }));
  return groups;
}

/** Names that begin with the words come first. */
export function searchEmojis(all: EmojiGroup[], words: string) {
  // Names have spaces where the typed words have underscores: "thumbs_up" looks for "thumbs up".
  const wanted = words.toLowerCase().replaceAll('_', ' ');
  return all
    .flatMap(group => group.emojis)
    .filter(({ name }) => name.includes(wanted))
    .sort((one, other) => Number(other.name.startsWith(wanted)) - Number(one.name.startsWith(wanted)));
}
