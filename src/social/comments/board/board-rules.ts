import type { CommentBoardEntry } from '../../../../contracts/comments';
import type { EpisodeContent } from '../../../../contracts/story-content';
import type { EpisodeMetadata } from '../../../catalog/episode-metadata';
import { sameId } from '../../../core/data/same-id';
import { plainStoryText } from '../thread/plain-story-text';

export interface DecisionRow {
  branch: string;
  icon: 'lock' | 'icon-comment-empty' | 'icon-comment-fill';
  label: string;
  /** The choice's question as written; a locked row has none. */
  prompt?: string;
  count: number;
}

/** The episode's own title where it says more than the book's title and a number would. */
export function titleLine({ id, title, book }: EpisodeMetadata): string {
  const number = book.chapters.findIndex(chapter => chapter.id === id) + 1;
  const standsAlone = title && (number === 1 || title.toLowerCase() !== book.bookTitle.toLowerCase());
  return standsAlone ? title : `${book.bookTitle} Episode ${number}`;
}

/** One row for each choice. A row is locked, and gives nothing away, until the reader has been there. */
export function decisionRows(
  { choice_indices, branches }: Pick<EpisodeContent, 'choice_indices' | 'branches'>,
  entries: CommentBoardEntry[],
  isAuthor: boolean,
): DecisionRow[] {
  return choice_indices.map((branch, index) => {
    const entry = entries.findLast(candidate => sameId(candidate.branch, branch));
    const count = entry?.commentCount ?? 0;
    const numbered = `Choice ${index + 1}`;
    if (!isAuthor && !entry?.hasUserRead) return { branch, icon: 'lock', label: numbered, count };
    const prompt = branches[branch]?.steps[0]?.text ?? '';
    const icon = entry?.hasUserCommented ? 'icon-comment-fill' : 'icon-comment-empty';
    return { branch, icon, label: plainStoryText(prompt) || numbered, prompt, count };
  });
}
