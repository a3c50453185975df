import type { IPerformanceRankDTO, PerformanceRank } from '../../../contracts/story-content';

/** Marks the top of a scale, and is no star itself. */
const STAR_MAX = 'starMax';

export interface SummaryMemory {
  key: string;
  displayName: string | undefined;
  icon: string | undefined;
  /** The points earned in this episode. */
  value: number;
}

export interface SummaryItem {
  memory: SummaryMemory;
  stars: number;
  /** In the order of the file. */
  ranks: PerformanceRank[];
}

export function getStars(ranks: readonly PerformanceRank[] | undefined, value: number): number {
  const stars = (ranks ?? [])
    .filter(({ rank }) => rank !== STAR_MAX)
    .sort((one, other) => one.sortOrder - other.sortOrder);
  return stars.findLastIndex(({ minRequirement }) => minRequirement <= Number(value)) + 1;
}

/** The rows of a summary: most stars first, then most points. None for malformed ranks. */
export function getSortedPerformanceRanks(
  performanceRanks: IPerformanceRankDTO,
  memories: readonly SummaryMemory[],
): SummaryItem[] {
  try {
    return Object.entries(performanceRanks)
      .flatMap(([key, entry]) => {
        const memory = memories.find(one => one.key.toLowerCase() === key.toLowerCase());
        if (!memory) return [];
        const { ranks } = entry;
        const hasNoScale =
          ranks.length === 0 || ranks.some(one => one.rank === STAR_MAX && one.minRequirement <= 0);
        return hasNoScale ? [] : [{ memory, ranks, stars: getStars(ranks, memory.value) }];
      })
      .sort((one, other) => other.stars - one.stars || other.memory.value - one.memory.value);
  } catch (error) {
    console.error('[CT] The performance ranks are malformed.', error);
    return [];
  }
}
