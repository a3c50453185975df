import type { LeaderboardEntry } from '../../../contracts/live/records';

export type RankedEntry = LeaderboardEntry & { place: number };

/** The most winning votes first. Places are dense: counts 5, 5, 3 take the places 1, 1, 2. */
export function rank(entries: readonly LeaderboardEntry[]): RankedEntry[] {
  const scoreOf = ({ winningChoices }: LeaderboardEntry) => winningChoices ?? -1;
  const sorted = entries.toSorted((one, other) => scoreOf(other) - scoreOf(one));
  const scores = [...new Set(sorted.map(scoreOf))];
  return sorted.map(entry => ({ ...entry, place: scores.indexOf(scoreOf(entry)) + 1 }));
}
