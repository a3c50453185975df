import { Scope } from '../core/scope';

/** Owns the listeners and timers that live as long as the page. */
export const pageScope = new Scope();
