/*
 * Draws a modal share sheet in a shadow root and lets the reader copy what is shared. One call
 * builds the elements, attaches the host to the body and opens the dialog; after that the
 * listeners carry on until the dialog's close event takes the host away. Nothing is returned, so
 * the caller doesn't learn whether anything was copied.
 */
import type { ShareContent } from '../platform';

const STYLE = `
  dialog { box-sizing: border-box; width: 100%; max-width: 480px; margin: auto auto 0; padding: 20px; border: 0;
    border-radius: 18px 18px 0 0; background: #f4f2f7; color: #1c1824; font: 16px/1.4 system-ui, sans-serif; }
  dialog::backdrop { background: rgb(0 0 0 / 55%); }
  h2 { margin: 0 0 12px; font-size: 17px; }
  input, button { box-sizing: border-box; width: 100%; min-height: 46px; border: 0; border-radius: 10px; font: inherit; }
  input { padding: 0 12px; background: #e4e1ea; color: inherit; }
  button { margin-top: 10px; background: none; color: #2f6fed; font-weight: 600; cursor: pointer; }
  input + button { background: #2f6fed; color: #fff; }
`;

const make = <Tag extends 'input' | 'button' | 'dialog' | 'h2'>(tag: Tag, fields: object) =>
  Object.assign(document.createElement(tag), fields);

/** A phone's share sheet, drawn by the page: it shows what is shared and copies it. */
export function showShareSheet({ url, text, title }: ShareContent) {
  const host = document.createElement('native-share-sheet');
  const root = host.attachShadow({ mode: 'open' });
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(STYLE);
  root.adoptedStyleSheets = [sheet];
  const link = make('input', { readOnly: true, value: url ?? text ?? '', ariaLabel: 'Link' });
  const copy = make('button', { textContent: 'Copy', autofocus: true });
  const done = make('button', { textContent: 'Done' });
  const dialog = make('dialog', { ariaLabel: 'Share' });
  dialog.append(make('h2', { textContent: title ?? 'Share' }), link, copy, done);
  root.append(dialog);
  // showModal throws for a dialog outside the document, so the host is attached first.
  document.body.append(host);
  dialog.showModal();

  copy.addEventListener('click', async () => {
    // Selected before the write, so the text is already marked if the clipboard refuses.
    link.select();
    try {
      await navigator.clipboard.writeText(link.value);
      copy.textContent = 'Copied';
    } catch {
      copy.textContent = 'Copy the selected link by hand';
    }
  });
  done.addEventListener('click', () => dialog.close());
  // A click on the backdrop has the dialog itself as its target, and so has one on its padding.
  // The sheet sits at the bottom: 10 pixels above its edge offsetY is -10 and it closes, inside it
  // is 0 or more.
  dialog.addEventListener(
    'click',
    ({ target, offsetY }) => target === dialog && offsetY < 0 && dialog.close(),
  );
  // Escape closes the sheet and nothing of the app below it.
  dialog.addEventListener('keydown', event => event.stopPropagation());
  // Done, the backdrop and Escape all end in this event.
  dialog.addEventListener('close', () => host.remove());
}
