import './developer.css';
import { app } from '../../app/registry';
import { INVESTOR_DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { DEVELOPER_ROWS, type DeveloperRow, SOCIAL_ROWS } from './developer-rows';

/** The block at the end of the side menu in developer builds. */
export class DeveloperMenu {
  readonly el: HTMLElement;
  private readonly buttons = new Map<HTMLButtonElement, DeveloperRow>();

  constructor() {
    const isForInvestors = runtime.INVESTOR_MODE && !INVESTOR_DEVELOPER_MODE;
    const rows = DEVELOPER_ROWS.filter(({ isInternal }) => !(isInternal && isForInvestors));
    this.el = El('section', 'developer-menu', [
      El('p', {}, ['Player ID: ', El('output', {}, app.user.id)]),
      ...rows.map(row => this.createButton(row)),
      El('h2', {}, 'Facebook Dev'),
      ...SOCIAL_ROWS.map(row => this.createButton(row)),
    ]);
    this.relabel();
  }

  /** Other screens can change the switches too. A disabled button keeps what it says. */
  relabel() {
    for (const [button, { label }] of this.buttons) {
      if (!button.disabled) button.textContent = typeof label === 'string' ? label : label();
    }
  }

  private createButton(row: DeveloperRow) {
    const button = El('button', { type: 'button' });
    this.buttons.set(button, row);
    // What a tap throws at once stays uncaught, for the bug tracker.
    button.addEventListener('click', () => {
      void Promise.resolve(row.tap(button))
        .catch(error => log.warn('[DEV] The request failed.', error))
        .then(() => this.relabel());
    });
    return button;
  }
}
