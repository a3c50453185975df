import { GenericPopup } from '../../../package/kit/popups';

/** The primary button is the cautious answer. */
export const ConfirmPopup = ({ text, onNo, onYes }: { text: string; onNo(): void; onYes(): void }) => (
  <GenericPopup
    text={text}
    primaryButtonText="No"
    onPrimaryButtonClick={onNo}
    secondaryButtonText="Yes"
    onSecondaryButtonClick={onYes}
    onDismiss={onNo}
  />
);
