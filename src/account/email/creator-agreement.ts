/*
 * Shows the writer agreement as a page for the view manager. One shared instance serves every
 * showing, so its element and listeners are built once and setState only swaps the text. The
 * agreement's markup goes through sanitize before it enters the article, and a missing body leaves
 * the article empty.
 */
import type { EngineDocument } from '../../../contracts/engine/accounts';
import { createElement, html, sanitize, setMarkup } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { platform } from '../../platform/platform';

/** The page with the writer agreement, which the story engine supplies. */
export class CreatorAgreement implements PageView<Partial<EngineDocument>> {
  private static instance: CreatorAgreement | undefined;

  static get sharedInstance() {
    CreatorAgreement.instance ??= new CreatorAgreement();
    return CreatorAgreement.instance;
  }

  readonly usesCustomHeader = true;
  private agreement: Partial<EngineDocument> = { body: '' };
  private readonly el = createElement(html`
    <div class="creator-agreement">
      <header class="page-header"><button type="button" class="icon-button" aria-label="Back">${icon('back')}</button></header>
      <article tabindex="0"></article>
    </div>`);

  private constructor() {
    this.el.querySelector('button')!.addEventListener('click', () => viewManager.pop());
    // Sits on the root element, so it also covers links that a later setState brings in. A click
    // outside a link, or on an anchor without an address, is left alone.
    this.el.addEventListener('click', event => {
      const link = (event.target as Element).closest('a');
      if (!link?.href) return;
      // The web view would leave the app for the link's page.
      event.preventDefault();
      platform.openInBrowser(link.href, '_blank', 'noopener');
    });
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.agreement;
  }

  setState(agreement: Partial<EngineDocument>) {
    this.agreement = agreement;
    setMarkup(this.el.querySelector('article')!, sanitize('document', agreement.body ?? ''));
  }
}
