/*
 * Shows an episode's running sessions on one shared page and leads a tap to a room. The view
 * manager hands over the sessions as state, setState draws them into a lasting element, and a
 * single listener there passes the tapped button to `enter`.
 */
import type { Lobby } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { coverAddress } from '../../catalog/books/cover-address';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { El } from '../../core/elements';
import { setMarkup } from '../../core/markup';
import { getStoryThumbnailPath } from '../../core/pictures/covers';
import type { PageView } from '../../core/ui/pages/page-view';
import { whileLocked } from '../../core/ui/while-locked';
import { storyLobbyList } from './story-lobby-list.template';
import './story-lobby-list.css';

export type StorySessions = EpisodeMetadata & { lobbies: Lobby[] };

/** The page of an episode's running sessions: the reader joins one, or opens another. */
export class StoryLobbyList implements PageView<StorySessions> {
  static readonly sharedInstance = new StoryLobbyList();

  private readonly el = El('div', 'story-lobbies');
  /**
   * Unset until the first setState, which therefore has to come before getState or a tap on the
   * create button.
   */
  private info!: StorySessions;

  constructor() {
    // Listening on the root keeps taps working after setState has replaced the buttons inside it.
    this.el.addEventListener('click', ({ target }) => {
      // A tap often lands on a picture or text within a button, so the search goes upwards from
      // there; a tap beside the buttons finds none.
      const button = (target as Element).closest('button');
      if (button) void whileLocked(button, () => this.enter(button));
    });
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  setState(info: StorySessions) {
    this.info = info;
    const { book, title, lobbies } = info;
    const path = getStoryThumbnailPath(book);
    const thumbnail = coverAddress(path);
    setMarkup(this.el, storyLobbyList({ bookTitle: book.bookTitle, title, thumbnail, lobbies }));
  }

  /** The one button that names no room creates one. */
  private enter({ dataset: { multiplayerId, episodeNumber } }: HTMLElement) {
    // Data attributes are text, so even a room "0" counts as named. The create button yields
    // undefined and takes the second branch.
    return multiplayerId
      ? app.enterRoom('listedSession', { multiplayerId, episodeNumber })
      : app.enterRoom('createSession', { episodeId: this.info.id });
  }
}
