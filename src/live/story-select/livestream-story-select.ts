/*
 * Lets a host choose a story and an episode and sends the pair to the room on confirmation. The
 * choice lives in `story` and `episode`, which begin with the existing plan, if there is one, and
 * change through `setStory` or a tap in the episode list. These paths end in `draw`, which sets
 * the labels and decides whether the choice can be confirmed. `confirm` then looks up the book and
 * its attribution, and hands the result over only if the page is still in front.
 */
import type { NextStory } from '../../../contracts/live/records';
import type { BookRecord, EpisodeId, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { getStoryThumbnailPath } from '../../core/pictures/covers';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { getStoryIdInt, toImageValue } from '../leaderboard/next-story';
import { EpisodeList } from './episode-list';
import { drawStoryFields, storyFields, toggleEpisodes } from './story-fields';
import type { StoryForm } from './story-form';
import { StorySearch } from './story-search';
import { videoBand } from './video-band';

/**
 * The plan is kept in two halves because they change apart: a new book replaces both, a tap in the
 * list only the episode.
 */
type Story = Pick<NextStory, 'storyId' | 'storyTitle' | 'image'>;
type Episode = Pick<NextStory, 'episodeId' | 'episodeTitle' | 'episodeNumber'>;

const template = () => html`
  <div class="story-select">
    <h2 class="story-select-heading">Next Livestream Story</h2>
    ${storyFields()}
    <button type="button" class="button button--primary story-select-confirm">CONFIRM</button>
  </div>`;

/** The page on which the host chooses what the room plays next. The room hears nothing before "CONFIRM". */
export class LivestreamStorySelect implements PageView, StoryForm {
  readonly hideCloseButton = true;
  readonly showsVideos = true;
  /**
   * The order of these fields matters: `part` searches the element, and the list is built on what
   * `part` finds.
   */
  private readonly el = createElement(template());
  private readonly part = partsOf(this.el);
  private readonly episodes = new EpisodeList(this.part('story-select-episodes'), ({ id, title }, number) => {
    this.episode = { episodeId: id, episodeTitle: title, episodeNumber: number };
    this.draw();
  });
  private story: Story | undefined;
  private episode: Episode | undefined;

  constructor(planned: NextStory | null, ended: EpisodeId) {
    // Set before the list is first filled, since the list reads it to unlock the episode that
    // follows the ended one.
    this.episodes.justPlayed = ended;
    const confirm = this.part('story-select-confirm');
    this.el.prepend(videoBand());
    this.part('story-select-story').onclick = () => viewManager.push(new StorySearch(this));
    this.part('story-select-episode').onclick = () => toggleEpisodes(this.el);
    confirm.onclick = () => whileLocked(confirm, () => this.confirm());
    if (planned) {
      const { storyId, storyTitle, image, episodeId, episodeTitle, episodeNumber } = planned;
      this.story = { storyId, storyTitle, image };
      this.episode = { episodeId, episodeTitle, episodeNumber };
      void this.episodes.update(storyId);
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
    // Without a first episode the former one is dropped too, so an episode of the old book can't
    // be confirmed with the new one.
    this.episode = first && { episodeId: first.id, episodeTitle: first.title, episodeNumber: first.chapter };
    // The search has loaded the episodes already; passing them on spares a second request.
    void this.episodes.update(book.id, episodes);
    this.draw();
  }

  private draw() {
    const { story, episode } = this;
    drawStoryFields(this.el, story?.storyTitle, episode?.episodeTitle);
    this.part<HTMLButtonElement>('story-select-confirm').disabled = !story || !episode;
    // Closes the list after a change, so a tap on an episode both picks it and folds the list.
    toggleEpisodes(this.el, false);
  }

  private async confirm() {
    const { story, episode } = this;
    if (!story || !episode) return;
    // The host may leave the page during the waits below. Then neither the room is told nor an
    // alert shown.
    const isInFront = () => viewManager._getChildren().at(-1)?.view === this;
    try {
      const book = await app.storyManager.getStoryById(story.storyId);
      // Thrown so that a missing book ends in the same alert as a failed request.
      if (!book) throw new Error(`The book ${story.storyId} can't be had.`);
      const attribution = await getStoryIdInt(episode.episodeId, story.storyId);
      if (!isInFront()) return;
      const storyType = book.tournament?.isTournament ? 'competitive' : 'regular';
      // Read before the room is told, while it still shows whether an earlier plan is being
      // replaced.
      const updating = Boolean(app.leaderboard?.nextStory);
      viewManager.pop();
      const chosen = { next_story_id: story.storyId, next_episode_id: episode.episodeId };
      room.logEvent('multiplayer_leaderboard_select_story', chosen);
      // `attribution` is spread after the story and the episode, so its value wins where they
      // share a field.
      room.setNextEpisode({ ...story, ...episode, ...attribution, storyType, updating });
    } catch (error) {
      log.warn('[StorySelect] The choice could not be confirmed.', error);
      if (isInFront()) void new AlertModal().open(GENERIC_FAILURE);
    }
  }
}
