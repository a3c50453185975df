import type { Platform } from '../platform/platform';
import { decrypt, encrypt } from './passphrase-cipher';

type Analytics = { logEvent(name: string, parameters: Record<string, unknown>): void };

/** Keep-awake, the phone's own storage with an optional passphrase, and the store's review prompt. */
export class NativeUtilsManager {
  constructor(
    private readonly platform: Platform,
    private readonly analytics: () => Analytics | undefined,
  ) {}

  allowDeviceToSleep(canSleep: boolean) {
    this.platform.keepAwake(!canSleep);
  }

  /** Nothing when there is no such entry, no storage, or the passphrase doesn't fit it. */
  async getNativeStorageItem(key: string, passphrase?: string): Promise<string | undefined> {
    const stored = await this.platform.storage?.get(key);
    if (stored === undefined || !passphrase) return stored;
    try {
      return await decrypt(stored, passphrase);
    } catch {
      return undefined;
    }
  }

  async setNativeStorageItem(key: string, value: string, passphrase?: string) {
    await this.platform.storage?.set(key, passphrase ? await encrypt(value, passphrase) : value);
  }

  async removeNativeStorageItem(key: string) {
    await this.platform.storage?.remove(key);
  }

  async requestAppReview(trigger: 'stream' | 'reward' | 'single_player') {
    if (!this.platform.requestAppReview) return;
    await this.platform.requestAppReview();
    this.analytics()?.logEvent('app_review_prompt', { trigger });
  }
}
