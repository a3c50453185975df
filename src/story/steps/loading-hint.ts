import { LOADING_CHARACTER_TEXT_DISPLAY_DELAY } from '../../config/timers';
import type { Scope } from '../../core/scope';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { _activeModal } from '../../core/ui/dialogs/modal';

/** Says that the story loads when that takes longer than a moment. */
export class LoadingHint {
  constructor(
    private readonly element: HTMLElement,
    scope: Scope,
  ) {
    scope.add(() => this.hide());
  }

  show() {
    replaceTimer(this, 'show', LOADING_CHARACTER_TEXT_DISPLAY_DELAY, () => {
      // A step that waits for the reader's answer to a dialog doesn't load.
      if (!_activeModal) this.element.classList.remove('removed');
    });
  }

  hide() {
    cancelTimer(this, 'show');
    this.element.classList.add('removed');
  }
}
