const STYLE = `
  dialog { color-scheme: light; box-sizing: border-box; width: 100%; max-width: 480px; margin: auto auto 0; padding: 20px; border: 0;
    border-radius: 18px 18px 0 0; background: #f4f2f7; color: #1c1824; font: 16px/1.4 system-ui, sans-serif; }
  dialog.centre { width: 300px; margin: auto; border-radius: 14px; text-align: center; }
  dialog.top { position: fixed; z-index: 2147483647; top: 0; margin: 0 auto; padding: 8px 12px;
    border-radius: 0 0 18px 18px; box-shadow: 0 8px 30px rgb(0 0 0 / 45%); }
  dialog::backdrop { background: rgb(0 0 0 / 55%); }
  h2 { margin: 0 0 8px; font-size: 17px; }
  p { margin: 0 0 12px; color: #5a5566; white-space: pre-line; overflow-wrap: anywhere; }
  img { float: left; width: 64px; height: 64px; margin: 0 12px 12px 0; border-radius: 10px; object-fit: cover; }
  input, button { box-sizing: border-box; width: 100%; min-height: 46px; border: 0; border-radius: 10px; font: inherit; }
  input { padding: 0 12px; background: #e4e1ea; color: inherit; }
  label { display: flex; align-items: center; justify-content: space-between; }
  label input { width: 24px; }
  button { margin-top: 8px; background: none; color: #2559c0; font-weight: 600; cursor: pointer; }
  button.main { background: #2f6fed; color: #fff; }
  button.card { padding: 10px 12px; background: #fff; color: inherit; font-weight: 400; text-align: start; }
  button.card b { display: block; }
`;

/** The modal sheets that were shown, the newest last. */
let modals: HTMLDialogElement[] = [];

/** A sheet of the phone, drawn by the page: light, plain and above everything of the app. */
export class NativeDialog {
  readonly el = document.createElement('dialog');
  private readonly host = document.createElement('native-dialog');

  constructor(name: string, place: 'bottom' | 'centre' | 'top' = 'bottom') {
    const root = this.host.attachShadow({ mode: 'open' });
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(STYLE);
    root.adoptedStyleSheets = [sheet];
    root.append(Object.assign(this.el, { ariaLabel: name, className: place }));
    // Keys and taps belong to the sheet; the app below it hears nothing of them.
    for (const event of ['keydown', 'pointerdown'])
      this.el.addEventListener(event, event => event.stopPropagation());
  }

  add<Tag extends 'h2' | 'p' | 'b' | 'strong' | 'img' | 'label' | 'input' | 'button'>(
    tag: Tag,
    fields: Partial<HTMLElementTagNameMap[Tag]>,
    parent: HTMLElement = this.el,
  ) {
    const element = parent.appendChild(document.createElement(tag));
    Object.assign(element, fields);
    return element;
  }

  /** A button that closes the sheet with this answer. */
  addAnswer(textContent: string, answer = '', className = '') {
    const button = this.add('button', { textContent, className });
    button.addEventListener('click', () => this.el.close(answer));
    return button;
  }

  /** Resolves with the answer, which is empty when the sheet was dismissed. */
  show(isModal = true): Promise<string> {
    document.body.append(this.host);
    const showing = new AbortController();
    if (isModal) this.showModal(showing.signal);
    else this.el.show();
    return new Promise(resolve => {
      this.el.addEventListener('close', () => {
        showing.abort();
        this.host.remove();
        resolve(this.el.returnValue);
      });
    });
  }

  /** As on a phone, the back button belongs to the sheet in front, and the app hears nothing of it. */
  private showModal(signal: AbortSignal) {
    this.el.showModal();
    const goBack = (event: Event) => {
      const front = modals.findLast(({ open }) => open);
      if (front !== this.el) return;
      event.stopImmediatePropagation();
      front.close();
    };
    modals = [...modals.filter(({ open }) => open), this.el];
    window.addEventListener('backbutton', goBack, { capture: true, signal });
  }
}
