/*
 * Prepares backgrounds for a picker by shortening labels, dropping repeats, sorting and searching.
 */
import type { EngineBackground, EngineLocation } from '../../../../contracts/engine/creation';

/**
 * Takes off one prefix at the start, so "Ext_Park" becomes "Park"; the case must match.
 */
export const removePrefixFromBackgroundLabel = (label: string) => label.replace(/^(Int|Ext)_/, '');

/** Each background once, the book's own places first and the newest of those in front. */
export function listBackgrounds(backgrounds: EngineBackground[], locations: EngineLocation[]) {
  // A background with no place in the book gets -1 and sorts behind locations 7 and 9, of which 9
  // comes first.
  const locationOf = ({ id }: EngineBackground) =>
    locations.find(({ backgroundId }) => backgroundId === id)?.id ?? -1;
  return backgrounds
    .filter(({ id }, index) => backgrounds.findIndex(other => other.id === id) === index)
    .sort((one, other) => locationOf(other) - locationOf(one));
}

export const matchesSearch = ({ label }: EngineBackground, search: string) =>
  Boolean(label) && label.toLowerCase().includes(search.toLowerCase());
