/*
 * Builds a fake phone and a fake key-value store for tests. The phone's three analytics spies come
 * back beside the platform that holds them, so a test can check their calls directly.
 */
import { vi } from 'vitest';
import type { Platform } from '../platform/platform';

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
  return { platform: platform as unknown as Platform, social, productAnalytics, attribution };
}

/** A store that lasts as long as the test. */
export function fakeStore(entries = new Map<string, string>()) {
  return {
    entries,
    get: (key: string) => entries.get(key) ?? null,
    // Values are kept as text: the number 5 comes back from `get` as '5', and a key that was not
    // set as null.
    set: (key: string, value: unknown) => void entries.set(key, String(value)),
    setJSON: (key: string, value: unknown) => void entries.set(key, JSON.stringify(value)),
    delete: (key: string) => void entries.delete(key),
  };
}
