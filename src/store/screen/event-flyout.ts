import type { EngineEvent } from '../../../contracts/engine/accounts';
import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';
import { isUUID } from '../../core/data/is-uuid';
import { sameId } from '../../core/data/same-id';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { setMarkup } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { Scope } from '../../core/scope';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import type { FlyoutContent } from '../../core/ui/menus/flyout';
import { viewManager } from '../../core/ui/pages/view-manager';
import { eventFlyout } from './rewards.template';

export function logEngineEvent(name: 'event_cta' | 'event_accept', event: EngineEvent) {
  app.Managers.analytics.logEvent(name, {
    player_id: app.user.id ?? '',
    event_identifier: event.id ?? '',
    buttonAction: event.buttonAction ?? '',
    buttonTarget: event.buttonTarget ?? '',
  });
}

/** One event in full, with the button that leads to its book or its chat. */
export class EventFlyout implements FlyoutContent<EngineEvent> {
  readonly el = El('div', 'event-flyout');
  closeFlyout?: () => void;
  private eventData: EngineEvent | undefined;
  private target: { story_uuid?: BookId; channelId?: string } | null = null;
  private readonly scope = new Scope();

  /** Fails for an event whose target can't be read. */
  build(event: EngineEvent) {
    this.target = JSON.parse(event.buttonTarget);
    this.eventData = event;
    setMarkup(this.el, eventFlyout(event));
    setBackgroundImageURL(this.el.querySelector('.event-flyout__picture')!, event.imageUrl);
    this.scope.listen(this.el.querySelector('.accept-button')!, 'click', () => this.clickCTAButton());
  }

  close() {
    this.closeFlyout?.();
  }

  destroy() {
    this.scope.end();
  }

  async clickCTAButton() {
    const { eventData, target } = this;
    if (!eventData) return log.warn('[EventFlyout] missing eventData');
    this.close();
    logEngineEvent('event_accept', eventData);
    const action = eventData.buttonAction;
    try {
      if (action === 'story' && target?.story_uuid) await this.openStory(target.story_uuid);
      else if (action === 'chat' && target?.channelId) {
        await app.getInstance().showGroupChatScreen({ channelId: target.channelId });
        viewManager._popAll();
      } else if (action === 'story' || action === 'chat') throw new Error('The target names nothing.');
    } catch (error) {
      log.error('Malformed data in event', error);
    }
  }

  /** Opens the reader's place in the book, which a new reader begins with its authors' characters. */
  async openStory(bookId: BookId) {
    const { storyAvatarManager, storyManager, storyCover, Managers } = app;
    const view = app.getInstance();
    const { screenClassName } = view;
    try {
      if (!isUUID(bookId)) throw new Error(`${bookId} is no book's id.`);
      // Nothing shows that the tap has counted before these have come, so they are asked for together.
      const loading = storyManager.getStoryById(bookId);
      const [book, list, place] = await Promise.all([
        loading,
        storyManager.getEpisodeList(bookId, loading),
        Managers.choiceMemoryManager.getCurrentEpisodeForBook(bookId),
      ]);
      const episodes = list?.episodes ?? [];
      const [first] = episodes;
      if (!book || !first) throw new Error(`There is no book ${bookId}.`);
      // The reader has gone elsewhere meanwhile.
      if (view.screenClassName !== screenClassName) return;
      // A book that was read to its end starts over only when the reader says so, on its page.
      if (place?.isCurrentEpisodeComplete && sameId(place.currentEpisodeId, episodes.at(-1)?.id))
        return void storyCover.show(book);
      if (!storyAvatarManager.getAvatarStyleForStoryUuid(bookId))
        storyAvatarManager.setAvatarStyleForStoryUuid(bookId, AVATAR_STYLES.AUTHORS);
      await view.showStoryScreen(first.id);
      viewManager._popAll();
    } catch (error) {
      log.warn('[EventFlyout] The story did not open.', error);
      void new AlertModal().open('The story was unable to load. Please try again.');
    }
  }
}
