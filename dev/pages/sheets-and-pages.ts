import { El } from '../../src/core/elements';
import { createElement, html } from '../../src/core/markup';
import { ConfirmModal } from '../../src/core/ui/dialogs/confirm-modal';
import type { PageView } from '../../src/core/ui/pages/page-view';
import { viewManager } from '../../src/core/ui/pages/view-manager';
import { AlertModalSliding } from '../../src/core/ui/sheets/alert-modal-sliding';
import type { SheetOptions } from '../../src/core/ui/sheets/modal-sliding';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';

const CONTENT = {
  title: 'Play with <b>fun mode</b> on?',
  description: 'Choices are free, and nothing is saved to your progress.',
};

const sheet = (options: SheetOptions, icon?: string) =>
  new AlertModalSliding(options).open({ ...CONTENT, okButton: 'Turn on', cancelButton: 'Not now', icon });

class NumberedPage implements PageView<{ depth: number }> {
  private depth = 0;
  private readonly element = El('div');

  getElement() {
    return this.element;
  }

  getHeaderElement() {
    return El('span', {}, `Page ${this.depth}`);
  }

  getState() {
    return { depth: this.depth };
  }

  setState({ depth }: { depth: number }) {
    this.depth = depth;
    this.element.replaceChildren();
    examples(this.element, 'Over this page', {
      'Another page': () => viewManager.push(new NumberedPage(), { depth: depth + 1 }),
      'A question': () => new ConfirmModal().open('Throw your changes away?'),
      'A sheet on top': () => sheet({ shouldShowOnTop: true }),
    });
  }
}

const menuFromBelow = (): PageView => ({
  getElement: () =>
    createElement(html`
      <div style="align-self: end; padding: var(--space-6) var(--space-5); border-radius: 28px 28px 0 0; background: var(--surface-raised)">
        A menu that slides up from the bottom. A tap above it closes it.
      </div>`),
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
  open(host) {
    examples(host, 'Sheets from below', {
      Plain: () => sheet({}),
      'With buttons and icon': () => sheet({ isButtonsHidden: false }, '/assets/img/ui/icon.svg'),
      'With a close icon': () => sheet({ closeOnXButtonClick: true, xButtonPosition: 'right' }),
    });
    examples(host, 'Pages', {
      'A page': () => viewManager.push(new NumberedPage(), { depth: 1 }),
      'A menu from below': () => viewManager.push(menuFromBelow()),
    });
  },
};
