import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { BROWSE_ICONS } from '../browse-icons';

export const showcase = html`
  <div class="showcase-story-list" tabindex="0" role="feed" aria-label="For you" hidden></div>
  <div class="subscription-story-list" tabindex="0" role="feed" aria-label="Following" hidden></div>
  <div class="showcase-notice showcase-following-notice" hidden></div>
  <div class="showcase-notice showcase-failure" role="alert" hidden>
    <div class="load-notice">
      <span class="load-notice__drawing">${icon('offline')}</span>
      <p class="load-notice__title">Something went wrong...</p>
      <p class="load-notice__text">Please check your connection and try again.</p>
      <button type="button" class="button button--primary button--capitals showcase-retry-button">RETRY</button>
    </div>
  </div>
  <div class="showcase-notice showcase-loading" role="status"><span class="spinner"></span>Loading…</div>
  <div class="fyp-scroll-gesture" aria-hidden="true" hidden>${BROWSE_ICONS.up}${BROWSE_ICONS.up}${BROWSE_ICONS.up}</div>
  <div class="showcase-tabs" role="tablist" hidden>
    <button type="button" role="tab" class="showcase-tab-following">Following</button>
    <span aria-hidden="true"> | </span>
    <button type="button" role="tab" class="showcase-tab-for-you">For you</button>
  </div>`;
