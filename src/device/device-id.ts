import { getRandomInt } from '../core/data/random';
import type { NorvanStorage } from '../storage/norvan-storage';

declare module '../app/registry' {
  interface Managers {
    deviceId: DeviceId;
  }
}

/** A random name for this install that outlasts a restart. It is no credential. */
export class DeviceId {
  uid: string | undefined;

  constructor(private readonly store: Pick<NorvanStorage, 'get' | 'set'>) {}

  getUniqueId(): string {
    this.uid = this.store.get('deviceId') || `browser_${getRandomInt(1, 999_999)}`;
    this.store.set('deviceId', this.uid);
    return this.uid;
  }
}
