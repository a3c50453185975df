/** The list's items, or what `mapItem` makes of them, under the key of each. */
export function splitArrayByKeys<Item, Value = Item>(
  list: Iterable<Item>,
  keyOf: (item: Item) => string | number,
  mapItem: (item: Item) => Value = item => item as unknown as Value,
): Record<string, Value[]> {
  const groups: Record<string, Value[]> = Object.create(null);
  for (const item of list) {
    const key = keyOf(item);
    groups[key] ??= [];
    groups[key].push(mapItem(item));
  }
  return groups;
}
