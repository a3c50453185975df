/*
 * Ties a keyboard service to the life of a component, without reporting any state before the first
 * event.
 */
import { useEffect } from 'react';
import { KeyboardService, type KeyboardVisibility } from './keyboard-service';

interface KeyboardWatcherProps {
  window: EventTarget;
  onChange(visibility: KeyboardVisibility): void;
}

/** Draws nothing; reports the keyboard while it is mounted. */
export function KeyboardWatcher({ window, onChange }: KeyboardWatcherProps) {
  // A new onChange function rebuilds the service, so a stable one saves needless work.
  useEffect(() => {
    const service = new KeyboardService(window);
    service.on('visibility', onChange);
    service.attach();
    return () => service.detach();
  }, [window, onChange]);
  return null;
}
