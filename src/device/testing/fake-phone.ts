import { vi } from 'vitest';
import type { Platform } from '../../platform/platform';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';

/** A phone with every outside service, for tests. */
export function fakePhone(name: string) {
  const device = {
    platform: name,
    sharedId: 'AB12',
    nativeUniqueId: 'device-secret',
    deviceTag: 'tag',
    version: '17',
    formFactor: 'phone',
  };
  const social = { logEvent: vi.fn(), logPurchase: vi.fn() };
  const productAnalytics = { logEvent: vi.fn() };
  const attribution = { logEvent: vi.fn(), logCommerceEvent: vi.fn() };
  const platform = { device, build: { version: '3.1' }, social, productAnalytics, attribution };
  // The spies are returned beside the platform that holds them, so a test can inspect the very
  // calls made through it. The cast is needed because only some of Platform's fields exist here.
  return { platform: platform as unknown as Platform, social, productAnalytics, attribution };
}

/** A store that lasts as long as the test. */
export const fakeStore = () => new LocalStore(memoryStorage());
