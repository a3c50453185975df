import { html, setMarkup } from '../../src/core/markup';
import { icon } from '../../src/core/ui/icons';
import type { DevelopmentPage } from '../development-page';
import { section } from '../examples';

export const page: DevelopmentPage = {
  title: 'Buttons and fields',
  group: 'Interface',
  open(host) {
    setMarkup(
      section(host, 'Buttons'),
      html`
        ${['primary', 'secondary', 'quiet', 'danger'].map(
          kind => html`
            <button type="button" class="button button--${kind}">${kind}</button>
            <button type="button" class="button button--${kind}" disabled>disabled</button>`,
        )}
        <button type="button" class="button button--primary button--small">small</button>
        <button type="button" class="button button--primary button--capitals">capitals</button>
        <button type="button" class="button button--primary button--wide">Continue reading</button>`,
    );
    setMarkup(
      section(host, 'Icons'),
      html`${(['back', 'forward', 'close', 'search', 'more', 'check', 'alert', 'person'] as const).map(
        name => html`<button type="button" class="icon-button" aria-label="${name}">${icon(name)}</button>`,
      )}`,
    );
    setMarkup(
      section(host, 'Fields'),
      html`
        <label class="field button--wide"><span class="field-label">Your name</span>
          <input class="field-input" placeholder="How readers see you"><span class="field-message">At least two letters</span></label>
        <label class="field error button--wide"><span class="field-label">E-mail</span>
          <input class="field-input" value="mira@" aria-invalid="true"><span class="field-message">This address is incomplete</span></label>
        <label class="field button--wide"><span class="field-label">About you</span>
          <textarea class="field-input" placeholder="A sentence or two"></textarea></label>`,
    );
    setMarkup(
      section(host, 'Waiting'),
      html`<div class="spinner" role="status" aria-label="Loading"></div><div class="spinner spinner--small" role="status" aria-label="Loading"></div>`,
    );
    setMarkup(
      section(host, 'Type'),
      html`<div><p style="font: 700 var(--size-headline)/1.15 var(--font-story)">The Lighthouse at Quiet Bay</p>
        <p style="font: 400 19px/1.5 var(--font-story)">“You came back,” Mira said, and the lamp turned once more.</p>
        <p>Episode 3 · 12 min · 11.3k readers</p></div>`,
    );
  },
};
