/*
 * Keeps up to 200 prepared character views in one map for the whole module, found by a key made
 * from the look.
 */
import type { CharacterView } from '../../../contracts/engine/creation';
import type { CharacterProperties } from '../../../contracts/story-content';

const MOST_VIEWS = 200;
const views = new Map<string, CharacterView>();

/** Equal looks give equal keys, whatever the order of their properties. */
export const generateCacheKey = (properties: CharacterProperties) =>
  JSON.stringify(
    Object.fromEntries(Object.entries(properties).sort(([one], [other]) => (one < other ? -1 : 1))),
  );

export const getCharacterViewFromCache = (key: string) => views.get(key);

export function saveCharacterViewToCache(key: string, view: CharacterView) {
  views.set(key, view);
  // A map keeps insertion order, and saving a known key doesn't move it. So the 201st key pushes
  // out the view first saved, however recently that was read.
  const [oldest] = views.keys();
  if (views.size > MOST_VIEWS) views.delete(oldest!);
}
