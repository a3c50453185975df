/*
 * Builds the markup of a page that lists people, and of one row in it. Title, tabs, state and rows
 * begin as empty elements, which are found by class and filled later.
 */
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';

export const peopleList = () => html`
  <div class="people-list">
    <header class="page-header">
      <button type="button" class="icon-button people-list__back" aria-label="Back">${icon('back')}</button>
      <h1 class="people-list__title" dir="auto"></h1>
    </header>
    <div class="people-list__tabs"></div>
    <div class="people-list__search">
      <button type="button" class="people-list__cancel">Cancel</button>
    </div>
    <div class="people-list__state"></div>
    <div class="people-list__rows"></div>
  </div>`;

/**
 * The follow button's label is an empty span beside the icon, so its words can change without the
 * icon being built again.
 */
export const personRow = () => html`
  <div class="person-row">
    <span class="person-row__place"></span>
    <button type="button" class="person-row__picture">${portrait()}</button>
    <span class="person-row__texts"><span class="person-row__name" dir="auto"></span></span>
    <button type="button" class="button person-row__follow">${icon('check')}<span></span></button>
  </div>`;
