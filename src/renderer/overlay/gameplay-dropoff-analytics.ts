/*
 * Draws a two-line title and a figure for one step's analytics on the overlay's layer. `init` puts
 * a new element there and fills it through `changeViewType`, which can later switch the view
 * without new data. Title and class come from a table by view type, the figure from the stored
 * analytics; `uninit` takes the element away but keeps that data.
 */
import { html } from '../../core/markup';
import { AnalyticsViewType } from '../enumerations';
import type { StepAnalytics } from '../records';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

const template = html`<div class="dropoff"><div class="dropofftext"></div><div class="dropoffsubtext"><span class="dropoffvalue"></span><span class="dropoffpercent">%</span></div></div>`;

const VIEWS = {
  [AnalyticsViewType.COUNTS]: { name: 'is-counts', title: ['User', 'Drop off'] },
  [AnalyticsViewType.PERCENTAGE]: { name: 'is-percentage', title: ['Drop off', 'Rate'] },
  [AnalyticsViewType.HIDE]: { name: 'is-hide', title: ['Drop off', 'Rate'] },
} as const;

export class DropoffAnalyticsElement extends MetaElement {
  constructor(overlay: Overlay) {
    super(template, overlaySheets('dropoffAnalytics', overlay.stylesAlias));
  }
}

/** Tells a writer how many readers stopped at the step on screen. */
export class GameplayDropoffAnalytics {
  private viewType: AnalyticsViewType = AnalyticsViewType.HIDE;
  private analytics: StepAnalytics | undefined;
  private element: DropoffAnalyticsElement | undefined;

  constructor(private readonly overlay: Overlay) {}

  init(analytics: StepAnalytics, viewType: AnalyticsViewType) {
    this.uninit();
    this.analytics = analytics;
    this.element = new DropoffAnalyticsElement(this.overlay);
    this.overlay.layer.append(this.element);
    this.changeViewType(viewType);
  }

  changeViewType(viewType: AnalyticsViewType) {
    this.viewType = viewType;
    // Without an element only the view type is kept, and the next `init` replaces it with its own
    // argument.
    if (!this.element) return;
    const { name, title } = VIEWS[viewType];
    // Assigning the whole name drops the class of the view before.
    this.element.className = name;
    this.element.find('dropofftext').replaceChildren(title[0], document.createElement('br'), title[1]);
    this.element.find('dropoffvalue').textContent = this.value;
  }

  uninit() {
    this.element?.remove();
    this.element = undefined;
  }

  /**
   * Reads the stored view type, so that must be set first. With `dropoff_users` 12 and `dropoff`
   * 0, counts give "12" and percentage gives "0"; a missing number gives an empty text.
   */
  private get value() {
    if (this.viewType === AnalyticsViewType.HIDE) return '0';
    const { dropoff_users, dropoff } = this.analytics ?? {};
    return String((this.viewType === AnalyticsViewType.COUNTS ? dropoff_users : dropoff) ?? '');
  }
}
