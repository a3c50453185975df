/*
 * Holds the fixed markup of the message center: the header over a sub-view, and the notice that
 * stands in an empty tab. The keys of the notices also define the tab names used for routes and
 * badges.
 */
import { createElement, html } from '../../core/markup';
import { icon, lineIcon } from '../../core/ui/icons';
import { loadNotice } from '../../core/ui/load-states';
import { SOCIAL_ICONS } from '../icons';

/**
 * The episode button starts out empty, because the title is looked up later and appended to it.
 * MessageCenter finds the three buttons by their class names.
 */
export const subViewHeader = (title: string) => html`
  <header class="sub-view-header">
    <button type="button" class="icon-button sub-view-header__back" aria-label="Back">${icon('back')}</button>
    <h2>${title}</h2>
    <button type="button" class="button button--quiet button--small sub-view-header__more">SHOW MORE</button>
    <p class="sub-view-header__from">
      ${SOCIAL_ICONS.comment} From <button type="button" class="sub-view-header__episode"></button>
    </p>
  </header>`;

export const BOOK_ICON = lineIcon(
  html`<path d="M12 6.5C10 5 7 4.5 3.5 5v13c3.5-.5 6.5 0 8.5 1.5 2-1.5 5-2 8.5-1.5V5C17 4.5 14 5 12 6.5v13"/>`,
);

const EMPTY_TABS = {
  activity: {
    drawing: SOCIAL_ICONS.comment,
    title: 'Start a conversation in your favorite story.',
    text: 'Here you will find answers to your in-story comments!',
  },
  inbox: {
    drawing: lineIcon(
      html`<path d="M3 17v-6a4 4 0 0 1 8 0v6zM7 7h10a4 4 0 0 1 4 4v6H11M13 17v4.5M15.5 12V3H19v2.5h-3.5"/>`,
    ),
    title: 'Your inbox is home to your updates and rewards!',
    text: 'Check here daily to avoid missing out!',
  },
  storyComments: {
    drawing: BOOK_ICON,
    title: 'What are readers saying about your stories?',
    text: 'Here you will find unread comments and replies on your stories!',
  },
};

/**
 * Follows the keys above, so a tab added there also needs a starting badge and a label in
 * MessageCenter.
 */
export type TabName = keyof typeof EMPTY_TABS;

export const emptyTab = (tab: TabName) => createElement(loadNotice(EMPTY_TABS[tab]));
