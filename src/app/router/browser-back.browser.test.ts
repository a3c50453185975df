/*
 * Drives BrowserBack through the real browser history, with the navigation API and with it stubbed
 * away. The helper lays down the entries first, and a test puts a room or a layer into `app`
 * afterwards, since BrowserBack looks there at the moment of each step. A change of address that
 * is undone stays away from `open`, and the press it stands for reaches `ask`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { pushBackButtonHook } from '../../core/ui/back-button';
import { app } from '../registry';
import { BrowserBack, SHOWN } from './browser-back';

const lobby = { Views: { lobby: { isOpen: true } } };
const story = {
  getInstance: () => ({ screenClassName: 'story' }),
  multiplayerManager: { playing: true },
};
/** For the hook below, not for the app. */
const layer = { Views: { layer: true } };

/** A history of these addresses; `ask` hears the back button, and `open` each address that leads on. */
function stepsOver(api: string, ...routes: string[]) {
  // Has to come before the constructor, which picks its listeners by whether `window.navigation`
  // exists.
  if (api === 'without') vi.stubGlobal('navigation', undefined);
  const ask = vi.fn(() => true);
  const open = vi.fn();
  const back = new BrowserBack();
  const onChange = vi.fn((event: HashChangeEvent) => back.hasUndone(event) || open(location.hash));
  window.addEventListener('hashchange', onChange);
  const removeHook = pushBackButtonHook(ask, () => 'layer' in (app.Views ?? {}));
  onTestFinished(() => {
    window.removeEventListener('hashchange', onChange);
    removeHook();
    vi.unstubAllGlobals();
    Object.assign(app, { Views: {}, getInstance: undefined, multiplayerManager: undefined });
    history.replaceState(null, '', location.pathname);
  });
  // `pushState` fires no hashchange, so `onChange` stays at zero calls here. Without the API, an
  // entry whose state is null would count as a new address and not as a step.
  for (const route of routes) history.pushState(SHOWN, '', route);
  return { ask, open, onChange };
}

// Those without the API come first: they leave no listener behind.
test('a step forward in a room leads nowhere without the navigation API, and the next step back asks', async () => {
  const { ask, onChange } = stepsOver('without', '#feed', '#room');
  history.back();
  await vi.waitFor(() => expect(onChange).toHaveBeenCalledOnce());
  Object.assign(app, lobby);
  history.forward();
  await vi.waitFor(() => expect(onChange).toHaveBeenCalledTimes(2));
  await new Promise(resolve => setTimeout(resolve, 1600));
  // The wait outlasts RETURN_MS, 1500, so `#feed` is forgotten as origin. This step goes to
  // `#feed`, is sent forward to `#room`, and only that arrival asks.
  history.back();
  await vi.waitFor(() => expect([ask.mock.calls.length, location.hash]).toEqual([1, '#room']));
});

test.each([
  ['a lobby', 'without', lobby],
  ['a room’s story', 'without', story],
  ['a layer over the screen', 'without', layer],
  ['a lobby', 'with', lobby],
])('a step back in %s is a press of the back button, %s the navigation API', async (_, api, room) => {
  const { ask, open } = stepsOver(api, '#feed', '#room');
  Object.assign(app, room);

  history.back();
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
  expect([location.hash, open.mock.calls]).toEqual(['#room', []]);

  // A new address leads on, and so does a step back once that is left.
  location.hash = '#profile';
  await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith('#profile'));
  Object.assign(app, { Views: {}, multiplayerManager: undefined });
  history.back();
  await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith('#room'));
});
