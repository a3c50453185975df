/*
 * Builds a page of examples for what appears over a screen: toasts, a context menu, a flyout and
 * pointing hints. open adds the sections in turn and registers the hiding of the toast with its
 * scope. The menu and the hints need an element to attach to, so their functions first put a
 * button into a section; toasts and the flyout open straight from the example buttons.
 */
import { createElement, html } from '../../src/core/markup';
import { ToolTip } from '../../src/core/ui/components/tool-tip';
import { type IconName, icon } from '../../src/core/ui/icons';
import { ContextMenu } from '../../src/core/ui/menus/context-menu';
import { flyoutInstance } from '../../src/core/ui/menus/flyout';
import { Toast } from '../../src/core/ui/toast';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';
import './toasts-and-menus.css';

/**
 * displayFlyout gets this class itself along with the data, which has the shape that build takes.
 * el exists from construction on, so build only appends to it.
 */
class EventDetails {
  readonly el = createElement(html`<div class="reading-night"></div>`);

  build({ name }: { name: string }) {
    this.el.append(
      createElement(html`<img src="/assets/prod/backgrounds/marrow_harbour.jpg" alt="">`),
      createElement(html`<h2>${name}</h2>`),
      createElement(
        html`<p>Friday at nine. Eleven readers will come, and Mira reads the first choice aloud.</p>`,
      ),
    );
  }
}

/** A participant as the host of a room sees him. */
function showContextMenu(host: HTMLElement) {
  const row = createElement(html`
    <div class="toasts-participant">
      <span class="toasts-face">${icon('person')}</span><b>Mira Vale</b>
      <button type="button" class="icon-button" aria-label="Actions on Mira Vale">${icon('more')}</button>
    </div>`);
  const button = row.querySelector('button')!;
  button.addEventListener('click', () =>
    ContextMenu.open(button, [
      {
        name: 'Make a co-host',
        action: () => Toast.show({ title: 'Mira is a co-host now' }),
        icon: '/assets/img/ui/icon.svg',
      },
      { name: 'Mute', action: () => Toast.show({ title: 'Mira is muted' }) },
      {
        name: 'Remove from the room',
        action: () => Toast.show({ title: 'Mira has left the room' }),
        classes: ['toasts-danger'],
      },
    ]),
  );
  section(host, 'Context menu').append(row);
}

function showHints(host: HTMLElement) {
  const { LEFT, RIGHT } = ToolTip.POINTING_SIDE;
  const { TOP, BOTTOM } = ToolTip.POINTING_VERTICAL_PLACEMENT;
  const place = section(host, 'Pointing hints');
  // Makes one line with a button and its hint, which shows at once and again on a tap. side and
  // placement take ToolTip's own constants.
  const control = (name: IconName, label: string, hint: string, side: number, placement: number) => {
    const line = createElement(html`
      <div class="toasts-hint"><button type="button" class="icon-button" aria-label="${label}">${icon(name)}</button></div>`);
    place.append(line);
    const show = () => {
      // The hint lives inside its line, so finding the wrapper there means that it is still
      // showing; without this check repeated taps would stack hints.
      if (line.querySelector('.tooltip-wrapper')) return;
      new ToolTip({ message: hint, container: line, side, placement }).display();
    };
    // The second argument sets the class outright: on for RIGHT, off for LEFT.
    line.classList.toggle('toasts-hint--right', side === RIGHT);
    line.querySelector('button')!.addEventListener('click', show);
    // Runs after the line has been appended, so the hint opens in a container that is already in
    // place.
    show();
  };
  control('person', 'Audience', 'Tap here to see the audience list!', LEFT, TOP);
  control('discover', 'Full screen', 'Turn Full Screen Mode OFF to enjoy the story', RIGHT, BOTTOM);
}

export const page: DevelopmentPage = {
  title: 'Toasts, menus and hints',
  group: 'Interface',
  intro:
    'What comes over a screen for a moment. A tap on a hint ends it, a tap on its button brings it back.',
  open(host, scope) {
    examples(host, 'Toasts', {
      Plain: () => Toast.show({ title: 'Saved', body: 'Your place in the story is safe.' }),
      'With a button': [
        'stays until a tap or a swipe',
        () =>
          Toast.show({
            title: 'Mira has started a session',
            body: 'Nine Minutes of Dark, episode 3',
            image: '/images/covers/dark-square-thumbnail.jpg',
            button: 'Join',
            dismissible: true,
            timeout: -1,
          }),
      ],
      Error: () => Toast.showGenericError(),
    });
    // The toast with timeout -1 waits for a tap or a swipe, so it could stay over the next page if
    // leaving this one didn't hide it.
    scope.add(() => Toast.hide());
    showContextMenu(host);

    examples(host, 'Flyout', {
      'Event details': [
        'slides in from the right',
        () => flyoutInstance().displayFlyout(EventDetails, { name: 'Reading night' }),
      ],
    });
    showHints(host);
  },
};
