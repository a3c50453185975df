/*
 * Mounts the discovery page and ties everything it needs to one visit, a scope that ends when the
 * screen closes or opens anew. The loaders supply shelves, cards and searches, while the callbacks
 * here turn taps into navigation, most of them behind a guard against double taps. Those who call
 * whenFilled wait until the page's stories have been loaded or have failed to load. A tapped story
 * is looked up first, and its cover opens only if the visit is still the same.
 */
import type { BookId, EpisodeId } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import type { ShowcaseOptions } from '../../../browse/feed/showcase';
import { recordOfOldStory } from '../../../browse/filtered/record-of-old-story';
import { logTemplateUse } from '../../../browse/log-template-use';
import { CLIENT_CONFIG } from '../../../config/client-config';
import { SCREEN_TYPE } from '../../../config/enumerations';
import { runtime } from '../../../config/runtime';
import { GENERIC_FAILURE } from '../../../config/texts';
import { MULTIPLAYER_LIVES_LIST_POLL_INTERVALS } from '../../../config/timers';
import { isUUID } from '../../../core/data/is-uuid';
import { log } from '../../../core/log';
import { Scope } from '../../../core/scope';
import { Waiters } from '../../../core/timing/waiters';
import { disableButtonToPreventDoubleClick } from '../../../core/touch/taps';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { StyleUpdater } from '../../../core/ui/keyboard-style-updater';
import { Screen } from '../../../core/ui/screen';
import { stripAnswer } from '../../../live/entry/strip-answer';
import { norvanStorage } from '../../../storage/norvan-storage';
import type { LiveSessionStripParams } from '../../discovery/discovery-types';
import { renderDiscoveryPageScreen } from '../../discovery/render-discovery-page-screen';
import { discoveryLoaders } from './discovery-loaders';
import { StoryBoxes } from './story-boxes';

declare module '../../../app/registry' {
  interface Views {
    discovery: Discovery;
  }
}

/**
 * Each kind of tap has a key of its own, so a tap on a creator doesn't block one on a story.
 */
const accepts = (tap: string) => disableButtonToPreventDoubleClick(`discovery_on_click_${tap}`);

/** The screen doesn't wait for the list of sessions; the strip does, since it opens only on its first load. */
function liveSessionStripParams(): LiveSessionStripParams {
  const { analytics, streamsFeedManager } = app.Managers;
  // Started once, when the parameters are built. Every poll awaits this same promise, so after the
  // first load the polls go straight on to the current result.
  const firstFetch = streamsFeedManager.start(true);
  return {
    async getMultiplayerLobbies() {
      await firstFetch;
      return streamsFeedManager.getStreamsResult();
    },
    liveSessionsPollIntervals: MULTIPLAYER_LIVES_LIST_POLL_INTERVALS,
    async onClickStoryLiveSessionStrip(multiplayerId) {
      if (!accepts('story_live_session_strip')) return undefined;
      return stripAnswer(await app.enterRoom('discoveryStrip', { multiplayerId }));
    },
    displayNotificationModal: showNotice,
    analyticsOpenLiveSession: () => analytics.logEvent('open_live_session_strip'),
    analyticsCloseLiveSession: () => analytics.logEvent('close_live_session_strip'),
    isVisiblePermanently: false,
    getIsNewUser: () => app.user.isFirst24Hours(),
    screenName: SCREEN_TYPE.Discovery,
  };
}

/** Shows the discovery page: gives it its data, and turns its taps into navigation. */
export class Discovery extends Screen {
  private readonly boxes = new StoryBoxes();
  private readonly unclickableShelves =
    app.clientConfig.getValue(CLIENT_CONFIG.DiscoverConfig, 'unclickableShelves') ?? [];
  private visit = new Scope();
  private readonly filled = new Waiters();
  private isOpeningStory = false;

  override get className() {
    return 'creation-tools-screen-react-client';
  }

  override didOpen(options?: ShowcaseOptions) {
    // An opening may follow another without a close between them. Ending the former visit first
    // cancels its waiting searches and lets go of its mount before the new one fills the same
    // element.
    this.visit.end();
    this.visit = new Scope();
    // Closed before the page can ask for its stories, so that whenFilled answers for this opening
    // and not for the last.
    this.filled.close();
    const loaders = discoveryLoaders(this.boxes, this.visit, options?.skipModalCheck ?? false);
    this.visit.add(
      renderDiscoveryPageScreen({
        container: this.el,
        ...loaders,
        // With finally, a failed load also releases those who wait in whenFilled; the page still
        // gets the rejection.
        loadStories: () => loaders.loadStories().finally(() => this.filled.open()),
        onClickStory: (...tap) => this.onClickStory(...tap),
        // The page opens the search for the tag itself.
        onClickHashTag: () => accepts('hashtag'),
        onClickCreator: (creatorId, username) =>
          accepts('creator') && app.viewPlayerProfile(null, { creatorId, username }),
        onClickPlayer: playerId => accepts('player') && app.viewPlayerProfile(playerId),
        norvanStorage,
        liveSessionStripParams: liveSessionStripParams(),
        // At a start the tags may become known only after the mount.
        get nsfwHashtagsList() {
          return runtime.NSFW_HASHTAGS;
        },
        unclickableShelves: this.unclickableShelves,
      }),
    );
    app.footer.unlockButtons(true, true);
    app.rewardCodes
      .grantQueuedItems()
      .catch(error => log.warn('[DISCOVERY] The queued rewards stay.', error));
    app.footer.remove(false);
    StyleUpdater.enableKeyboardHeight(true);
    app.Managers.analytics.logEvent('social_contacts_button_shown', {
      player_id: app.user.id,
      screen: 'discovery',
      icon_button: true,
    });
  }

  override didClose() {
    this.visit.end();
    StyleUpdater._setKeyboardHeight(0);
    StyleUpdater.enableKeyboardHeight(false);
  }

  whenFilled() {
    return this.filled.when();
  }

  private async onClickStory(bookId: BookId, shelf: string, episodeId?: EpisodeId) {
    if (this.isOpeningStory || !accepts('story')) return;
    // Kept before the await, because didOpen puts a new scope into this.visit. Read afterwards,
    // the field could show a running visit to a tap that belongs to an ended one.
    const { visit } = this;
    this.isOpeningStory = true;
    // A rejected lookup becomes null, so the flag below is reset and later taps are not shut out.
    const book = await (isUUID(bookId)
      ? app.storyManager.getStoryById(bookId)
      : recordOfOldStory(bookId)
    ).catch(() => null);
    this.isOpeningStory = false;
    // Checked before the notice, so a reader who has left sees neither the failure nor the cover.
    if (visit.isEnded) return;
    if (!book) return showNotice(GENERIC_FAILURE);
    // Fills only a missing count: undefined becomes 0, while 7 stays 7. A book without stats is
    // left without them.
    if (!isUUID(bookId) && book.stats) book.stats.commentCount ??= 0;
    void app.storyCover.show(book);

    const { analytics } = app.Managers;
    if (shelf === 'search') analytics.logEvent('search_result_clicked', { book_uuid: bookId });
    else analytics.logEvent('search_screen_clicked', { shelf, story_uuid: bookId });
    if (book.isPrompt) logTemplateUse(book, shelf === 'search' ? 'search' : 'discovery', episodeId);
  }
}
