/*
 * Opens sheets in several forms and pushes pages onto the view manager. ChapterPage can push
 * another of its kind, so a stack grows as deep as one likes, and it can open a question or a
 * sheet over itself. The menu is a page too, built as a plain object that slides up and asks to be
 * closed on a click.
 */
import { El } from '../../src/core/elements';
import { createElement, html } from '../../src/core/markup';
import { ConfirmModal } from '../../src/core/ui/dialogs/confirm-modal';
import { icon } from '../../src/core/ui/icons';
import type { PageView } from '../../src/core/ui/pages/page-view';
import { viewManager } from '../../src/core/ui/pages/view-manager';
import { AlertModalSliding } from '../../src/core/ui/sheets/alert-modal-sliding';
import type { SheetOptions } from '../../src/core/ui/sheets/modal-sliding';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';
import './sheets-and-pages.css';

const CONTENT = {
  title: 'Play with <b>fun mode</b> on?',
  description: 'Choices are free, and nothing is saved to your progress.',
};

/**
 * Options go to the constructor, the content to open. The labels are the same for all the
 * examples, which differ just in options and picture; without a picture, icon is undefined.
 */
const sheet = (options: SheetOptions, picture?: string) =>
  new AlertModalSliding(options).open({
    ...CONTENT,
    okButton: 'Turn on',
    cancelButton: 'Not now',
    icon: picture,
  });

/**
 * A page that keeps one element for its whole life and refills it when its state is set. Until
 * setState runs, the chapter is 0 and the element is empty.
 */
class ChapterPage implements PageView<{ chapter: number }> {
  private chapter = 0;
  private readonly element = El('div');

  getElement() {
    return this.element;
  }

  /**
   * Built anew on each call from the current chapter, so a header fetched before setState would
   * read "Chapter 0".
   */
  getHeaderElement() {
    return El('span', {}, `Chapter ${this.chapter}`);
  }

  /**
   * Has the same shape that setState takes, so a saved state can be put back as it is.
   */
  getState() {
    return { chapter: this.chapter };
  }

  setState({ chapter }: { chapter: number }) {
    this.chapter = chapter;
    // Without emptying the element first, a second setState would add another set of buttons below
    // the old ones.
    this.element.replaceChildren();
    // The buttons close over the chapter given here. On chapter 2, "The next page" pushes a fresh
    // ChapterPage with chapter 3 and leaves this one's state alone.
    examples(this.element, 'Over this page', {
      'The next page': [
        'this one keeps its state',
        () => viewManager.push(new ChapterPage(), { chapter: chapter + 1 }),
      ],
      'A question': () => new ConfirmModal().open('Throw your changes away?'),
      'A sheet on top': () => sheet({ shouldShowOnTop: true }),
    });
  }
}

const menuFromBelow = (): PageView => ({
  // Unlike ChapterPage, this makes a new menu on each call, with its own listener.
  getElement: () => {
    const menu = createElement(html`
      <div class="menu-from-below">
        ${(['bell', 'person', 'heart'] as const).map(
          (name, index) => html`
            <button type="button">${icon(name)}${['Notifications', 'Your account', 'Invite a friend'][index]}</button>`,
        )}
      </div>`);
    // A click on a button bubbles up to the menu, so this one listener serves all three, and a
    // click between them counts as well. The close event bubbles too, so that an element above the
    // menu can hear it.
    menu.addEventListener('click', () => menu.dispatchEvent(new CustomEvent('close', { bubbles: true })));
    return menu;
  },
  usesCustomHeader: true,
  shouldHideOnEmptySpaceClick: true,
  customClassList: ['no-back'],
  animateDirection: {
    show: [{ transform: 'translateY(100%)' }, { transform: 'none' }],
    hide: [{ transform: 'none' }, { transform: 'translateY(100%)' }],
  },
});

export const page: DevelopmentPage = {
  title: 'Sheets and pages',
  group: 'Interface',
  intro: 'Sheets rise from below, pages come from the right. Back takes away the one in front.',
  open(host) {
    examples(host, 'Sheets', {
      Plain: ['a tap above it closes it', () => sheet({})],
      'With buttons and a picture': () => sheet({ isButtonsHidden: false }, '/assets/img/ui/icon.svg'),
      'With a close icon': () => sheet({ closeOnXButtonClick: true, xButtonPosition: 'right' }),
    });
    examples(host, 'Pages', {
      'A page': [
        'and as many above it as you like',
        () => viewManager.push(new ChapterPage(), { chapter: 1 }),
      ],
      'A menu from below': ['a page without a header', () => viewManager.push(menuFromBelow())],
    });
  },
};
