import type { ComponentType, ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { applyAllDefaultCSSVariables } from './layout-variables';
import type { CardController, Disposer, MountOptions } from './mount-types';

console.log('NorvanCreationToolsUI version - 0.3.38');

interface MountedRoot {
  /** Draws into the same root again; does nothing after `unmount`. */
  render(screen: ReactNode): void;
  unmount: Disposer;
}

/** A new root with its first drawing; an error in that drawing is thrown. Sets no layout variables. */
export function mountRoot(container: HTMLElement, screen: ReactNode): MountedRoot {
  const errors: unknown[] = [];
  let report: (error: unknown) => void = error => errors.push(error);
  const root = createRoot(container, { onUncaughtError: error => report(error) });
  let isMounted = true;
  const unmount = () => {
    if (!isMounted) return;
    isMounted = false;
    root.unmount();
  };
  flushSync(() => root.render(screen));
  report = error => reportError(error);
  if (errors.length > 0) {
    unmount();
    throw errors[0];
  }
  return {
    render(next) {
      if (isMounted) root.render(next);
    },
    unmount,
  };
}

/** The common mount sequence: layout variables, a new root, one drawing. */
export function mountScreen(container: HTMLElement, screen: ReactNode): Disposer {
  applyAllDefaultCSSVariables(container);
  return mountRoot(container, screen).unmount;
}

/** Mounts a screen that the app passes a complete new set of properties after each change. */
export function mountCards<Props extends object>(
  Screen: ComponentType<Props>,
  { container, ...props }: MountOptions<Props>,
): CardController<Props> {
  applyAllDefaultCSSVariables(container);
  const { render, unmount } = mountRoot(container, <Screen {...(props as Props)} />);
  return { unmount, rerenderWithProps: next => render(<Screen {...next} />) };
}
