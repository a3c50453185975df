/*
 * Assembles the simulated ports into one object. Purchases, flags, links, video and universal
 * links are created during the call, while contacts, push, chat and messages sit behind dynamic
 * imports. The same storage serves purchases and push.
 */
import { lazyService } from '../lazy-service';
import type { NativeStorage, Platform } from '../platform';
import { sendToOutbox } from './outbox';
import { simulatedFlags } from './simulated-flags';
import { simulatedLinks } from './simulated-links';
import { SimulatedPurchases } from './simulated-purchases';
import { simulatedUniversalLinks } from './simulated-universal-links';
import { simulatedVideo } from './video/simulated-video';

/** The ports that need the local servers behind them, or hold samples. The "prod" build has none of them. */
export function standInPorts(storage: NativeStorage, serverId: string, isNewInstall: boolean) {
  // The runtime evaluates the module once, but simulatedPush is called at each run of this loader.
  // The device and the service port each run it for themselves.
  const loadPush = async () => (await import('./simulated-push')).simulatedPush(storage);
  return {
    contacts: lazyService(async () => (await import('./simulated-contacts')).simulatedContacts),
    purchases: new SimulatedPurchases(storage),
    universalLinks: simulatedUniversalLinks(),
    flags: simulatedFlags(),
    video: simulatedVideo(serverId),
    connectChat: async options => (await import('./simulated-chat')).simulatedChat(options),
    links: simulatedLinks(isNewInstall),
    // The import is part of the returned promise, so a failed load rejects just as a cancelled
    // message does.
    composeMessage: async (numbers, text) =>
      (await import('./simulated-sharing')).composeMessage(numbers, text),
    push: lazyService(async () => (await loadPush()).device),
    pushService: lazyService(async () => (await loadPush()).service),
    requestAppReview: () => sendToOutbox({ kind: 'review' }),
  } satisfies Partial<Platform>;
}
