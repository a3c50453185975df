import type { PhoneStoreProduct } from '../../../contracts/phone-store';

const STYLE = `
  dialog { box-sizing: border-box; width: 100%; max-width: 480px; margin: auto auto 0; padding: 24px; border: 0;
    border-radius: 18px 18px 0 0; background: #f4f2f7; color: #1c1824; font: 16px/1.4 system-ui, sans-serif; }
  dialog::backdrop { background: rgb(0 0 0 / 55%); }
  h2 { float: left; margin: 0; font-size: 20px; }
  strong { float: right; font-size: 20px; }
  p { clear: both; margin: 0 0 16px; padding-top: 8px; color: #5a5566; }
  button { width: 100%; min-height: 48px; border: 0; border-radius: 10px; background: #2f6fed; color: #fff;
    font: 600 16px system-ui, sans-serif; }
  button + button { margin-top: 8px; background: none; color: #2559c0; }
`;

/** A phone's payment sheet, drawn by the page. Resolves with whether the reader chose "Buy". */
export function askForPayment({ title, price }: PhoneStoreProduct): Promise<boolean> {
  const host = document.createElement('native-payment');
  const root = host.attachShadow({ mode: 'open' });
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(STYLE);
  root.adoptedStyleSheets = [sheet];
  const dialog = root.appendChild(document.createElement('dialog'));
  const add = (tag: string, textContent: string) =>
    dialog.appendChild(Object.assign(document.createElement(tag), { textContent }));
  dialog.ariaLabel = 'Payment';
  add('h2', title);
  add('strong', price);
  add('p', 'This store is simulated: no money is paid.');
  add('button', 'Buy').onclick = () => dialog.close('buy');
  add('button', 'Cancel').onclick = () => dialog.close();
  // The keys belong to the sheet, not to the app's dialog below it.
  dialog.addEventListener('keydown', event => event.stopPropagation());
  document.body.append(host);
  dialog.showModal();
  return new Promise(resolve => {
    dialog.addEventListener('close', () => {
      host.remove();
      resolve(dialog.returnValue === 'buy');
    });
  });
}
