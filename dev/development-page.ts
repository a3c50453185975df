import type { Scope } from '../src/core/scope';

/** A page of the development index: shows one piece of the app with its states. */
export interface DevelopmentPage {
  title: string;
  group: string;
  /** A sentence under the title. A page without one gets the whole screen, bare. */
  intro?: string;
  /** Fills the host; what it starts belongs to the scope, which ends when another page opens. */
  open(host: HTMLElement, scope: Scope): void | Promise<void>;
}
