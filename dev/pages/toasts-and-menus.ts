import { createElement, html } from '../../src/core/markup';
import { ToolTip } from '../../src/core/ui/components/tool-tip';
import { ContextMenu } from '../../src/core/ui/menus/context-menu';
import { Flyout } from '../../src/core/ui/menus/flyout';
import { Toast } from '../../src/core/ui/toast';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';

class EventDetails {
  readonly el = createElement(html`<div style="padding: 64px var(--space-5)"></div>`);

  build({ name }: { name: string }) {
    this.el.append(createElement(html`<h1>${name}</h1>`), 'Friday at nine. Eleven readers will come.');
  }
}

export const page: DevelopmentPage = {
  title: 'Toasts, menus and hints',
  group: 'Interface',
  open(host) {
    examples(host, 'Toasts', {
      Plain: () => Toast.show({ title: 'Saved', body: 'Your place in the story is safe.' }),
      'With a button': () =>
        Toast.show({
          title: 'Mira has started a session',
          body: 'The Lighthouse at Quiet Bay, episode 3',
          image: '/assets/design-library/loading/loading_1024_lunetide.jpg',
          button: 'Join',
          dismissible: true,
          timeout: -1,
        }),
      Error: () => Toast.showGenericError(),
      Hide: () => Toast.hide(),
    });

    const row = section(host, 'Context menu');
    const more = createElement(
      html`<button type="button" class="button button--secondary" style="margin-left: auto">Actions</button>`,
    );
    more.addEventListener('click', () =>
      ContextMenu.open(more, [
        {
          name: 'Make a co-host',
          action: () => Toast.show({ title: 'Mira is a co-host now' }),
          icon: '/assets/img/ui/icon.svg',
        },
        { name: 'Mute', action: () => {} },
        { name: 'Remove from the room', action: () => {}, classes: ['danger'] },
      ]),
    );
    row.append(more);

    const container = createElement(html`<div></div>`);
    host.append(container);
    const flyout = new Flyout(container);
    examples(host, 'Flyout', {
      'Event details': () => flyout.displayFlyout(EventDetails, { name: 'Reading night' }),
    });

    const hints = section(host, 'Pointing hints');
    hints.style.cssText = 'position: relative; height: 200px';
    const hint = (message: string, side: number, x: string, y: string) => {
      const tip = new ToolTip({ message, container: hints, side });
      tip.x = x;
      tip.y = y;
      tip.display();
    };
    hint('Tap here to see the audience list!', ToolTip.POINTING_SIDE.LEFT, '0', '8px');
    hint('Turn Full Screen Mode OFF to enjoy the story', ToolTip.POINTING_SIDE.RIGHT, '90px', '100px');
  },
};
