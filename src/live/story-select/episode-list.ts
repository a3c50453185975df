import type { BookId, EpisodeId, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { loadEpisodes } from './load-episodes';

/** A book's episodes in a story form. A host may pick those they have reached; the book's authors, any. */
export class EpisodeList {
  /** A room that has just ended this episode has reached the next one; its host's own story doesn't tell. */
  justPlayed: EpisodeId | undefined;
  private readonly listing = new Latest();

  constructor(
    private readonly el: HTMLElement,
    private readonly pick: (episode: EpisodeListEntry, number: number) => void,
  ) {}

  /** Resolves with the episodes, unless they can't be had or another book was listed meanwhile. */
  async update(bookId: BookId, known?: EpisodeListEntry[]): Promise<EpisodeListEntry[] | undefined> {
    const run = this.listing.start();
    this.el.replaceChildren(loadingShapes('rows', 2));
    try {
      const isAuthor = await app.storyManager.isAuthorOrCoauthor(bookId);
      const episodes = known ?? (await loadEpisodes(bookId));
      if (run.isStale) return undefined;
      this.el.replaceChildren(
        ...episodes.map((episode, index) => {
          const before = episodes[index - 1];
          const isReached =
            !before || before.id === this.justPlayed || app.episodes.isEpisodeComplete(before.id);
          return this.createEntry(
            episode,
            index + 1,
            isAuthor || (isReached && !isRestrictedForReader(episode.id)),
          );
        }),
      );
      return episodes;
    } catch (error) {
      log.warn('[StorySelect] The episodes could not be loaded.', error);
      if (!run.isStale) this.el.replaceChildren(failureState(() => this.update(bookId)));
      return undefined;
    }
  }

  clear() {
    this.listing.cancel();
    this.el.replaceChildren();
  }

  private createEntry(episode: EpisodeListEntry, number: number, isUnlocked: boolean) {
    const entry = createElement<HTMLButtonElement>(
      html`<button type="button" class="story-select-entry"><b>${number}</b> ${episode.title}</button>`,
    );
    entry.disabled = !isUnlocked;
    entry.onclick = () => this.pick(episode, number);
    return entry;
  }
}
