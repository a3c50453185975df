/*
 * Shows a sheet with other books when a reader is about to leave an episode, and reports back
 * whether they picked one or left anyway. The suggestions are fetched once, either ahead of time
 * by `prefetch` or when the content is built, and are reused at each later opening. What belongs
 * to a single showing, such as listeners and the loading of cards, hangs on a scope that `open`
 * renews. Showing, closing and selecting are logged as separate events.
 */
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { CLIENT_CONFIG } from '../../config/client-config';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { partsOf } from '../../core/ui/parts';
import { ModalSliding, type SheetOptions } from '../../core/ui/sheets/modal-sliding';
import { whileLocked } from '../../core/ui/while-locked';
import { exitsToDiscovery } from '../leaving/routes-out';
import type { StoryPartners } from '../story-partners';
import { fetchSuggestions, type Suggestions, suggestedStories } from './suggested-stories';

interface MoreStoriesOptions extends SheetOptions {
  /** Of the episode's play. */
  scope: Scope;
  partners: StoryPartners;
  activeStoryBookUuid: BookId;
  onExitCallback(): unknown;
  onStorySelectCallback(bookId: BookId, firstEpisodeId: EpisodeId): unknown;
}

/** Offers other books to a new reader who is about to leave an episode. It can be opened again. */
export class MoreStoryChoicesModalSliding extends ModalSliding<MoreStoriesOptions> {
  private suggestions: Suggestions | undefined;

  constructor(options: MoreStoriesOptions) {
    super({ ...options, closeOnXButtonClick: true, xButtonPosition: 'right' });
  }

  prefetch() {
    const { scope, partners, activeStoryBookUuid } = this.options;
    const configured = partners.clientConfig.getValue(CLIENT_CONFIG.MoreChoicesModal, 'bookUuids');
    // The first call fetches and later ones return the same object. The request hangs on the
    // play's scope, not on that of a showing, so closing the sheet doesn't spoil it for the next
    // opening.
    this.suggestions ??= fetchSuggestions(partners, scope, configured, activeStoryBookUuid);
    return this.suggestions;
  }

  override async open() {
    if (this.isOpen) return;
    // It may still be sliding out.
    this.destroy();
    // Renewed before `super.open()`, so that `getContent` ties its listeners and cards to this
    // showing.
    this.showing = new Scope();
    await super.open();
    this.container?.classList.add('msc-modal-sliding');
    // Asked again after the wait, since the sheet may have been closed meanwhile; then no load is
    // logged.
    if (this.isOpen) this.options.partners.analytics.logEvent('more_choices_load');
  }

  override close() {
    // Logged before `super.close()`, while `isOpen` still tells whether there was anything to
    // close.
    if (this.isOpen) this.options.partners.analytics.logEvent('more_choices_close');
    super.close();
  }

  override async getContent() {
    const content = createElement(html`
      <div class="msc-modal">
        <h2 class="mcs-modal-title">Looking for Something a<br>Little Different?</h2>
        <p class="mcs-modal-subtitle">Try one of these top games...</p>
        <button type="button" class="button button--secondary msc-modal-leave-button">
          ${(await exitsToDiscovery(this.options.partners)) ? 'Find more games' : 'Leave episode'}
        </button>
      </div>`);
    const leave = partsOf(content)('msc-modal-leave-button');
    this.showing.listen(leave, 'click', () => this.onClickLeave());
    leave.before(
      suggestedStories(this.showing, this.prefetch(), {
        className: 'msc-modal-stories-list',
        needsStatistics: true,
        onSelect: (bookId, slot, card) => whileLocked(card, () => this.onStoryClick(bookId, slot)),
      }),
    );
    return content;
  }

  /** The second press of the back button leaves. */
  protected override dismiss() {
    this.onClickLeave();
    return true;
  }

  private async onStoryClick(bookId: BookId, slot: number) {
    const first = (await this.options.partners.storyManager.getStoryById(bookId))?.episodes[0];
    // The lookup takes time: a book without a first episode, or a sheet closed in the meantime,
    // leads nowhere.
    if (!first || !this.isOpen) return;
    // Goes past the `close` of this class, so that a selection isn't also logged as
    // `more_choices_close`.
    super.close();
    this.options.onStorySelectCallback(bookId, first.uuid);
    this.options.partners.analytics.logEvent('more_choices_select', { story_id: bookId, slot_number: slot });
  }

  private onClickLeave() {
    this.close();
    this.options.onExitCallback();
  }
}
