import type { Service } from './framework';
import type { Rehearsal } from './rehearsal';
import type { State } from './state';

export interface ServiceTools {
  rehearsal: Rehearsal;
  state: State;
}

/** Every server that the app talks to, each under its own path prefix. */
export const services = (_tools: ServiceTools): Service[] => [];
