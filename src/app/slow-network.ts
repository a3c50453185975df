/*
 * Supplies the limit and the texts for a start that fails or takes too long, and reports that
 * start to the analytics server. Settings are read from the store once, on construction, and each
 * value that is missing or empty falls back to the built-in one. The report needs nothing but the
 * store and the platform, so it works before the application exists.
 */
import { analyticsPort, analyticsUrl, baseAddress } from '../config/environments';
import { BANDWIDTH_ERROR_CONFIG } from '../config/flags';
import { runtime } from '../config/runtime';
import { signedEventQuery } from '../core/web/signed-event';
import type { Platform } from '../platform/platform';

export interface StartStore {
  get(key: string): string | null;
  set(key: string, value: string | number): void;
}

interface StoredSettings {
  threshold?: number;
  title?: Partial<Record<'noNetwork' | 'slowNetwork', string>>;
  message?: Partial<Record<'noNetwork' | 'slowNetwork', string>>;
}

/** When a start counts as slow and what is said then: the last configuration's values over the built-in ones. */
export class SlowNetwork {
  private readonly stored: StoredSettings;

  constructor(private readonly store: StartStore) {
    this.stored = this.readSettings();
  }

  get threshold() {
    // A stored 0 falls back as well, so it cannot make every start count as slow.
    return this.stored.threshold || BANDWIDTH_ERROR_CONFIG.threshold;
  }

  /**
   * Title and message fall back separately: a stored slowNetwork title can stand beside the
   * built-in message.
   */
  texts(key: 'noNetwork' | 'slowNetwork') {
    return {
      title: this.stored.title?.[key] || BANDWIDTH_ERROR_CONFIG.title[key],
      message: this.stored.message?.[key] || BANDWIDTH_ERROR_CONFIG.message[key],
    };
  }

  /** Reports the failed start without any manager, since none exists yet. */
  report({ device, build }: Platform) {
    const playerId = device.sharedId.toLowerCase();
    // A missing or unreadable counter counts as 0, so the first event gets 1; a stored "41" gives
    // 42.
    const eventId = (Number(this.store.get('ih_event_id')) || 0) + 1;
    this.store.set('ih_event_id', eventId);
    // One reading serves as both session and timestamp, so the two agree.
    const now = Date.now();
    const query = signedEventQuery({
      data: JSON.stringify({ player_id: playerId, threshold: this.threshold }),
      player_id: playerId,
      _user_device_tag: device.deviceTag,
      _platform: device.platform.toLowerCase(),
      _os_version: device.version,
      _client_version: build.version,
      _client_session: now,
      _event_id: eventId,
      _timestamp: now,
      jsVersion: runtime.BUILD_VERSION || '-1',
      event: 'bandwidth_slow_network',
    });
    // Nobody waits for this. The line may well be down, and the empty catch keeps that from
    // becoming an unhandled rejection.
    fetch(`${baseAddress(analyticsUrl, analyticsPort)}/event?${query}`).catch(() => undefined);
  }

  private readSettings(): StoredSettings {
    try {
      const settings: unknown = JSON.parse(this.store.get('bandwidthError') ?? '{}');
      // Valid JSON can still be null or a number, on which the getters could not rely.
      return typeof settings === 'object' && settings !== null ? settings : {};
    } catch {
      return {};
    }
  }
}
