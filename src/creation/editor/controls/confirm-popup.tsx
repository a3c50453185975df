import { useRef } from 'react';
import { GenericPopup } from '../../../package/kit/popups';

interface ConfirmPopupProps {
  text: string;
  onNo(): void;
  onYes(): void;
}

/** The primary button is the cautious answer. */
export function ConfirmPopup({ text, onNo, onYes }: ConfirmPopupProps) {
  const isConfirmed = useRef(false);
  const confirm = () => {
    // "Yes" can be tapped until the question is gone from the screen, when it would mean the next step.
    if (isConfirmed.current) return;
    isConfirmed.current = true;
    onYes();
  };
  return (
    <GenericPopup
      text={text}
      primaryButtonText="No"
      onPrimaryButtonClick={onNo}
      secondaryButtonText="Yes"
      onSecondaryButtonClick={confirm}
      onDismiss={onNo}
    />
  );
}
