/*
 * Lays out the basic controls and text styles in their various states, one section for each kind.
 * Most sections are filled with markup, while the load states are appended as elements. No control
 * here has an action behind it, so the page is for looking at styles, focus and disabled states.
 */
import { html, setMarkup } from '../../src/core/markup';
import { portrait, smallCover } from '../../src/core/ui/framed-picture';
import { ICON_NAMES, icon } from '../../src/core/ui/icons';
import { emptyState, failureState, loadingShapes } from '../../src/core/ui/load-states';
import type { DevelopmentPage } from '../development-page';
import { section } from '../examples';
import './controls.css';

export const page: DevelopmentPage = {
  title: 'Buttons, fields and type',
  group: 'Interface',
  intro: 'What every screen is made of.',
  open(host) {
    // Each kind stands beside its disabled twin, built from one list, so another kind needs only
    // another name there. The name serves as the class suffix and as the label.
    setMarkup(
      section(host, 'Buttons'),
      html`
        <button type="button" class="button button--primary button--wide">Continue reading</button>
        ${['primary', 'secondary', 'quiet'].map(
          kind => html`
            <div class="controls-pair">
              <button type="button" class="button button--${kind}">${kind}</button>
              <button type="button" class="button button--${kind}" disabled>disabled</button>
            </div>`,
        )}
        <button type="button" class="button button--primary button--small">small</button>
        <button type="button" class="button button--secondary button--small button--capitals">capitals</button>`,
    );
    // Four states of a field: empty with a hint, in error, disabled, and with several lines. The
    // error is given twice, by the class for the look and by `aria-invalid` for assistive
    // technology.
    setMarkup(
      section(host, 'Fields'),
      html`
        <label class="field button--wide"><span class="field-label">Your name</span>
          <input class="field-input" placeholder="How readers see you"><span class="field-message">At least two letters</span></label>
        <label class="field error button--wide"><span class="field-label">E-mail</span>
          <input class="field-input" value="mira@" aria-invalid="true"><span class="field-message">This address is incomplete</span></label>
        <label class="field button--wide"><span class="field-label">Invitation code</span>
          <input class="field-input" value="QUIET-BAY" disabled></label>
        <label class="field button--wide"><span class="field-label">About you</span>
          <textarea class="field-input" placeholder="A sentence or two"></textarea></label>`,
    );
    // Samples of the headline, story, plain and soft text styles, with sentences long enough to
    // show how lines wrap in a narrow column.
    setMarkup(
      section(host, 'Type'),
      html`
        <div class="controls-type">
          <p class="controls-headline">Nine Minutes of Dark</p>
          <p class="controls-story">“You came back,” Mira said, and the lamp turned once more.</p>
          <p>Sixteen times a day, for nine minutes, everybody on Tansy Station stops.</p>
          <p class="controls-soft">Episode 3 · 12 min · 11.3k readers</p>
        </div>`,
    );
    // Built from the list of names, so an icon added there turns up here without a change. The
    // title shows its name on hover.
    setMarkup(
      section(host, 'Icons'),
      html`<div class="controls-icons">${ICON_NAMES.map(name => html`<span title="${name}">${icon(name)}</span>`)}</div>`,
    );
    // The portrait appears without and with an address, which shows the look for a missing picture
    // as well. The cover sits in a box of 96 pixels to keep it from taking the full width.
    setMarkup(
      section(host, 'Pictures'),
      html`${portrait()}${portrait('/assets/img/ui/error-marker.jpg')}<div style="width: 96px">${smallCover()}</div>`,
    );
    // These functions return elements and not markup, so they are appended directly. The failure
    // state gets a callback that does nothing, so retrying has no effect on this page.
    section(host, 'Loading, empty, failed').append(
      loadingShapes('rows', 2),
      loadingShapes('covers', 3),
      emptyState({ drawing: 'chat', title: 'No comments yet', text: 'Be the first to say something.' }),
      failureState(() => {}),
    );
    // A spinner contains no text, so its label is what a screen reader has to announce.
    setMarkup(
      section(host, 'Waiting'),
      html`<div class="spinner" role="status" aria-label="Loading"></div><div class="spinner spinner--small" role="status" aria-label="Loading"></div>`,
    );
  },
};
