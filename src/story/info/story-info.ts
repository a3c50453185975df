/*
 * Opens and closes a card about the current story from one button. The button's `ariaExpanded`
 * says whether the card is wanted, while `card` holds the one that is there; they differ while the
 * authors are being loaded. A second tap, a tap on the card, the back button and a change of the
 * current path all end in `close`.
 */
import { createElement } from '../../core/markup';
import { calculateStreamerRevenuePercent, getStreamsRevShareText } from '../../core/rules/revenue-share';
import { takeBackButton } from '../../core/ui/back-button';
import type { EpisodePlay } from '../episode-play';
import { watch } from '../state/observable';
import { storyInfo, storyInfoButton } from './story-info.template';
import './story-info.css';

/** Tells on demand which story this is, and who wrote it. */
export class StoryInfo {
  readonly button = createElement<HTMLButtonElement>(storyInfoButton());
  private card: HTMLElement | undefined;
  private removeHook = () => {};

  constructor(private readonly play: EpisodePlay) {
    this.button.addEventListener('click', () => void this.toggle());
    // Whoever reads on has seen it.
    play.scope.add(watch(play.state, 'currentPath', () => this.close()));
  }

  private async toggle() {
    if (this.card) return this.close();
    this.button.ariaExpanded = 'true';
    const authors = await this.findAuthors();
    // While the authors load, `close` may have withdrawn the wish, or a second click may have
    // built the card already. Without this check a card could appear too late or twice.
    if (this.button.ariaExpanded !== 'true' || this.card) return;
    const { metadata: episode, live, partners } = this.play;
    const { streamShare, spinOffShare } = live.room;
    this.card = createElement(
      storyInfo({
        episode,
        imageHost: partners.storyManager.imageHost,
        authors,
        revenue:
          live.room.playing && streamShare
            ? getStreamsRevShareText(calculateStreamerRevenuePercent(streamShare, spinOffShare))
            : undefined,
      }),
    );
    this.card.addEventListener('click', () => this.close());
    this.button.closest('.story-top-panel-wrapper')?.append(this.card);
    // Kept so that `close` can release the back button; the scope does so if the play ends first.
    this.removeHook = this.play.scope.add(takeBackButton(() => this.close()));
  }

  private close() {
    // `close` also runs on path changes with nothing open. It tests the attribute and not `card`,
    // so it can cancel a card that is still loading.
    if (this.button.ariaExpanded === 'false') return;
    this.button.ariaExpanded = 'false';
    this.removeHook();
    this.card?.remove();
    this.card = undefined;
  }

  /** Books that were reached through an episode don't name them. */
  private async findAuthors(): Promise<string[]> {
    const { metadata, partners } = this.play;
    const { book, bookId } = metadata;
    const ask = () => partners.storyManager.getStoryInfo(bookId).catch(() => undefined);
    // Asks only if the book lacks its author. If that fails, the list is empty and the card
    // appears without names.
    const known = book.author ? book : await ask();
    return known?.author ? [known.author, ...(known.coAuthors ?? [])].map(({ name }) => name) : [];
  }
}
