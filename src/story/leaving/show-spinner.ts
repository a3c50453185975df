import type { Scope } from '../../core/scope';
import { pushBackButtonHook } from '../../core/ui/back-button';
import { LoadingModal } from '../../core/ui/dialogs/loading-modal';

/** Covers the story with a spinner that takes taps and the back key. Returns its removal. */
export function showSpinner(scope: Scope) {
  const spinner = new LoadingModal();
  void spinner.open();
  const removeHook = pushBackButtonHook(() => true);
  return scope.add(() => {
    removeHook();
    if (spinner.isOpen()) spinner.close();
  });
}
