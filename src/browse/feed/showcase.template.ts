/*
 * Markup of the main feed: a list for each tab, the notices, the swipe hint and the tabs. All but
 * the loading notice start hidden; Showcase finds the parts by class name and shows them in turn,
 * so a class renamed here must change there too.
 */
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { loadNotice } from '../../core/ui/load-states';
import { BROWSE_ICONS } from '../browse-icons';

const failure = loadNotice({
  drawing: icon('offline'),
  title: 'Something went wrong...',
  text: 'Please check your connection and try again.',
  button: html`<button type="button" class="button button--primary button--capitals showcase-retry-button">RETRY</button>`,
});

/**
 * The tabindex lets FeedList focus a list for the arrow keys, and the common class showcase-notice
 * lets showLoading switch all notices in one loop.
 */
export const showcase = html`
  <div class="showcase-story-list" tabindex="0" role="feed" aria-label="For you" hidden></div>
  <div class="subscription-story-list" tabindex="0" role="feed" aria-label="Following" hidden></div>
  <div class="showcase-notice showcase-following-notice" hidden></div>
  <div class="showcase-notice showcase-failure" role="alert" hidden>
    ${failure}
  </div>
  <div class="showcase-notice showcase-loading" role="status"><span class="spinner"></span>Loading…</div>
  <div class="fyp-scroll-gesture" aria-hidden="true" hidden>${BROWSE_ICONS.up}${BROWSE_ICONS.up}${BROWSE_ICONS.up}</div>
  <div class="showcase-tabs" role="tablist" hidden>
    <button type="button" role="tab" class="showcase-tab-following">Following</button>
    <span aria-hidden="true"> | </span>
    <button type="button" role="tab" class="showcase-tab-for-you">For you</button>
  </div>`;
