import type { LocalStore } from '../storage/local-store';

declare module '../app/registry' {
  interface Managers {
    compat: BackwardsCompatibilityManager;
  }
}

const KEY = 'compat';
/** What data of earlier versions need to go through, in order. */
const STEPS: readonly (() => void)[] = [];

/** Remembers how far this device's data have been brought up to date. */
export class BackwardsCompatibilityManager {
  lastCompatStep: number;

  constructor(private readonly store: Pick<LocalStore, 'readJSON' | 'setJSON'>) {
    this.lastCompatStep = store.readJSON<number>(KEY) || 0;
  }

  incrementCompatStep() {
    this.lastCompatStep++;
    this.store.setJSON(KEY, this.lastCompatStep);
  }

  bringCurrent() {
    for (const step of STEPS.slice(this.lastCompatStep)) {
      step();
      this.incrementCompatStep();
    }
  }
}
