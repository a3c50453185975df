import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { StatsigVariables } from '../../config/statsig-variables';

/** The books that are offered to whoever has none in mind to stream. */
export async function popularBooks() {
  const listed = await app.Managers.statsigManager.get(StatsigVariables.StreamFeedNoStreamStories);
  return String(listed ?? '')
    .replace(/\s/g, '')
    .split(',')
    .filter(Boolean) as BookId[];
}
