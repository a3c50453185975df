/*
 * Lets a host pick a story and one of its episodes, then hands the pair to the room. The choice
 * lives in two fields, filled by the planned story, by a call to setStory or by a tap on an
 * episode entry; draw then brings the lines and buttons in step with them. The episode list loads
 * on its own beside that, and a load overtaken by a newer one is discarded. Confirming looks up
 * what else the room needs and acts only if this page is still in front.
 */
import type { NextStory } from '../../../contracts/live/records';
import type { BookRecord, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { GENERIC_FAILURE } from '../../config/texts';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { getStoryThumbnailPath } from '../../core/pictures/covers';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { icon } from '../../core/ui/icons';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { getStoryIdInt, toImageValue } from '../../live/leaderboard/next-story';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { loadEpisodes } from './load-episodes';
import type { StoryForm } from './story-form';
import { StorySearch } from './story-search';
import { videoBand } from './video-band';

type Story = Pick<NextStory, 'storyId' | 'storyTitle' | 'image'>;
type Episode = Pick<NextStory, 'episodeId' | 'episodeTitle' | 'episodeNumber'>;

const template = () => html`
  <div class="story-select">
    <h2 class="story-select-heading">Next Livestream Story</h2>
    <p class="field-label story-select-label">Story</p>
    <button type="button" class="story-select-line story-select-story"><span></span>${icon('search')}</button>
    <p class="field-label story-select-label">Episode</p>
    <button type="button" class="story-select-line story-select-episode"><span></span>${sessionIcon('down')}</button>
    <div class="story-select-episodes removed"></div>
    <button type="button" class="button button--primary story-select-confirm">CONFIRM</button>
  </div>`;

/** The page on which the host chooses what the room plays next. The room hears nothing before "CONFIRM". */
export class LivestreamStorySelect implements PageView, StoryForm {
  readonly hideCloseButton = true;
  readonly showsVideos = true;
  private readonly el = createElement(template());
  private readonly part = partsOf(this.el);
  private readonly list = this.part('story-select-episodes');
  /**
   * Each load of the episode list starts a run here, so a slow answer for an earlier book can't
   * overwrite the list of a later one.
   */
  private readonly listing = new Latest();
  private story: Story | undefined;
  private episode: Episode | undefined;

  constructor(planned: NextStory | null) {
    const confirm = this.part('story-select-confirm');
    this.el.prepend(videoBand());
    this.part('story-select-story').onclick = () => viewManager.push(new StorySearch(this));
    this.part('story-select-episode').onclick = () => this.toggleList(this.list.matches('.removed'));
    confirm.onclick = () => whileLocked(confirm, () => this.confirm());
    if (planned) {
      const { storyId, storyTitle, image, episodeId, episodeTitle, episodeNumber } = planned;
      this.story = { storyId, storyTitle, image };
      this.episode = { episodeId, episodeTitle, episodeNumber };
      void this.updateEpisodeList(storyId);
    }
    this.draw();
  }

  getElement() {
    return this.el;
  }

  setStory(book: BookRecord, episodes: EpisodeListEntry[], first: EpisodeListEntry | undefined) {
    this.story = {
      storyId: book.id,
      storyTitle: book.title,
      image: toImageValue(getStoryThumbnailPath(book)),
    };
    // Without a first episode the field becomes undefined, which drops the former story's episode
    // and keeps CONFIRM disabled until an entry is picked.
    this.episode = first && { episodeId: first.id, episodeTitle: first.title, episodeNumber: first.chapter };
    void this.updateEpisodeList(book.id, episodes);
    this.draw();
  }

  private draw() {
    const { story, episode, part } = this;
    // Only a missing text counts as unset: it shows the placeholder and adds 'is-empty', whereas
    // an empty title would be shown as it is.
    const line = (name: string, text: string | undefined, empty: string) => {
      part(name).firstElementChild!.textContent = text ?? empty;
      part(name).classList.toggle('is-empty', text === undefined);
    };
    line('story-select-story', story?.storyTitle, 'Select a story');
    line('story-select-episode', episode?.episodeTitle, 'Select an episode');
    for (const label of this.el.querySelectorAll('.story-select-label')) setShown(label, Boolean(story));
    part<HTMLButtonElement>('story-select-episode').disabled = !story;
    part<HTMLButtonElement>('story-select-confirm').disabled = !story || !episode;
    // Every redraw folds the list, so picking an entry or a new story closes it.
    this.toggleList(false);
  }

  private toggleList(isOpen: boolean) {
    setShown(this.list, isOpen);
    this.part('story-select-episode').ariaExpanded = String(isOpen);
  }

  /**
   * Fills the list for one book. Episodes passed as known spare the request; without them, as on a
   * retry from the failure state, they are loaded.
   */
  private async updateEpisodeList(bookId: string, known?: EpisodeListEntry[]) {
    const run = this.listing.start();
    this.list.replaceChildren(loadingShapes('rows', 2));
    try {
      const isAuthor = await app.storyManager.isAuthorOrCoauthor(bookId);
      const episodes = known ?? (await loadEpisodes(bookId));
      // Checked after the last await, since a newer run may have started during either of them.
      if (run.isStale) return;
      this.list.replaceChildren(
        ...episodes.map((episode, index) => {
          const before = episodes[index - 1];
          // An episode is reached once the one before it is complete; the first has none before
          // it. With three episodes and only the first complete, a reader who is no author gets 1
          // and 2 enabled and 3 disabled, provided neither 1 nor 2 is restricted. Authors and
          // co-authors get all of them.
          const isReached = !before || app.episodes.isEpisodeComplete(before.id);
          return this.createEntry(
            episode,
            index + 1,
            isAuthor || (isReached && !isRestrictedForReader(episode.id)),
          );
        }),
      );
    } catch (error) {
      log.warn('[StorySelect] The episodes could not be loaded.', error);
      // A failed run that is stale leaves the list alone, for it now belongs to the newer run.
      if (!run.isStale) this.list.replaceChildren(failureState(() => this.updateEpisodeList(bookId)));
    }
  }

  private createEntry({ id, title }: EpisodeListEntry, number: number, isUnlocked: boolean) {
    const entry = createElement<HTMLButtonElement>(
      html`<button type="button" class="story-select-entry"><b>${number}</b> ${title}</button>`,
    );
    entry.disabled = !isUnlocked;
    entry.onclick = () => {
      this.episode = { episodeId: id, episodeTitle: title, episodeNumber: number };
      this.draw();
    };
    return entry;
  }

  private async confirm() {
    const { story, episode } = this;
    if (!story || !episode) return;
    // Compares the topmost page with this one. It is asked only after the requests, because the
    // host may have left or opened another page meanwhile.
    const isInFront = () => viewManager._getChildren().at(-1)?.view === this;
    try {
      const book = await app.storyManager.getStoryById(story.storyId);
      if (!book) throw new Error(`The book ${story.storyId} can't be had.`);
      const attribution = await getStoryIdInt(episode.episodeId, story.storyId);
      if (!isInFront()) return;
      const storyType = book.tournament?.isTournament ? 'competitive' : 'regular';
      // Read before setNextEpisode, so it tells whether a story was already planned when this one
      // was confirmed.
      const updating = Boolean(app.leaderboard?.nextStory);
      viewManager.pop();
      const chosen = { next_story_id: story.storyId, next_episode_id: episode.episodeId };
      room.logEvent('multiplayer_leaderboard_select_story', chosen);
      room.setNextEpisode({ ...story, ...episode, ...attribution, storyType, updating });
    } catch (error) {
      log.warn('[StorySelect] The choice could not be confirmed.', error);
      // No alert appears once the host has moved on; the failure is then only logged.
      if (isInFront()) void new AlertModal().open(GENERIC_FAILURE);
    }
  }
}
