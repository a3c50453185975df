/*
 * Puts together the end of a story for which no next episode can be played. The frame, its buttons
 * and the suggestions go on screen at once; the book's status and then the author are filled in as
 * their answers arrive. Listeners and the watch on follows belong to exits.staying, and nothing
 * more is filled in if that scope has ended by the time the book is known.
 */
import { viewAuthor } from '../../catalog/books/view-author';
import { showStoryComments } from '../../catalog/story-shortcuts';
import { CLIENT_CONFIG } from '../../config/client-config';
import { GENERIC_FAILURE } from '../../config/texts';
import { createElement, setMarkup } from '../../core/markup';
import { formatForThousands } from '../../core/text/formats';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import type { EpisodePlay } from '../episode-play';
import { nextChapterOf } from '../leaving/routes-out';
import type { StoryExits } from '../leaving/story-exits';
import { addBreadcrumb } from '../reading-reports';
import { shareStory } from '../share-story';
import type { AuthorRecord } from '../state/screen-state';
import { fetchSuggestions, suggestedStories } from '../suggestions/suggested-stories';
import { authorSection, bookStatus, endScreen } from './end-flow.template';
import { loadAuthor } from './load-author';

/** What a reader sees when no episode follows: the author, and other books. Each piece comes when it is known. */
export class EndScreen {
  private readonly el = createElement(endScreen);
  private readonly part = partsOf(this.el);

  constructor(
    private readonly play: EpisodePlay,
    private readonly exits: StoryExits,
  ) {}

  /**
   * Meant for one call per instance: a second one would add the listeners and the row of
   * suggestions to the same element again.
   */
  async show(container: HTMLElement) {
    const { play, exits, part } = this;
    const { analytics, serverGateway, storyManager } = play.partners;
    // The Exit button and exits.pressExit share this function, so both ways out lead to the book's
    // page and log the same event.
    exits.pressExit = () =>
      void exits.exitStory({ toBookPage: true }, () => analytics.logEvent('game_end_home'));
    this.onTap('story-end-home-button', exits.pressExit);
    this.onTap('absolute-share-button', () => {
      addBreadcrumb('Absolute share button clicked');
      return shareStory(play);
    });
    this.onTap('absolute-comments-button', () => this.openComments());
    this.showSuggestions();
    container.append(this.el);

    // Started before the wait for the book, so that both requests run side by side. It can be left
    // unawaited by the return below, since loadAuthor turns a failed request into undefined.
    const loadingAuthor = loadAuthor(serverGateway, play.content, exits.staying);
    // A failure counts as no book: the status stays empty, the comments show 0 and the event says
    // "ongoing".
    const book = await askUntilAnswered(exits.staying, () => storyManager.findStory(play.state.bookId)).catch(
      () => null,
    );
    if (exits.staying.isEnded) return;
    // A further episode may exist that this reader can't open yet.
    const isComplete = Boolean(book?.completed) && !nextChapterOf(play);
    analytics.logEvent('game_end_load', { status: isComplete ? 'complete' : 'ongoing' });
    if (book) setMarkup(part('story-end__status'), bookStatus(isComplete));
    part('story-end__comment-count').textContent = formatForThousands(book?.stats?.commentCount ?? 0);

    play.state.authorData = await loadingAuthor;
    if (play.state.authorData) this.showAuthor(play.state.authorData, isComplete);
    else setShown(part('story-end__author'), false);
  }

  /**
   * The async wrapper gives whileLocked a promise for plain actions too, and turns an error thrown
   * by one into a rejection.
   */
  private onTap(className: string, action: () => unknown) {
    const button = this.part(className);
    this.exits.staying.listen(button, 'click', () => whileLocked(button, async () => action()));
  }

  private async openComments() {
    const { bookId, episodeId } = this.play.state;
    addBreadcrumb('Absolute comments button clicked');
    await showStoryComments(bookId, episodeId!).catch(() => showNotice(GENERIC_FAILURE));
  }

  private showSuggestions() {
    const { play, exits } = this;
    const { analytics, clientConfig } = play.partners;
    const configured = clientConfig.getValue(CLIENT_CONFIG.EpisodeEndStoriesList, 'bookUuids');
    const suggestions = fetchSuggestions(play.partners, exits.staying, configured, play.state.bookId);
    const row = suggestedStories(exits.staying, suggestions, {
      className: 'end-story-suggested-stories-list',
      onSelect(bookId, slot) {
        // The test properties are spread last, so they win over story_id or slot_number if a key
        // is the same.
        const parameters = { story_id: bookId, slot_number: slot, ...play.abTestAnalyticsProps };
        void exits.exitStory({ bookId }, () => analytics.logEvent('game_end_select', parameters));
      },
    });
    // Without ids the heading would stand above an empty row, so it is hidden; the row itself is
    // added either way.
    setShown(this.part('story-end__more'), suggestions.bookIds.length > 0);
    this.part('story-end__main').append(row);
  }

  private showAuthor(author: AuthorRecord, isComplete: boolean) {
    const { part, exits } = this;
    const { analytics, follows } = this.play.partners;
    setMarkup(part('story-end__author'), authorSection(author, isComplete));
    // The followers without this reader, so that the number can follow a tap without asking the
    // server again. With 120 followers and the reader among them, others is 119: the text says 120
    // now and 119 after unfollowing. If the server says 0 although the reader follows, others is
    // -1, and the floor of 0 in draw makes the text 1.
    const others = (author.followers ?? 0) - Number(follows.isFollowing(author.id));
    const draw = () => {
      const isFollowing = follows.isFollowing(author.id);
      part('story-end__followers').textContent = `${Math.max(0, others) + Number(isFollowing)} followers`;
      setShown(part('story-end-follow-button'), follows.canFollow(author.id));
      setShown(part('story-end__hint'), follows.canFollow(author.id));
      setShown(part('story-end__following'), isFollowing);
    };
    draw();
    // draw has run once by hand for the first picture; the watch repeats it, so a tap on Follow
    // needs no drawing of its own.
    exits.staying.add(follows.watch(draw));
    this.onTap('story-end-follow-button', () => {
      analytics.logEvent('game_end_follow');
      return follows.subscribeToCreator(author.id);
    });
    // The author's page opens only after the exit has succeeded; a rejected exit skips it.
    this.onTap('story-end__profile', () => exits.exitStory().then(() => viewAuthor(author)));
  }
}
