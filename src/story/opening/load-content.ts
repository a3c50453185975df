/*
 * Copies what is loaded about an episode and its book's template into the play. loadContent() may
 * run again after state.version has changed, and then replaces the content together with each
 * field derived from it.
 */
import type { EpisodeContent } from '../../../contracts/story-content';
import { isWrittenBy } from '../../catalog/books/author-line';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { EpisodePlay } from '../episode-play';

/** The revision in play becomes the one in memory. */
export async function loadContent(play: EpisodePlay): Promise<EpisodeContent> {
  const { state, partners } = play;
  // If this fails the error goes to the caller, and the play keeps its earlier content and
  // revision.
  const content = await partners.episodeFiles.getStoryData(state.episodeId!, state.version);
  const { uuid = '', revision = -1, author, coAuthors = [] } = content.setting;
  const { authorId } = partners.user.userData;
  play.content = content;
  state.storyUUID = uuid;
  state.storyRevision = String(revision);
  state.isPrompt = sameId(content.templateId, state.bookId);
  state.isAuthor = isWrittenBy({ author, coAuthors }, authorId);
  return content;
}

/** What the book's template says of its spin-offs and of who may write them. */
export async function loadPromptData({ state, partners }: EpisodePlay) {
  const template = await partners.storyManager.getPromptDetails(state.bookId).catch(error => {
    log.warn('[Story] - addPromptTags bookData', error);
    return undefined;
  });
  if (!template) {
    // Without a template, whether it failed to load or doesn't exist, spin-offs count as exclusive
    // and the other fields keep their values.
    state.isExclusiveAccess = true;
    return;
  }
  const { spinOffRevenue, spinOffRevenueShare = 0, exclusiveAccess = false, users = [] } = template;
  // Needs both the flag and a share above 0. A share of 10 without the flag is stored as 0.
  state.isSpinOffRevenue = Boolean(spinOffRevenue) && spinOffRevenueShare > 0;
  state.spinOffRevenueShare = state.isSpinOffRevenue ? spinOffRevenueShare : 0;
  state.isExclusiveAccess = exclusiveAccess;
  state.users = users;
}
