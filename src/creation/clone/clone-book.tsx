/*
 * Draws the progress of copying a template: an error popup, the first pending document with its
 * two answers, or a loading curtain. It sends no request while rendering. Accepting calls the
 * store, which then shows the next document or goes on to the copy, and the observer redraws when
 * state or pending changes.
 */
import { observer } from 'mobx-react-lite';
import type { EngineDocument } from '../../../contracts/engine/accounts';
import { useBackButton } from '../../package/kit/hooks/use-back-button';
import { LoadingCurtain, LoadingSpinner, LoadingTitle, useLoadingPhrase } from '../../package/kit/loading';
import {
  GenericConfirmPopup,
  PopupContainer,
  PopupPrimaryButton,
  PopupSecondaryButton,
} from '../../package/kit/popups';
import { DocumentBody } from '../document-view';
import styles from '../document-view.module.css';
import type { CloneBookStore } from './clone-book-store';

const AgreementToSign = ({
  agreement,
  onConfirm,
  onCancel,
}: {
  agreement: EngineDocument;
  onConfirm(): void;
  onCancel(): void;
}) => (
  <div className={styles.agreement}>
    <DocumentBody body={agreement.body} />
    <PopupPrimaryButton onClick={onConfirm}>Accept</PopupPrimaryButton>
    <PopupSecondaryButton onClick={onCancel}>Cancel</PopupSecondaryButton>
  </div>
);

export const CloneBook = observer(
  ({ store, onBack, onErrorConfirm }: { store: CloneBookStore; onBack(): void; onErrorConfirm(): void }) => {
    const phrase = useLoadingPhrase();
    const [agreement] = store.pending;
    // Back leaves only in the Success state; during a request or on the error popup the handler
    // doesn't call onBack.
    useBackButton(() => store.state === 'Success' && onBack());
    if (store.state === 'Error') {
      return (
        <PopupContainer isWholeScreen onDismiss={onErrorConfirm}>
          <GenericConfirmPopup
            mainText="We are sorry, an error occurred."
            confirmButtonText="Go back"
            onConfirm={onErrorConfirm}
          />
        </PopupContainer>
      );
    }
    // Once a copy is made the store stays in Loading, so the curtain remains until the caller
    // takes the screen away.
    return store.state === 'Success' && agreement ? (
      <AgreementToSign agreement={agreement} onConfirm={store.accept} onCancel={onBack} />
    ) : (
      <LoadingCurtain>
        <LoadingTitle>{phrase}</LoadingTitle>
        <LoadingSpinner />
      </LoadingCurtain>
    );
  },
);
