import { isRefusal } from '../net/server-error';
import { GenericConfirmPopup, NoConnectionPopup, PopupContainer } from '../package/kit/popups';

/** What "Try again" does in the network-error popup: load everything again, or only close it. */
export const ConnectionLostType = { WITH_REFRESH: 1, NO_REFRESH: 2 } as const;
export type ConnectionLostType = (typeof ConnectionLostType)[keyof typeof ConnectionLostType];

/** For an episode that is somebody else's or doesn't exist. */
export const isUnavailable = (error: unknown) => isRefusal(error) && [403, 404].includes(error.status);

interface LoadFailureProps {
  isUnavailable: boolean;
  onTryAgain(): void;
  onBack(): void;
}

export const LoadFailure = ({ isUnavailable, onTryAgain, onBack }: LoadFailureProps) =>
  isUnavailable ? (
    <PopupContainer isWholeScreen onDismiss={onBack}>
      <GenericConfirmPopup
        mainText="This episode can’t be opened. It belongs to another account, or it doesn’t exist."
        confirmButtonText="Go back"
        onConfirm={onBack}
      />
    </PopupContainer>
  ) : (
    <NoConnectionPopup onTryAgain={onTryAgain} />
  );
