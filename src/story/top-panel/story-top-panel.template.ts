/*
 * Supplies the static markup of the full story panel, which other code turns into elements and
 * then fills. The names that code passes to `partsOf`, such as `host-name`,
 * `story-player-count-container` and `tooltip-main-wrapper`, appear here as classes, so a class
 * can only be renamed together with its lookups. Icons and the app's short name are put in once,
 * when the module loads.
 */
import { APP_SHORT_NAME } from '../../config/environments';
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { STORY_ICONS } from '../story-icons';

/**
 * Buttons with the class `removed` start out of view until code takes it away. The count of 1 and
 * the "0/3" are only first values. The host's name has a span of its own inside
 * `player-host-name`, so writing a new name leaves the outer element and its click listener alone;
 * likewise the role can change without wiping the hearts beside it. The empty wrapper at the end
 * is the container for the panel's tooltips.
 */
export const storyTopPanel = html`
  <div class="story-top-panel-wrapper">
    <div class="story-top-panel-background"></div>
    <div class="show-single-player-hud-click-area"></div>
    <div class="story-top-panel-row">
      <div class="story-top-panel-back-button-container">
        <button type="button" class="icon-button story-back-button" aria-label="Leave the story">${icon('back')}</button>
      </div>
      <div class="host-container">
        <button type="button" class="host-picture-wrapper" id="multiplayer-host-panel-picture" aria-label="The host’s profile">
          ${portrait()}
        </button>
        <div class="host-description-wrapper">
          <span class="player-host-name" dir="auto"><span class="host-name"></span></span>
          <span class="player-role"><span class="role"></span> <b class="cheering-hearts-collected removed"></b></span>
        </div>
        <span class="story-top-panel-watermark" aria-hidden="true">${APP_SHORT_NAME}</span>
      </div>
      <button type="button" class="story-player-count-container" title="Audience list">
        <span class="unseen">Audience </span>${icon('person')}<span class="story-player-count">1</span>
      </button>
      <button type="button" class="icon-button story-top-panel-rewards-icon removed" title="Daily goal">
        <span class="unseen">Daily goal </span>
        <img class="rewards-icon-image" alt=""><span class="rewards-icon-subtitle">0/3</span>
      </button>
      <div class="story-top-panel-buttons-share">
        <button type="button" class="icon-button episode-share-button removed" data-needs="links" aria-label="Share">${STORY_ICONS.share}</button>
        <button type="button" class="icon-button stream-share-button removed" data-needs="links" aria-label="Share">${STORY_ICONS.share}</button>
      </div>
      <div class="story-top-panel-buttons-edit">
        <button type="button" class="icon-button moderation-button removed" aria-label="More">${icon('more')}</button>
      </div>
      <button type="button" class="icon-button story-top-panel-replay-button" aria-label="Replay from a choice">${STORY_ICONS.replay}</button>
      <button type="button" class="story-top-panel-my-progress-container removed" title="My Progress">
        <span class="unseen">My Progress </span>
        <span class="story-top-panel-my-progress-icon"></span>
      </button>
    </div>
    <div class="story-top-panel-hud-item-balances">
      <button type="button" class="heart_container hearts-pill" data-needs="purchases" title="Get hearts">${icon('heart')}<span class="user-heart-amount"></span><span class="unseen"> hearts</span></button>
    </div>
    <div class="tooltip-main-wrapper"></div>
  </div>`;
