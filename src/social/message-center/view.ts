import type { Scope } from '../../core/scope';

/** The place of one tab or sub-view. An answer that finds the scope ended is dropped. */
export interface View {
  scope: Scope;
  /** A column that is empty at first. */
  el: HTMLElement;
}
