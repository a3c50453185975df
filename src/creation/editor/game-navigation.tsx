/*
 * Draws the episode's navigation: the buttons to the previous and next step, between them the pair
 * that confirms or cancels a pending change, and, unless the editor is read-only, the publish
 * button. The pair shows only while the store holds such a change, and canMove() keeps the step
 * buttons inactive for as long, so a change is settled before the story moves. Publishing and
 * confirming both go through saveChanges, with the same engine client and the same failure
 * callback.
 */
import { observer } from 'mobx-react-lite';
import { useContext } from 'react';
import { ReadOnlyContext } from '../../package/contexts';
import type { EditorProps } from '../../package/creation-tools';
import type { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import {
  ConfirmCancelButton,
  PublishButton,
  StoryControlButton,
  StoryControlButtonsDiv,
} from '../../package/kit/buttons';
import styles from './episode-editor.module.css';
import type { ShowConnectionError } from './load-branch';
import {
  globalHandleClickNext,
  globalHandleClickPrev,
  isNextButtonActive,
  isPrevButtonActive,
} from './navigation';
import { saveChanges } from './save-changes';
import { useStore } from './store/store-context';

interface SavingProps {
  engineService: CreationToolsEngineService;
  displayConnectionErrorPopup: ShowConnectionError;
}

interface GameNavigationProps extends SavingProps, Pick<EditorProps, 'logAnalyticsEvent'> {
  onPassToPublishDialog(): void;
}

const GameNavigationButtons = observer(({ engineService, displayConnectionErrorPopup }: SavingProps) => {
  const store = useStore();
  if (!store.isCurrentBranchChanged) return null;
  // The callbacks test isLoading themselves, so a click during a load or save neither starts a
  // second save nor takes back the text that is being written.
  return (
    <ConfirmCancelButton
      isActive={!store.isTextErased && !store.isLoading}
      cancelClickCallback={() => store.isLoading || store.restoreDefaultBranchData()}
      confirmClickCallback={() =>
        store.isLoading || saveChanges(store, engineService, displayConnectionErrorPopup)
      }
    />
  );
});

export const GameNavigation = observer(
  ({ onPassToPublishDialog, logAnalyticsEvent, ...saving }: GameNavigationProps) => {
    const store = useStore();
    const isReadOnly = useContext(ReadOnlyContext);

    // A pending change is written first. If saveChanges() resolves to false, no event is logged
    // and no dialog opens, so the story doesn't go on to publishing without what is on screen.
    async function publish() {
      // saveChanges() sets isLoading before it first waits, so a second click during the save ends
      // here.
      if (store.isLoading) return;
      const { engineService, displayConnectionErrorPopup } = saving;
      if (
        store.isCurrentBranchChanged &&
        !(await saveChanges(store, engineService, displayConnectionErrorPopup))
      )
        return;
      const episode = store.episodeData?.episode;
      logAnalyticsEvent('mobile_tools_publish_clicked', {
        story_id: episode?.book.uuid,
        episode_id: episode?.uuid,
      });
      onPassToPublishDialog();
    }

    return (
      <nav className={styles.navigation} aria-label="Steps">
        {!isReadOnly && (
          <div className={styles.publish}>
            <PublishButton isActive={store.isPublishButtonActive} clickCallback={publish} />
          </div>
        )}
        <StoryControlButtonsDiv>
          <StoryControlButton
            isVisible
            direction="previous"
            isActive={isPrevButtonActive(store)}
            clickCallback={() => globalHandleClickPrev(store)}
          />
          <GameNavigationButtons {...saving} />
          <StoryControlButton
            isVisible
            direction="next"
            isActive={isNextButtonActive(store, isReadOnly)}
            clickCallback={() => globalHandleClickNext(store, onPassToPublishDialog)}
          />
        </StoryControlButtonsDiv>
      </nav>
    );
  },
);
