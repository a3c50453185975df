import type { Scope } from '../src/core/scope';

/** A page of the development index: shows one piece of the app with its states. */
export interface DevelopmentPage {
  title: string;
  group: string;
  /** Fills the host; what it starts belongs to the scope, which ends when another page opens. */
  open(host: HTMLElement, scope: Scope): void | Promise<void>;
}
