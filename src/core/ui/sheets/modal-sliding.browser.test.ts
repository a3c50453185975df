/*
 * Opens sheets on a page in the browser and checks their callbacks, what a tap closes, an early
 * close and the stacking. A sheet clears its elements only after it has slid out, so tests that
 * showed one wait for that before they end.
 */
import { expect, it, vi } from 'vitest';
import '../../theme.css';
import { sleep } from '../../timing/waits';
import { NotificationModal } from '../dialogs/notification-modal';
import { AlertModalSliding } from './alert-modal-sliding';
import { ModalSliding } from './modal-sliding';

/**
 * `destroy` clears `container`, so undefined marks the end of the slide out.
 */
const gone = (sheet: ModalSliding) => vi.waitFor(() => expect(sheet.container).toBe(undefined));

it('runs its callbacks at the ends of the slides and destroys itself once', async () => {
  const log: string[] = [];
  const sheet = new AlertModalSliding({
    isButtonsHidden: false,
    onOpenCallback: () => log.push('open'),
    onOkButtonClick: () => log.push('ok'),
    onCloseCallback: () => log.push('closed'),
  });
  await sheet.open({ title: '<b>Fun</b><img src=x onerror=alert(1)>', description: '' });
  // `open` resolves when the slide starts, while the open callback waits for its end.
  expect(log).toEqual([]);
  expect(sheet.contentContainer?.querySelector('.ams-title')?.innerHTML).toBe('<b>Fun</b>');
  // With "reduce motion" the slide ends at once, and still takes no tap so early.
  sheet.bgContent?.dispatchEvent(new Event('transitionend'));
  // 50 ms is well below the 280 ms that the slide in lasts at least.
  await sleep(50);
  expect(sheet.container?.matches('.has-come')).toBe(false);
  await vi.waitFor(() => expect(log).toEqual(['open']));
  const { okButton } = sheet;
  okButton?.click();
  // The first click has set `isOpen` to false, so this one is ignored and "ok" is logged once.
  okButton?.click();
  await gone(sheet);
  expect(log).toEqual(['open', 'ok', 'closed']);
  expect(document.querySelector('.modal-sliding')).toBe(null);
});

it.each([
  [{}, 'bgContainer', true],
  [{}, 'bgContent', false],
  [{ closeOnPopupClick: true }, 'bgContent', true],
  [{ closeOnOverlayClick: false }, 'bgContainer', false],
  [{ closeOnXButtonClick: true }, 'closeBtn', true],
] as const)('with %o a tap on %s closes it: %s', async (options, target, closes) => {
  const sheet = new ModalSliding(options);
  await sheet.open();
  sheet[target]?.click();
  expect(sheet.isOpen).toBe(!closes);
  // Does nothing in the rows where the tap has already closed the sheet.
  sheet.close();
  await gone(sheet);
});

it('stays away when it is closed before its content has come', async () => {
  class SlowSheet extends ModalSliding {
    override getContent = () => new Promise<string>(resolve => setTimeout(resolve, 20, 'late'));
  }
  const sheet = new SlowSheet();
  const opening = sheet.open();
  // The container exists but is not on the page yet, so this destroys the sheet at once, and
  // `open` stops when "late" arrives.
  sheet.close();
  await opening;
  expect(document.querySelector('.modal-sliding')).toBe(null);
});

it('lies below the notice of what failed in it, also as a sheet on top', async () => {
  const sheet = new ModalSliding({ shouldShowOnTop: true });
  await sheet.open();
  const notice = new NotificationModal('No answer');
  void notice.open();
  // `elementFromPoint` passes over elements that take no pointer events.
  notice.$container.style.pointerEvents = 'auto';
  expect(notice.$container.contains(document.elementFromPoint(innerWidth / 2, innerHeight / 2))).toBe(true);
  notice.close(undefined, true);
  sheet.close();
  await gone(sheet);
});
