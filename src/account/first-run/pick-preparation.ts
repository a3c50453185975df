import type { BookId, EpisodeId, StoryCharacters } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { SuggestedPick } from './suggested-content';

export interface FirstEpisode {
  id: EpisodeId;
  characters: StoryCharacters;
}

/** Nothing when the book has no episode. */
export async function findFirstEpisode(bookId: BookId): Promise<FirstEpisode | undefined> {
  const { storyManager, episodeFiles } = app;
  const [list, characters] = await Promise.all([
    storyManager.getEpisodeList(bookId, storyManager.getStoryById(bookId)),
    episodeFiles.getBookCharacters(bookId),
  ]);
  const id = list?.episodes[0]?.id;
  return id && { id, characters };
}

/**
 * What a pick needs, asked for while the newcomer still looks at the stories. The first run asks again for what has
 * failed here.
 */
export class PickPreparation {
  /** A guest gets a name, and whoever has one a goal. */
  readonly account: Promise<unknown>;
  readonly invitation = app.Managers.serverGateway.checkPendingInvite('ftue');
  private readonly episodes = new Map<BookId, Promise<FirstEpisode | undefined>>();

  constructor(isGuest: boolean) {
    const named = isGuest && app.user.isNewUser() ? app.user.generateDefaultName() : Promise.resolve();
    this.account = named.then(() => app.user.loadDailyGoals(true)).catch(() => undefined);
    this.invitation.catch(() => undefined);
  }

  offer({ type, id }: SuggestedPick) {
    if (type === 'story')
      this.episodes.set(
        String(id),
        findFirstEpisode(String(id)).catch(() => undefined),
      );
  }

  async firstEpisode(bookId: BookId) {
    return (await this.episodes.get(bookId)) ?? findFirstEpisode(bookId);
  }
}
