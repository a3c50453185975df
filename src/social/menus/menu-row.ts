import { html, type TrustedMarkup } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import './menu-rows.css';

/** A row of any menu. `mark` ends it: a check, or an arrow to a nested list. */
export const menuRow = (
  action: string | undefined,
  title: string,
  drawing: TrustedMarkup | string | undefined,
  mark?: 'check' | 'forward' | false,
) => html`
  <button type="button" class="menu-row" data-action="${action}" aria-current="${String(mark === 'check')}">
    ${drawing && html`<span class="menu-row__icon" aria-hidden="true">${drawing}</span>`}
    <span class="menu-row__title">${title}</span>
    ${mark && icon(mark)}
  </button>`;
