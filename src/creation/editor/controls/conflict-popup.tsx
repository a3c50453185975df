/*
 * Turns a conflict into one of three popups. With a changed step the author keeps the local text
 * or has the store restore the branch data; with a missing step the text can be copied or
 * discarded; with no text left there is only a notice. Dismissing changes no text.
 */
import { ErrorPopup, GenericPopup } from '../../../package/kit/popups';
import { useStore } from '../store/store-context';
import { type Conflict, discardUnsentTexts } from '../unsent-texts';

/** Says what became of a step on another device while texts for it waited on this one. */
export function ConflictPopup({ mine, theirs, onClose }: Conflict & { onClose(): void }) {
  const store = useStore();
  // Closes only after the action has succeeded. If the browser refuses the clipboard, the popup
  // stays and the text can still be read there.
  const answer = (act: () => unknown) => async () => {
    await act();
    onClose();
  };
  if (theirs)
    return (
      <GenericPopup
        text={`Meanwhile this step was changed to “${theirs}”. Go on with your own text?`}
        primaryButtonText="Keep mine"
        onPrimaryButtonClick={onClose}
        secondaryButtonText="Discard mine"
        onSecondaryButtonClick={answer(store.restoreDefaultBranchData)}
        onDismiss={onClose}
      />
    );
  if (!mine)
    return (
      <ErrorPopup message="The step you were changing was moved or deleted meanwhile." onClose={onClose} />
    );
  return (
    <GenericPopup
      text={`The step you were writing was moved or deleted meanwhile. Your text was “${mine}”.`}
      primaryButtonText="Copy text"
      onPrimaryButtonClick={answer(() => navigator.clipboard.writeText(mine))}
      secondaryButtonText="Discard"
      onSecondaryButtonClick={answer(() => discardUnsentTexts(store))}
      onDismiss={onClose}
    />
  );
}
