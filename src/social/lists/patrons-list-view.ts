/*
 * Shows the patrons of a profile, or a given list of them, with a button that opens a menu of two
 * orders. Each load goes back to the date order and groups the patrons without a listed name into
 * one counting record. A fresh list keeps the order in which it arrived; `sortPatrons` runs when
 * an order is picked in the menu, on the entries already loaded and without asking the server
 * again.
 */
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { html, setMarkup } from '../../core/markup';
import { formatForLargeNumber } from '../../core/text/formats';
import { icon } from '../../core/ui/icons';
import { setShown } from '../../core/ui/parts';
import { SOCIAL_ICONS } from '../icons';
import { menuRow } from '../menus/menu-row';
import { PageMenu } from '../menus/page-menu';
import { groupPatrons, type PatronOrder, sortPatrons } from './patron-order';
import { type ListEntry, PeopleListView } from './people-list-view';

/**
 * The keys are the `PatronOrder` values: `openMenu` hands them to the menu rows, and `setOrder`
 * looks up the button's drawing by them.
 */
const ORDERS = {
  date: { text: 'Newest Patrons', drawing: SOCIAL_ICONS.clock },
  rank: { text: 'Most Hearts', drawing: icon('heart') },
};

/** Who has supported a player or creator with hearts. */
export class PatronsListView extends PeopleListView {
  private static shared: PatronsListView | undefined;
  protected readonly followSource = { followedFrom: SCREEN_TYPE.Patrons, location: 'profile_patrons' };
  private sortOrder: PatronOrder = 'date';
  private readonly sortButton = El('button', { type: 'button', className: 'icon-button', ariaLabel: 'Sort' });
  private readonly menu = new PageMenu(order => {
    this.setOrder(order as PatronOrder);
    this.entries = sortPatrons(this.entries, this.sortOrder);
    // Besides clearing the search, this redraws the list from the newly sorted `entries`; without
    // it the old order would stay on screen.
    this.cancelSearch();
  });

  static get sharedInstance() {
    PatronsListView.shared ??= new PatronsListView();
    return PatronsListView.shared;
  }

  constructor() {
    super();
    // The button sits in the tab row, which this page therefore shows even though it has a single
    // tab.
    this.part('people-list__tabs').append(this.sortButton);
    this.el.append(this.menu.el);
    this.sortButton.onclick = () => this.openMenu();
  }

  override disconnected() {
    super.disconnected();
    this.menu.close();
  }

  protected get emptyText() {
    const name = this.data.profileName ?? this.data.title ?? '';
    return `${name} does not yet have any patrons.\n\nBe the first person to support them!`;
  }

  protected showTabs() {
    this.tabs.update([
      { id: 'patrons', name: `${formatForLargeNumber(this.data.patronsCount ?? 0)} Patrons` },
    ]);
    this.tabs.active = 'patrons';
  }

  /**
   * `rankNum` exists only after `sortPatrons`, which the menu runs before it redraws.
   */
  protected override placeLabel({ rankNum }: ListEntry) {
    return this.sortOrder === 'rank' ? String(rankNum) : '';
  }

  protected async request(custom: ListEntry[] | undefined) {
    // A load brings rows without `rankNum`, so an order by rank left from the last use would print
    // "undefined" as their place.
    this.setOrder('date');
    this.menu.close();
    setShown(this.sortButton, false);
    const { data } = this;
    const { patronsList = [], allowRanks } = custom
      ? { patronsList: custom, allowRanks: true }
      : await app.Managers.serverGateway.getPatronsListForProfile(
          data.creatorId ?? null,
          data.playerId ?? null,
        );
    // Counts everybody, the unnamed ones too: six patrons of whom three are unnamed give "6
    // Patrons" above four rows.
    data.patronsCount = patronsList.length;
    // The button waits for this function, which `load` skips for an outdated answer; an earlier
    // page's `allowRanks` thus cannot show it on the present one.
    return () => {
      setShown(this.sortButton, Boolean(custom || (allowRanks && patronsList.length)));
      return groupPatrons(patronsList);
    };
  }

  private setOrder(order: PatronOrder) {
    this.sortOrder = order;
    setMarkup(this.sortButton, ORDERS[order].drawing);
  }

  private openMenu() {
    const rows = Object.entries(ORDERS).map(([order, { text, drawing }]) =>
      menuRow(order, text, drawing, order === this.sortOrder && 'check'),
    );
    this.menu.open(html`${rows}`);
  }
}
