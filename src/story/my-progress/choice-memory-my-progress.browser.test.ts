import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { askBackButtonHook } from '../../core/ui/back-button';
import { viewManager } from '../../core/ui/pages/view-manager';
import { readingAlone } from '../live/live-session';
import { ChoiceMemoryMyProgress } from './choice-memory-my-progress';

const page = ChoiceMemoryMyProgress.sharedInstance;
/**
 * Values in mixed order, with a tie and a boolean, under names that would turn bold if they were
 * parsed as markup.
 */
const memories = [5, 0, 1234, false, 5].map((_value, place) => ({
  _value,
  _displayName: `<b>${place}</b>`,
  _icon: 'http://elsewhere.example/sign-out',
}));

function showInRoom(host: boolean) {
  const callbacks = new Map<string, () => unknown>();
  const addCallback = (name: string, callback: () => unknown) => {
    callbacks.set(name, callback);
    return () => void callbacks.delete(name);
  };
  const relay = vi.fn(async () => undefined);
  const onGuestBack = vi.fn();
  app.liveSession = {
    ...readingAlone,
    room: { ...readingAlone.room, playing: true, host, addCallback },
    server: { ...readingAlone.server, broadcastToRoomFromClient: relay },
  };
  Object.assign(app, { clientConfig: { getValue: () => undefined } });
  Object.assign(app.Managers, {
    analytics: { logEvent() {} },
    videoBroadcaster: { calculateVideoSize: () => ({ height: 80, yBuffer: 4 }) },
  });
  // Not awaited, since this promise settles when the page has closed.
  const closed = page.show({ progressPanelUi: null, memories, thread: undefined, onGuestBack });
  return { callbacks, relay, onGuestBack, closed };
}

it('shows a guest the relayed values as text, highest first, until the host dismisses them', async () => {
  const { callbacks, onGuestBack, closed } = showInRoom(false);
  const rows = [...page.getElement().querySelectorAll('.cm-my-progress-item')];
  // 1234 leads as 1.2k, the two fives keep their order, and false ranks as 0 behind the real 0
  // that came before it.
  expect(rows.map(row => row.textContent?.trim()).join()).toBe(
    '<b>2</b>1.2k,<b>0</b>5,<b>4</b>5,<b>1</b>0,<b>3</b>false',
  );
  const icon = page.getElement().querySelector<HTMLElement>('.cm-my-progress-item .cm-icon')!;
  // Polled, because a row gets its picture when it is seen and not when it is filled.
  await expect
    .poll(() => icon.style.backgroundImage)
    .toContain('/assets/prod/icons/choiceMemoryIcons/sign-out');
  await askBackButtonHook();
  expect([onGuestBack.mock.calls.length, viewManager._getChildren().length]).toEqual([1, 1]);
  callbacks.get('dismissChoiceMemoryMyProgressPanel')!();
  await closed;
});

it.each([
  ['the host’s back key', askBackButtonHook, 1],
  ['a pop of all pages', () => viewManager._popAll(), 0],
])('%s ends the back hook and the room callback', async (_, close, relays) => {
  const { callbacks, relay, closed } = showInRoom(true);
  await close();
  await closed;
  // The host's key relays one dismissal and a pop relays none; after both, neither the callback
  // nor the back hook is left.
  expect([relay.mock.calls.length, callbacks.size, await askBackButtonHook()]).toEqual([
    relays,
    0,
    undefined,
  ]);
});
