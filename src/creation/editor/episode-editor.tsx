/*
 * Loads an episode into the store and shows it step by step, for writing or, in read-only mode,
 * for reading. An effect runs loadEpisode, which starts the history; useLoadBranchData follows
 * that history and loads each place it names, through the same engine client. `phase` tells how
 * the episode's load went and `hasPlace` whether a place has been shown, and the curtain gives way
 * to the tools by these two. A failed save comes back through reloadIfGone, which either shows the
 * failure or starts the whole load again with a new client.
 */
import { observer } from 'mobx-react-lite';
import { useCallback, useContext, useEffect, useState } from 'react';
import { Latest } from '../../core/latest';
import { BugTrackerContext, ReadOnlyContext } from '../../package/contexts';
import type { EditorProps } from '../../package/creation-tools';
import { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import { BackButton } from '../../package/kit/buttons';
import { ExitConfirmPopup } from '../../package/kit/creation-popups';
import { KeyboardWatcher } from '../../package/kit/hooks/keyboard-watcher';
import { useBackButton } from '../../package/kit/hooks/use-back-button';
import { LoadingCurtain, LoadingSpinner, LoadingTitle, useLoadingPhrase } from '../../package/kit/loading';
import { NoConnectionPopup, PopupContainer } from '../../package/kit/popups';
import { classNames } from '../../package/kit/utilities/class-names';
import { isUnavailable, LoadFailure } from '../failures';
import { ConfirmPopup } from './controls/confirm-popup';
import { ConflictPopup } from './controls/conflict-popup';
import { StepEditor } from './controls/step-editor';
import styles from './episode-editor.module.css';
import { GameNavigation } from './game-navigation';
import { catchUp, type ShowConnectionError, useLoadBranchData } from './load-branch';
import { loadEpisode } from './load-episode';
import { saveChanges } from './save-changes';
import { GameplayRendererWrapper } from './stage/gameplay-renderer-wrapper';
import { useStore } from './store/store-context';
import { areTextsKept, type Conflict, keepUnsentTexts, resumeUnsentTexts, typedTexts } from './unsent-texts';

interface EpisodeEditorProps extends Omit<EditorProps, 'exitCallback'> {
  onExit(): void;
  onPassToPublishDialog(): void;
}

/**
 * 'ready' says only that the episode's data is in the store and its history has begun; the first
 * place may still be loading then.
 */
type Phase = 'loading' | 'ready' | 'failed' | 'unavailable';

/** Why the editor would be left with a pending change. */
const OBSTACLES = {
  incomplete: 'This step can’t be saved without its text and its character.',
  unsaved: 'Your changes to this step can’t be saved right now.',
};

export const EpisodeEditor = observer((props: EpisodeEditorProps) => {
  const { onExit, onPassToPublishDialog, isBranchDetailsCacheDisabled } = props;
  const store = useStore();
  const isReadOnly = useContext(ReadOnlyContext);
  const bugTracker = useContext(BugTrackerContext);
  const phrase = useLoadingPhrase();
  // useState gets the function itself and so calls it for the first render only. reload() calls it
  // again, and the new object makes the effects that list `engine` start over.
  const newClient = () =>
    new CreationToolsEngineService(props.engine, { name: 'EpisodeEditor', isBranchDetailsCacheDisabled });
  // Each attempt to load has a client of its own.
  const [engine, setEngine] = useState(newClient);
  const [phase, setPhase] = useState<Phase>('loading');
  // Set by the renderer through onPlaceShown and taken back only by reload(), so moving on to
  // another place doesn't bring the curtain back.
  const [hasPlace, setHasPlace] = useState(false);
  const [question, setQuestion] = useState<'exit' | keyof typeof OBSTACLES>();
  // The bare setter serves as the ShowConnectionError callback: it ignores the error argument and
  // keeps its identity, so a render doesn't restart the hook that follows the history.
  const [isConnectionLost, showConnectionError] = useState(false);
  const [conflict, setConflict] = useState<Conflict>();
  const closeQuestion = useCallback(() => setQuestion(undefined), []);
  const closeError = useCallback(() => showConnectionError(false), []);
  const showPlace = useCallback(() => setHasPlace(true), []);
  // For a lost first branch: the episode is in the store already, so only the place is asked for
  // again, with the same client.
  const reloadStart = () => {
    closeError();
    store.reloadCurrentPlace();
  };
  const reload = () => {
    closeError();
    setPhase('loading');
    setHasPlace(false);
    // An empty history gives followHistory nothing to load until loadEpisode adds the intro branch
    // again with the new client.
    store.set({ navHistoryStack: [], branchDetailsData: null });
    setEngine(newClient());
  };
  /** What was deleted on another phone can't be saved by trying again: loading shows what is left. */
  const reloadIfGone =
    (showFailure: ShowConnectionError): ShowConnectionError =>
    (isShown, error) => {
      if (!isUnavailable(error)) return showFailure(isShown);
      // Texts that are kept on the device come back with the load, or with word of their step.
      if (!areTextsKept(store)) setConflict({ mine: typedTexts(store) });
      // Comes after typedTexts(), because it clears the branch details. The conflict popup then
      // waits for `hasPlace`, that is, for the newly loaded place.
      reload();
    };

  useLoadBranchData(store, showConnectionError, engine);
  useEffect(() => {
    const latest = new Latest();
    const run = latest.start();
    setPhase('loading');
    loadEpisode(store, engine, props, run, bugTracker)
      .then(async () => {
        // Awaited before 'ready', since that phase lets keepUnsentTexts start below: what was left
        // from before is looked up first.
        const found = isReadOnly ? undefined : await resumeUnsentTexts(store);
        if (found) setConflict(found);
        setPhase('ready');
      })
      .catch(error => setPhase(isUnavailable(error) ? 'unavailable' : 'failed'));
    return () => latest.cancel();
  }, [store, engine, props, bugTracker, isReadOnly]);
  useEffect(
    () => (phase === 'ready' && !isReadOnly ? keepUnsentTexts(store) : undefined),
    [phase, isReadOnly, store],
  );

  useEffect(() => {
    // catchUp changes the store only after both of its requests have succeeded, so a failure can
    // be dropped: the place stays as it was.
    const onResume = () => void catchUp(store, engine).catch(() => undefined);
    document.addEventListener('resume', onResume);
    return () => document.removeEventListener('resume', onResume);
  }, [store, engine]);

  const { toRenderData, isLoading } = store;
  /** The episode is there, and its first branch isn't. */
  const lacksStart = isConnectionLost && !store.branchDetailsData;
  const hasFailed = lacksStart || phase === 'failed' || phase === 'unavailable';
  // With a question open, going back closes it; otherwise it asks 'exit'. After a failed load it
  // leaves at once, and this is tested first, so that isLoading can't hold the user there. During
  // any other load or save it does nothing.
  const onBack = () => {
    if (hasFailed) onExit();
    else if (!store.isLoading) setQuestion(question ? undefined : 'exit');
  };
  useBackButton(isReadOnly ? onExit : onBack);

  // Leaves at once if nothing is pending. A change that is incomplete, or whose save fails, leads
  // to a question of its own, so the user can still leave without saving it.
  async function saveAndExit() {
    const isChanged = store.isCurrentBranchChanged;
    if (isChanged && !store.isPublishButtonActive) return setQuestion('incomplete');
    closeQuestion();
    const showFailure = reloadIfGone(() => setQuestion('unsaved'));
    if (!isChanged || (await saveChanges(store, engine, showFailure))) onExit();
  }

  // The tools come with the first place. One without a picture is never reported.
  const isWaitingForPlace =
    !hasPlace && (isLoading || lacksStart || store.getBackgroundById(toRenderData.backgroundId));

  return (
    <div className={styles.editor}>
      <KeyboardWatcher window={window} onChange={store.layout.onKeyboard} />
      {phase === 'ready' && (
        <GameplayRendererWrapper
          currentUserCharacterProps={props.currentUserCharacterProps}
          gameplayRendererOptions={props.gameplayRendererOptions}
          onPassToPublishDialog={onPassToPublishDialog}
          onPlaceShown={showPlace}
        />
      )}
      {phase === 'ready' && !isWaitingForPlace ? (
        <>
          {!isReadOnly && (
            <StepEditor engineService={engine} showErrorPopup={reloadIfGone(showConnectionError)} />
          )}
          <GameNavigation
            engineService={engine}
            onPassToPublishDialog={onPassToPublishDialog}
            logAnalyticsEvent={props.logAnalyticsEvent}
            displayConnectionErrorPopup={reloadIfGone(showConnectionError)}
          />
        </>
      ) : (
        <LoadingCurtain className={styles.curtain}>
          <LoadingTitle>{phrase}</LoadingTitle>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
      {!isReadOnly && (
        <header
          className={classNames(
            styles.header,
            phase === 'ready' && !isLoading && styles.overCurtain,
            hasFailed && styles.overPopup,
          )}
        >
          <BackButton onClick={onBack} />
        </header>
      )}
      {question === 'exit' && (
        <PopupContainer onDismiss={closeQuestion}>
          <ExitConfirmPopup onCancel={closeQuestion} onConfirm={saveAndExit} />
        </PopupContainer>
      )}
      {question && question !== 'exit' && (
        <ConfirmPopup
          text={`${OBSTACLES[question]} ${areTextsKept(store) ? 'Leave, and find your text here next time?' : 'Leave without your changes?'}`}
          onNo={closeQuestion}
          onYes={onExit}
        />
      )}
      {conflict && hasPlace && <ConflictPopup {...conflict} onClose={() => setConflict(undefined)} />}
      {hasFailed && (
        <LoadFailure
          isUnavailable={phase === 'unavailable'}
          onTryAgain={lacksStart ? reloadStart : reload}
          onBack={onExit}
        />
      )}
      {isConnectionLost && !hasFailed && <NoConnectionPopup onTryAgain={closeError} onDismiss={closeError} />}
    </div>
  );
});
