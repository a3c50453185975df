const STYLE = `
  dialog { max-width: 300px; padding: 20px; border: 0; border-radius: 14px; text-align: center;
    background: #f4f2f7; color: #1c1824; font: 16px/1.4 system-ui, sans-serif; }
  dialog::backdrop { background: rgb(0 0 0 / 55%); }
  h2 { margin: 0 0 8px; font-size: 17px; }
  p { margin: 0 0 16px; white-space: pre-line; }
  button { width: 100%; min-height: 44px; border: 0; border-radius: 10px; background: #2f6fed; color: #fff;
    font: 600 16px system-ui, sans-serif; }
`;

/** A phone's native alert, drawn by the page: it lies above everything and knows nothing of the app. */
export function simulatedAlert(title: string, message: string, button: string): Promise<void> {
  const host = document.createElement('native-alert');
  const root = host.attachShadow({ mode: 'open' });
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(STYLE);
  root.adoptedStyleSheets = [sheet];
  const dialog = document.createElement('dialog');
  const heading = document.createElement('h2');
  heading.textContent = title;
  const text = document.createElement('p');
  text.textContent = message;
  const dismiss = document.createElement('button');
  dismiss.type = 'button';
  dismiss.textContent = button;
  dialog.append(heading, text, dismiss);
  root.append(dialog);
  document.body.append(host);
  dialog.showModal();
  return new Promise(resolve => {
    dismiss.addEventListener('click', () => dialog.close());
    dialog.addEventListener('close', () => {
      host.remove();
      resolve();
    });
  });
}
