import type { BookId } from '../../contracts/story-content';
import { app } from '../app/registry';

/** An event of the feed or of a cover, about the book in view. */
export function logFeedEvent(name: string, bookId: BookId | undefined, data: Record<string, unknown> = {}) {
  const id = bookId || 'unknown';
  app.Managers.analytics.logEvent(
    name,
    { feed_story_uuid: id, date_now: Date.now() },
    { ...data, story_uuid: id, player_id: app.user.userData.id },
  );
}
