/*
 * Finds the episode that the reader may go on to, and offers it on a card. When
 * playableNextEpisode gives undefined, the caller has to show another ending; otherwise
 * showNextEpisodeModal adds the card and asks for the episode's files ahead of the tap on Play.
 * Exit and Play both go through leave(), which differs only in its event and destination.
 */
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { createElement } from '../../core/markup';
import { sleep } from '../../core/timing/waits';
import { partsOf } from '../../core/ui/parts';
import type { EpisodePlay } from '../episode-play';
import { type Destination, nextChapterOf } from '../leaving/routes-out';
import type { StoryExits } from '../leaving/story-exits';
import { revisionToPlay } from '../opening/revision-to-play';
import { addBreadcrumb } from '../reading-reports';
import { nextEpisodeCard } from './end-flow.template';

const SHOWING = 'next-episode-direction-showing';
const SLIDE_MS = 300;

/** The episode that follows, when this reader may play it on this thread. */
export function playableNextEpisode(play: EpisodePlay): EpisodeMetadata | undefined {
  const { state, threadDefinition, threadOptions, partners } = play;
  const next = nextChapterOf(play);
  if (!next || (!state.isAuthor && isRestrictedForReader(next.id))) return undefined;
  // Off the main thread, a reader who isn't the author gets only episodes already completed or
  // listed in availableEpisodes. If that list is missing, the result is undefined and counts as
  // closed.
  const isOpen =
    threadDefinition.isMain ||
    state.isAuthor ||
    partners.episodes.isEpisodeComplete(next.id) ||
    threadOptions.availableEpisodes?.includes(next.id);
  return isOpen ? next : undefined;
}

/** Slides the card of the next episode over the cover. */
export function showNextEpisodeModal(
  play: EpisodePlay,
  exits: StoryExits,
  container: HTMLElement,
  next: EpisodeMetadata,
) {
  const { analytics, episodeFiles } = play.partners;
  const { staying } = exits;
  const card = createElement(nextEpisodeCard(next));
  const part = partsOf(card);
  // The callback logs, starts the slide back and resolves after 300 ms, so that waiting for it
  // leaves the card time to move out.
  const leave = (event: string, destination: Destination) =>
    exits.exitStory(destination, () => {
      analytics.logEvent(event);
      card.classList.remove(SHOWING);
      return sleep(SLIDE_MS);
    });
  // Replaces whatever pressExit did before, so that leaving by it also logs and slides the card
  // away.
  exits.pressExit = () => {
    addBreadcrumb('Next episode home button clicked');
    void leave('episode_end_home', { toBookPage: true });
  };
  staying.listen(part('next-ep-home-button'), 'click', exits.pressExit);
  staying.listen(part('next-ep-play-button'), 'click', () =>
    leave('episode_end_play', { bookId: play.state.bookId, episodeId: next.id }),
  );

  container.append(card);
  analytics.logEvent('episode_end_load');
  // The browser must have laid out the hidden card, or nothing slides.
  card.getBoundingClientRect();
  staying.after(1, () => card.classList.add(SHOWING));
  // The opening tells of a failure, and tries again.
  episodeFiles.getStoryData(next.id, revisionToPlay(play.partners, next)).catch(() => undefined);
  void exits.follow.offer();
}
