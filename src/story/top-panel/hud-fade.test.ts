/*
 * Plays scripted calls against the fade on a fake clock and compares the seconds at which the
 * buttons hide and show.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Scope } from '../../core/scope';
import { HudFade } from './hud-fade';

const ACTIONS = {
  step: (fade: HudFade) => fade.startFadeOutTimer(),
  tap: (fade: HudFade) => fade.startFadeInTimer(),
  top: (fade: HudFade) => fade.show(),
  hint: (fade: HudFade) => fade.hold(6000, () => {}),
  dismiss: (fade: HudFade) => fade.release(),
};

afterEach(() => vi.useRealTimers());

// Keys are seconds. With taps at 15, 20 and 25 the buttons hide at 10, and each tap starts the ten
// seconds anew, so they return at 35.
it.each<[string, Record<number, keyof typeof ACTIONS>, string]>([
  ['no taps', { 25: 'step' }, 'hide 10, show 20, hide 35, show 45'],
  ['steps never restart the wait', { 5: 'step', 9: 'step' }, 'hide 10, show 20'],
  ['taps keep it away', { 15: 'tap', 20: 'tap', 25: 'tap' }, 'hide 10, show 35'],
  ['a tap at the top', { 12: 'top' }, 'hide 10, show 12'],
  ['the hint, then a tap', { 8: 'hint', 9: 'step', 30: 'tap' }, 'show 8, hide 14, show 40'],
  ['a dismissed hint', { 8: 'hint', 9: 'dismiss' }, 'show 8'],
])('%s', (_, script, expected) => {
  // Starting at 0 makes the clock read as seconds of the script.
  vi.useFakeTimers({ now: 0 });
  const changes: string[] = [];
  const fade = new HudFade(new Scope(), isVisible =>
    changes.push(`${isVisible ? 'show' : 'hide'} ${Date.now() / 1000}`),
  );
  fade.startFadeOutTimer();
  // `setTimeout` hands its third argument, the fade, to the action.
  for (const [second, name] of Object.entries(script)) setTimeout(ACTIONS[name], Number(second) * 1000, fade);
  vi.runAllTimers();
  expect(changes.join(', ')).toBe(expected);
});
