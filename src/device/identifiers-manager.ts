/*
 * Passes on the identifiers that the platform can read from the device.
 */
import type { Platform } from '../platform/platform';

declare module '../app/registry' {
  interface Managers {
    identifiers: IdentifiersManager;
  }
}

/** The device's identifiers, for attribution. */
export class IdentifiersManager {
  constructor(private readonly platform: Platform) {}

  async getIdentifiers(): Promise<Record<string, string> | null> {
    // A platform without this method, a rejected read and an undefined answer all give null, so
    // callers have one case to handle.
    return (await this.platform.readIdentifiers?.().catch(() => null)) ?? null;
  }
}
