import { createHash } from 'node:crypto';

/** Chance that falls the same way for the same seed, so that every database gets the same community. */
export function chance(seed: string) {
  let draws = 0;
  const fraction = () => createHash('md5').update(`${seed} ${draws++}`).digest().readUInt32BE() / 2 ** 32;
  const between = (least: number, most: number) => least + Math.floor(fraction() * (most - least + 1));
  return {
    fraction,
    /** A whole number, both ends included. */
    between,
    pick: <Item>(items: readonly Item[]) => items[between(0, items.length - 1)] as Item,
    some: <Item>(items: readonly Item[], count: number) =>
      items
        .map(item => ({ item, place: fraction() }))
        .sort((one, other) => one.place - other.place)
        .slice(0, count)
        .map(({ item }) => item),
  };
}
