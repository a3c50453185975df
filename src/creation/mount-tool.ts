import type { ReactNode } from 'react';
import type { ExitCallback } from '../package/creation-tools';
import { mountScreen } from '../package/mount';

/** Mounts a tool that is gone before the app hears of its exit. An exit after the end is dropped. */
export function mountTool(
  container: HTMLElement,
  exitCallback: ExitCallback,
  draw: (exit: ExitCallback) => ReactNode,
) {
  let isMounted = true;
  const dispose = () => {
    isMounted = false;
    unmount();
  };
  const unmount = mountScreen(
    container,
    draw((...outcome) => {
      if (!isMounted) return;
      dispose();
      exitCallback(...outcome);
    }),
  );
  return dispose;
}
