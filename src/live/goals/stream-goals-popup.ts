/*
 * Explains in a sheet over the screen what hearts do for a creator's goals, and logs each time it
 * is opened. The sheet is built once, in the constructor, and displayPopup() opens that same one
 * again.
 */
import { app } from '../../app/registry';
import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { RoomSheet } from '../cheers/room-sheet';

const PICTURES = `${PATH_TO_ASSETS}design-library/icons/stream_goals_popup`;

const template = () => html`
  <section class="stream-goals-popup" role="dialog" aria-label="Stream goals">
    <h2 class="room-sheet-title">Help creators hit their goals!</h2>
    <div class="stream-goals-popup-icons">
      ${['heart', 'star', 'heart'].map(name => html`<img src="${PICTURES}/${name}_big.svg" alt="" loading="lazy">`)}
    </div>
    <p>Donate hearts to help creators achieve their goals!</p>
    <p>Supporting creators helps them keep providing free streams!</p>
    <button type="button" class="button button--primary button--wide">Got it</button>
  </section>`;

/** Explains the goal meter. A tap anywhere closes it. */
export class StreamGoalsPopup {
  private readonly sheet: RoomSheet;

  constructor(scope: Scope, screen: HTMLElement) {
    // Looks up the sheet when called, not now: the function is handed to the sheet's own
    // constructor, before the field is set.
    const hidePopup = () => this.sheet.close();
    this.sheet = new RoomSheet(scope, screen, template(), hidePopup);
    // Listens on the whole sheet, so the button needs no handler of its own.
    scope.listen(this.sheet.el, 'click', hidePopup);
  }

  displayPopup() {
    this.sheet.open();
    app.Managers.analytics.logEvent('goal_modal_opened');
  }
}
