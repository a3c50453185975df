import type { Phone } from '../driver/phone';
import { tapToPaint } from './taps';

/** The yardstick: a dialog over the same screen that shows one line once a request is answered. */
export async function timeEmptyDialog(phone: Phone) {
  const button = await phone.page.evaluateHandle(() => {
    const button = document.body.appendChild(document.createElement('button'));
    Object.assign(button.style, { position: 'fixed', inset: '0', zIndex: '9999' });
    button.onclick = async () => {
      const dialog = button.appendChild(document.createElement('dialog'));
      dialog.showModal();
      dialog.textContent = (await (await fetch('/config.json', { cache: 'no-store' })).text()).slice(0, 20);
    };
    return button;
  });
  const time = await tapToPaint(phone, [195, 400], 'button > dialog:not(:empty)');
  await button.evaluate(button => button.remove());
  return time;
}
