import type { BookRecord, BookStats } from '../../../contracts/story-content';
import { app } from '../../app/registry';

/** What a cover shows of a story with a whole-number id; its only count is that of its comments. */
export async function recordOfOldStory(id: string): Promise<BookRecord | null> {
  const [episode, count] = await Promise.all([
    app.episodes.getStoryInfo(id),
    app.Managers.serverChat.getStoryMessagesCount(Number(id), 'intro', true, 2).catch(() => undefined),
  ]);
  if (!episode) return null;
  const { book, description, homeIcon } = episode;
  return {
    ...book,
    id,
    title: book.bookTitle,
    description,
    homeIcon,
    author: book.author ?? { id: 0, name: '' },
    coAuthors: book.coAuthors ?? [],
    tags: book.tags ?? [],
    episodes: book.chapters.map(({ id: uuid, chapter, version }) => ({
      uuid,
      chapter,
      version,
      createdAt: '',
    })),
    stats: { commentCount: count?.messageCount } as BookStats,
  };
}
