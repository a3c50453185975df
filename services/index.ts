import { analytics } from './analytics/analytics';
import { assets } from './assets/assets';
import { type Service, service } from './framework';
import type { Rehearsal } from './rehearsal';
import type { State } from './state';
import { website } from './website';

export interface ServiceTools {
  rehearsal: Rehearsal;
  state: State;
}

/** Every server that the app talks to, each under its own path prefix. */
export const services = (_tools: ServiceTools): Service[] => [
  service('/assets', assets),
  service('/analytics', analytics),
  service('/website', website),
];
