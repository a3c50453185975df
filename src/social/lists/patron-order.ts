import type { ListEntry } from './people-list-view';

export type PatronOrder = 'date' | 'rank';

/** The patrons who are listed by name, then one record that counts the others. */
export function groupPatrons(patrons: readonly ListEntry[]): ListEntry[] {
  const listed = patrons.filter(
    ({ anonymous, is_primary, username }) => !anonymous && is_primary && username,
  );
  const anonymousCount = patrons.length - listed.length;
  return anonymousCount ? [...listed, { rank: -1, anonymousCount }] : listed;
}

/** The newest or the most generous first, each with their place; the counting record stays last. */
export function sortPatrons(patrons: readonly ListEntry[], order: PatronOrder): ListEntry[] {
  const keyOf = ({ rank, created_at = '' }: ListEntry) =>
    (order === 'rank' ? rank : Date.parse(created_at)) || 0;
  return patrons
    .map(patron => ({ patron, key: patron.anonymousCount ? Number.NEGATIVE_INFINITY : keyOf(patron) }))
    .sort((one, other) => other.key - one.key)
    .map(({ patron }, index) => ({ ...patron, rankNum: index + 1 }));
}
