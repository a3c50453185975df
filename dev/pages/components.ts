/*
 * Puts one section on the page for each small interface piece, filled with fixed samples. The
 * functions share nothing but the host, and they run in the order in which the sections appear.
 * Where a piece has a choice or a next state, its function adds the listener that makes it
 * respond, so that it can be tried out and not only looked at.
 */
import { El } from '../../src/core/elements';
import { createElement, html } from '../../src/core/markup';
import { BasicUserItem } from '../../src/core/ui/components/basic-user-item';
import { CharacterPicker } from '../../src/core/ui/components/character-picker';
import { ImgSwitcher } from '../../src/core/ui/components/img-switcher';
import { List } from '../../src/core/ui/components/list';
import { Menu, type MenuSelection } from '../../src/core/ui/components/menu';
import { SearchField } from '../../src/core/ui/components/search-field';
import { SnapshotTextbox } from '../../src/core/ui/components/snapshot-textbox';
import { Tabs } from '../../src/core/ui/components/tabs';
import type { DevelopmentPage } from '../development-page';
import { section } from '../examples';
import './components.css';

const background = (name: string) => `/assets/prod/backgrounds/${name}.jpg`;
const cover = (name: string) => `/images/covers/${name}-square-thumbnail.jpg`;

function showSearchFields(host: HTMLElement) {
  const group = section(host, 'Search field');
  // Two fields side by side, one empty and usable, the other filled and disabled.
  const [search, disabled] = [new SearchField(), new SearchField()];
  disabled.value = 'lighthouse';
  disabled.disabled = true;
  group.append(search, disabled);
}

function showTabs(host: HTMLElement) {
  const group = section(host, 'Tabs');
  const people = new Tabs();
  people.update([
    { id: 'followers', name: 'Followers', badge: 12 },
    { id: 'following', name: 'Following' },
    { id: 'patrons', name: 'Patrons' },
  ]);
  people.active = 'followers';
  people.appendTo(group);

  // The second set covers the other way to describe a tab: an empty name, with the text, an icon
  // and a count given separately.
  const rewards = new Tabs();
  // Fields common to both tabs, spread into each entry below.
  const tab = { name: '', class: 'components-tab-label' };
  rewards.update([
    { ...tab, id: 'hearts', text: 'Hearts', icon: '/assets/img/ui/icon.svg', count: 3 },
    { ...tab, id: 'gifts', text: 'Gifts' },
  ]);
  rewards.active = 'hearts';
  rewards.appendTo(group);
}

function showUsers(host: HTMLElement) {
  // The second argument tells the list how to hand a user to its row.
  const list = new List(
    BasicUserItem,
    (row, user: { playerId?: string; username: string; avatarUrl?: string }) => row.update(user),
  );
  // Three cases that differ in layout: a user with a picture, a name too long for one line, and a
  // user without an id.
  list.update([
    { playerId: '1', username: 'Mira Vale', avatarUrl: cover('dark') },
    { playerId: '2', username: 'A reader with a name that is far too long for one line' },
    { username: 'Someone without a profile' },
  ]);
  list.appendTo(section(host, 'List of users'));
}

function showMenu(host: HTMLElement) {
  const menu = new Menu<{ id: string; type: string }>();
  menu.element.className = 'components-menu';
  // The template's name, “entry”, is the type that the items below carry, and it is registered
  // before they are added.
  menu.setItemTemplate(
    'entry',
    html`<button type="button" class="button button--small"></button>`,
    (element, { id }) => {
      element.textContent = id;
    },
  );
  menu.updateItems(['Hair', 'Eyes', 'Mouth', 'Outfit', 'Glasses'].map(id => ({ id, type: 'entry' })));
  // Goes through all entries and not just the chosen one, so the former choice loses its primary
  // look in the same pass. With null, every entry becomes secondary.
  const choose = (chosen: Element | null) => {
    for (const entry of menu.element.children) {
      entry.classList.toggle('button--primary', entry === chosen);
      entry.classList.toggle('button--secondary', entry !== chosen);
    }
  };
  // Needs the entries to be there already, hence after `updateItems`; otherwise there would be no
  // first child to mark.
  choose(menu.element.firstElementChild);
  // The menu reports a choice by an event whose detail holds the chosen element, which is compared
  // with the children by identity.
  menu.element.addEventListener('menuselect', event =>
    choose((event as CustomEvent<MenuSelection>).detail.element),
  );
  section(host, 'Menu').append(menu.element);
}

function showCharacters(host: HTMLElement) {
  const picker = new CharacterPicker();
  picker.push({ key: 'you', imageURL: cover('dark'), name: 'You' });
  picker.push({ key: 'other', imageURL: cover('saffron'), name: 'Ines' });
  // A click may hit something inside a character, so the entry is searched upwards. Between the
  // entries nothing is found, and the choice stays as it was.
  picker.on('click', event => {
    const chosen = (event.target as Element).closest('[data-type="character"]');
    if (chosen) for (const entry of picker.el.children) entry.classList.toggle('active', entry === chosen);
  });
  // Marks the first character from the start with the same class that a click sets.
  picker.el.firstElementChild?.classList.add('active');
  picker.appendTo(section(host, 'Character picker'));
}

function showCaption(host: HTMLElement) {
  // The first name is the one on show. The button rotates the array in place.
  const scenes = ['marrow_harbour', 'saffron_market', 'dark_dome'];
  const picture = El('div', 'components-picture');
  const switcher = new ImgSwitcher();
  switcher.src = background(scenes[0]!);
  const caption = new SnapshotTextbox();
  caption.text = 'Tap to write a caption';
  caption.backgroundColor = 'rgb(0 0 0 / 60%)';
  caption.top = 0.74;
  picture.append(switcher);
  caption.appendTo(picture);

  const next = createElement(
    html`<button type="button" class="button button--secondary button--small">Next picture</button>`,
  );
  next.addEventListener('click', () => {
    // Moves the first scene to the end: harbour, market, dome becomes market, dome, harbour. After
    // three clicks the order is the initial one again, so the list never runs out.
    scenes.push(scenes.shift()!);
    switcher.src = background(scenes[0]!);
  });
  section(host, 'Picture with a caption').append(picture, next);
}

export const page: DevelopmentPage = {
  title: 'Components',
  group: 'Interface',
  intro: 'Small pieces that screens are put together from. Arrow keys move between tabs.',
  open(host) {
    // The order of this list is the order of the sections on the page.
    for (const show of [showSearchFields, showTabs, showUsers, showMenu, showCharacters, showCaption])
      show(host);
  },
};
