/*
 * Mounts the live session strip and returns its controller. Pausing and resuming redraw the same
 * component in the same root with only `isPaused` changed, so React keeps the state inside it.
 */
import { applyAllDefaultCSSVariables } from '../layout-variables';
import { mountRoot } from '../mount';
import type { MountOptions, StripController } from '../mount-types';
import { LiveSessionStrip } from './live-session-strip';
import type { LiveSessionStripOptions } from './live-strip-store';

export function renderLiveSessionStrip({
  container,
  ...options
}: MountOptions<Omit<LiveSessionStripOptions, 'getIsNewUser' | 'screenName'>>): StripController {
  applyAllDefaultCSSVariables(container);
  const strip = (isPaused: boolean) => <LiveSessionStrip {...options} isPaused={isPaused} />;
  const { render, unmount } = mountRoot(container, strip(false));
  return { unmount, pause: () => render(strip(true)), resume: () => render(strip(false)) };
}
