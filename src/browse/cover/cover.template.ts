/*
 * Holds the markup of a cover and of the small pieces repeated inside it. The cover is a fixed
 * skeleton without any book's data: `CoverView` copies it and fills the parts by class name. A
 * control names its effect in `data-action`, which `ShowcaseStoryItem` looks up when a click
 * reaches the cover, so class names and actions here are a contract with both.
 */
import type { BookAuthor } from '../../../contracts/story-content';
import { isVerifiedAuthor } from '../../catalog/books/author-line';
import { tagLabel } from '../../config/runtime';
import { html, type TrustedMarkup } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { BROWSE_ICONS } from '../browse-icons';

/**
 * The name serves three ends: the class by which the count and the icon are found, the action of
 * the click, and the key in `showCounts`. Renaming one means renaming all. The count starts empty
 * because the statistics come later.
 */
const counter = (name: string, label: string, drawing: TrustedMarkup, needs = '') => html`
  <button type="button" class="cover__action showcase-story-${name}" data-action="${name}" data-needs="${needs}">
    <span class="cover__round" role="img" aria-label="${label}">${drawing}</span><span class="cover__count"></span>
  </button>`;

/**
 * The place comes back as text in `data-place` and is turned into a number to find the author
 * again. `dir="auto"` lets a right-to-left name run its own way beside others.
 */
export const authorItem = (author: BookAuthor, place: number) => html`
  <button type="button" class="cover__author" data-action="author" data-place="${place}"><span dir="auto">${author.name?.trim()}</span>${
    isVerifiedAuthor(author) && BROWSE_ICONS.verified
  }</button>`;

/**
 * `data-tag` keeps the raw tag for the search, while the reader sees its label.
 */
export const tagItem = (tag: string) =>
  html`<button type="button" class="cover__tag" data-action="tag" data-tag="${tag}">#${tagLabel(tag)}</button>`;

/**
 * Shown as the time label of a tournament, under the key `challenge`.
 */
export const survivalBadge = html`${BROWSE_ICONS.trophy}Survival<small>beta</small>`;

/**
 * The class `showcase-story-item` is how the cards on the page are found, and `lazy` is the state
 * until the avatar may load. Parts that depend on the book start hidden, so a cover shows no
 * buttons or badges before it has one. The label of Play must remain a direct child span, since
 * the view replaces its text with "Resume" by that path.
 */
export const cover = html`
  <article class="showcase-story-item cover lazy">
    <div class="cover__book">
      <div class="cover__art"><img class="cover__image" alt="" decoding="async" draggable="false"></div>
      <div class="cover__body">
        <div class="cover__about">
          <div class="cover__badges">
            <span class="cover__badge cover__time-label" hidden></span>
            <span class="cover__badge cover__label" hidden></span>
            <span class="cover__badge cover__template-label" hidden>TEMPLATE</span>
          </div>
          <p class="cover__facts"><span class="cover__episode"></span><span class="cover__release" hidden></span></p>
          <h2 class="cover__title" dir="auto"></h2>
          <div class="cover__authors"></div>
          <p class="cover__description" dir="auto"></p>
          <div class="cover__tags"></div>
        </div>
        <div class="cover__actions">
          <div class="cover__creator">
            <button type="button" class="showcase-story-author-avatar" data-action="avatar" aria-label="The author’s profile">${icon('person')}</button>
            <button type="button" class="cover__follow" data-action="follow" aria-label="Follow">
              <span class="cover__follow-faces">${BROWSE_ICONS.plus}${icon('check')}</span>
            </button>
          </div>
          ${counter('favorites', 'Favorite', BROWSE_ICONS.bookmark)}
          ${counter('comments', 'Comments', icon('chat'))}
          ${counter('shares', 'Share', BROWSE_ICONS.share, 'links')}
          <button type="button" class="cover__disc" data-action="disc" aria-label="More stories like this" hidden></button>
          <button type="button" class="cover__more" data-action="more" aria-label="More">${icon('more')}</button>
        </div>
        <div class="cover__foot">
          <div class="cover__template-tags" hidden></div>
          <div class="cover__buttons">
            <button type="button" class="button button--primary cover__play" data-action="play" hidden>${BROWSE_ICONS.start}<span>Play</span></button>
            <button type="button" class="button cover__stream" data-action="stream" hidden>${icon('stream')}Stream</button>
          </div>
          <p class="cover__small-print cover__survival" hidden>Survival games can only be played in streams.</p>
          <p class="cover__small-print cover__revenue"></p>
        </div>
      </div>
    </div>
    <div class="cover__template-popup" hidden></div>
  </article>`;
