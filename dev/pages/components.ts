import { createElement, html } from '../../src/core/markup';
import { BasicUserItem } from '../../src/core/ui/components/basic-user-item';
import { CharacterPicker } from '../../src/core/ui/components/character-picker';
import { ImgSwitcher } from '../../src/core/ui/components/img-switcher';
import { List } from '../../src/core/ui/components/list';
import { Menu, type MenuSelection } from '../../src/core/ui/components/menu';
import { SearchField } from '../../src/core/ui/components/search-field';
import { SnapshotTextbox } from '../../src/core/ui/components/snapshot-textbox';
import { Tabs } from '../../src/core/ui/components/tabs';
import { Toast } from '../../src/core/ui/toast';
import type { DevelopmentPage } from '../development-page';
import { section } from '../examples';

const PICTURES = ['lunetide', 'lunetide'].map(
  name => `/assets/design-library/loading/loading_1024_${name}.jpg`,
);

export const page: DevelopmentPage = {
  title: 'Components',
  group: 'Interface',
  open(host) {
    const search = new SearchField();
    search.style.flex = '1';
    section(host, 'Search field').append(search);

    const tabs = new Tabs();
    tabs.el.style.flex = '1';
    tabs.update([
      { id: 'followers', name: 'Followers', badge: 12 },
      { id: 'following', name: 'Following' },
      { id: 'patrons', name: 'Patrons' },
    ]);
    tabs.active = 'followers';
    tabs.appendTo(section(host, 'Tabs'));

    const list = new List(
      BasicUserItem,
      (row, user: { playerId?: string; username: string; avatarUrl?: string }) => row.update(user),
    );
    list.el.style.cssText = 'flex: 1; min-width: 0';
    list.update([
      { playerId: '1', username: 'Mira Vale', avatarUrl: PICTURES[0] },
      { playerId: '2', username: 'A reader with a name that is far too long for one line' },
      { username: 'A reader without a profile' },
    ]);
    list.appendTo(section(host, 'List of users'));

    const menu = new Menu<{ id: string; type: string; label: string }>();
    menu.setItemTemplate(
      'entry',
      html`<button type="button" class="button button--small"></button>`,
      (element, item) => {
        element.textContent = item.label;
      },
    );
    menu.updateItems(['Hair', 'Eyes', 'Outfit'].map(label => ({ id: label, type: 'entry', label })));
    menu.element.addEventListener('menuselect', event => {
      const { item } = (event as CustomEvent<MenuSelection>).detail;
      void Toast.show({ title: String(item.id) });
    });
    section(host, 'Menu').append(menu.element);

    const picker = new CharacterPicker();
    picker.push({ key: 'you', imageURL: PICTURES[0]!, name: 'You' });
    picker.push({ key: 'other', imageURL: PICTURES[1]!, name: 'Lunetide' });
    picker.appendTo(section(host, 'Character picker'));

    const picture = createElement(html`<div style="position: relative; flex: 1; height: 240px"></div>`);
    const background = new ImgSwitcher();
    background.style.cssText = 'position: absolute; inset: 0; border-radius: var(--radius)';
    background.src = PICTURES[0]!;
    const caption = new SnapshotTextbox();
    caption.text = 'Tap to write a caption';
    caption.backgroundColor = 'rgb(0 0 0 / 60%)';
    caption.top = 0.7;
    picture.append(background);
    caption.appendTo(picture);
    section(host, 'Picture with a caption').append(picture);
  },
};
