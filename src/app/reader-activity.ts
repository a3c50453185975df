import { app } from './registry';

/** What the reader is doing, as far as it decides what may interrupt them. */
export type ReaderActivity = 'starting' | 'first-run' | 'browsing' | 'reading' | 'room' | 'writing';

let taps = 0;

for (const event of ['pointerdown', 'keydown']) {
  addEventListener(event, () => {
    if (readerActivity() !== 'starting') taps++;
  });
}

/** How often the reader has touched the app. What they do to the loading screen or a sheet of the phone doesn't count. */
export const tapsSoFar = () => taps;

/** A story that is still on its way to the screen counts as being read. */
export function readerActivity(): ReaderActivity {
  const view = app.getInstance?.();
  if (!view) return 'starting';
  const room = app.multiplayerManager;
  if (room?.needsSocket || view.screenClassName === 'lobby') return 'room';
  if (view.isOpeningStory || view.screenClassName === 'story') return 'reading';
  if (view.screenClassName === 'creationTools') return 'writing';
  if (view.startPhase !== 'open') return 'starting';
  return app.user.isTutorialComplete('avatar') ? 'browsing' : 'first-run';
}

/** In the middle of something that no question of a start may cover; the next start asks it again. */
export const isReaderBusy = () => ['reading', 'room', 'writing'].includes(readerActivity());

let written: EventTarget | undefined;

/** Also in a shadow root. */
addEventListener('input', event => {
  written = event.composedPath()[0];
});

/** A field on the page has what the reader has typed into it last. */
export function hasUnsentWords(): boolean {
  if (!(written instanceof HTMLElement) || !written.isConnected || written.matches('[type=search]'))
    return false;
  return Boolean('value' in written ? written.value : written.textContent?.trim());
}
