import { visitStorage } from '../device-storage';
import type { Platform } from '../platform';

/** The name of the lock, the channel and the session entry; the stand-in's page behind "/u/" uses the same. */
const NAME = 'norvan-universal-links';

/** A "/u/…" address that is opened in another tab reaches the app of this host, or has started it. */
export function simulatedUniversalLinks(): NonNullable<Platform['universalLinks']> {
  let listener: ((address: string) => void) | undefined;
  let opening = visitStorage.getItem(NAME);
  visitStorage.removeItem(NAME);

  // Of several tabs with the app only the lock's holder takes links; the development index takes none.
  if (location.pathname === '/') {
    void navigator.locks?.request(NAME, () => {
      const channel = new BroadcastChannel(NAME);
      channel.onmessage = ({ data }) => {
        channel.postMessage('taken');
        if (listener) listener(data);
        else opening = data;
      };
      return new Promise(() => {});
    });
  }

  return {
    listen(next) {
      listener = next;
      if (opening) next(opening);
      opening = null;
    },
  };
}
