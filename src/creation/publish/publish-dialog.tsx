/*
 * Layers the publish form, the e-mail check, the agreement, a loading curtain and the popups
 * according to the PublishStore's state. User actions go to the store, and its changes redraw
 * these observers. The form appears with the data and stays mounted beneath the other layers, so
 * what was typed survives them.
 */
import { observer } from 'mobx-react-lite';
import { CreationToolsExitCode as Code, type PublishDialogProps } from '../../package/creation-tools';
import { BackButton } from '../../package/kit/buttons';
import {
  ExitConfirmFromPublishPopup,
  PublishDocsToSignPopup,
  PublishMissingCoverPopup,
} from '../../package/kit/creation-popups';
import { useBackButton } from '../../package/kit/hooks/use-back-button';
import { LoadingCurtain, LoadingSpinner, LoadingTitle } from '../../package/kit/loading';
import { NoConnectionPopup, PopupContainer } from '../../package/kit/popups';
import { classNames } from '../../package/kit/utilities/class-names';
import { DocumentPage } from '../document-view';
import { ConnectionLostType, LoadFailure } from '../failures';
import { AuthFlow } from './auth-flow';
import { ErrorLine } from './fields';
import styles from './form.module.css';
import { PublishForm } from './publish-form';
import type { PublishStore } from './publish-store';

type DialogProps = { store: PublishStore } & Pick<
  PublishDialogProps,
  'appEngineLogin' | 'processAppAccountLink'
>;

/**
 * The exit popup gets no dismiss handler, since both of its answers leave the dialog: one for
 * editing the episode, the other for the profile. Dismissing the documents popup acknowledges
 * nothing, so the next submission asks again. Acknowledging doesn't publish either; the form has
 * to be submitted once more.
 */
const Popups = observer(({ store }: { store: PublishStore }) => {
  const { popup, connectionLost, exit } = store;
  const close = () => store.set({ popup: undefined });
  // Set when loading failed. There is no form to return to, so the choice is to load again or to
  // go back.
  if (connectionLost === ConnectionLostType.WITH_REFRESH)
    return <LoadFailure isUnavailable={store.isUnavailable} onTryAgain={store.load} onBack={store.goBack} />;
  // What remains is NO_REFRESH, from applying or publishing. Closing the popup is enough, because
  // the form still holds its values for another submission.
  if (connectionLost)
    return <NoConnectionPopup onTryAgain={() => store.set({ connectionLost: undefined })} />;
  return (
    popup && (
      <PopupContainer onDismiss={popup === 'exit' ? undefined : close}>
        {popup === 'exit' && (
          <ExitConfirmFromPublishPopup
            onCancel={() =>
              exit(Code.PassToEpisodeEditing, { episodeUuid: store.data?.episode.internal_uuid })
            }
            onConfirm={() => exit(Code.ShowProfile)}
          />
        )}
        {popup === 'cover' && <PublishMissingCoverPopup onCancel={close} onConfirm={store.applyAndPublish} />}
        {popup === 'documents' && (
          <PublishDocsToSignPopup
            date={store.documentsDate}
            onConfirm={() => store.acknowledgeDocuments()}
            onTerms={() => store.acknowledgeDocuments(true)}
          />
        )}
      </PopupContainer>
    )
  );
});

export const PublishDialog = observer(({ store, ...hostCallbacks }: DialogProps) => {
  const { data, engine, progress, isSubmitting } = store;
  // The header's button takes the same path. Once the data is there, goBack does nothing during
  // work, then closes the connection popup or the e-mail check, and otherwise asks before leaving.
  useBackButton(store.goBack, store.isFormCovered);
  // The e-mail check is mounted only while it shows, so each visit gets a fresh AuthStore. The
  // curtain also covers the first loading, when progress is still empty and only the spinner has
  // something to show.
  return (
    <div className={styles.dialog}>
      <header className={classNames(styles.header, !data && styles.overPopup)}>
        <BackButton onClick={store.goBack} />
        <h1>{store.heading}</h1>
      </header>
      <ErrorLine text={store.error} onClear={() => store.set({ error: '' })} />
      {data && <PublishForm store={store} data={data} />}
      {data && store.isAuthShown && (
        <AuthFlow
          {...hostCallbacks}
          engineService={engine}
          userId={data.userInfo.id}
          postAuthPublish={store.postAuthPublish}
          setShowAuthFlow={isAuthShown => store.set({ isAuthShown })}
        />
      )}
      {store.isAgreementShown && (
        <DocumentPage
          isLayer
          load={() => engine.loadWriterAgreement()}
          onBack={() => store.set({ isAgreementShown: false })}
        />
      )}
      {(!data || progress || isSubmitting) && (
        <LoadingCurtain>
          <LoadingTitle>{progress}</LoadingTitle>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
      <Popups store={store} />
    </div>
  );
});
