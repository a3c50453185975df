import { COPYRIGHT_AGENT, COPYRIGHT_POLICY } from '../../config/copyright-policy';
import { createElement, html } from '../../core/markup';
import { platform } from '../../platform/platform';

function copyrightNotice() {
  const { title, principles, law, howToReport, noticeTitle, noticeElements, delivery } = COPYRIGHT_POLICY;
  const { company, street, city, country, email } = COPYRIGHT_AGENT;
  return html`
    <section class="copyright-notice removed">
      <h3>Copyright Policy</h3>
      <div class="copyright-notice__text" tabindex="0">
        <h4>${title}</h4>
        ${principles.map(text => html`<p>${text}</p>`)}
        <p>${law.before}<a href="${law.address}">${law.name}</a>${law.after}</p>
        <p>${howToReport}</p>
        <h4>${noticeTitle}</h4>
        <ol>${noticeElements.map(text => html`<li>${text}</li>`)}</ol>
        <p>${delivery}</p>
        <address>
          Copyright Agent<br>c/o ${company}<br>${street}<br>${city}<br>${country}<br>
          Email: <a href="mailto:${email}">${email}</a>
        </address>
      </div>
      <button type="button" class="button button--primary">REPORT COPYRIGHT INFRINGEMENT</button>
    </section>`;
}

/** The copyright policy, which a menu shows in place of its rows. Hidden at first. */
export class ViewManagerPopupMenuTextPopup {
  readonly el = createElement(copyrightNotice());

  constructor(report: (reason: string) => void) {
    // Takes the first button in the section, so one added above it would get this listener
    // instead.
    this.el.querySelector('button')!.addEventListener('click', () => report('copyright'));
    // Covers the link to the law and the mailto link alike. Its href property is the resolved
    // address, not the attribute's raw text.
    for (const link of this.el.querySelectorAll('a')) {
      link.addEventListener('click', event => {
        // The web view must stay on the app.
        event.preventDefault();
        platform.openInBrowser(link.href, '_system');
      });
    }
  }
}
