/*
 * Lays the text editor, the left button bar and at most one picker over the stage, and keeps the
 * open picker's name in local state. The button bar changes that state, and the back button resets
 * it to none. BottomBar turns the state into the matching control, which then works on the store.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useBackButton } from '../../../package/kit/hooks/use-back-button';
import { TextsEditor } from '../stage/texts-editor';
import { useStore } from '../store/store-context';
import { BackgroundSelect } from './background-select';
import { CharacterWithExpressionSelect } from './character-select';
import { BottomBarView, type ControlProps } from './control-props';
import { LeftControlButtonBar } from './left-control-button-bar';
import { PickerDock } from './picker-dock';
import { StepTypeControlBar } from './step-type-control-bar';

function BottomBar({ view, ...props }: ControlProps & { view: BottomBarView }) {
  const store = useStore();
  const preview = (id: number) => {
    // An id that the store has no background for changes nothing.
    if (store.branchDetailsData && store.getBackgroundById(id)) store.updateBackground(id);
  };
  if (view === BottomBarView.character) return <CharacterWithExpressionSelect {...props} />;
  if (view === BottomBarView.stepType) return <StepTypeControlBar {...props} />;
  return view === BottomBarView.location ? <BackgroundSelect onChange={preview} /> : null;
}

/** The editing layer over the stage. */
export const StepEditor = observer((props: ControlProps) => {
  const store = useStore();
  const [view, setView] = useState<BottomBarView>(BottomBarView.none);
  // Set while rendering, so React starts over before a character picker can appear for a step
  // without a character.
  if (view === BottomBarView.character && !store.isCurrentStepHasCharacter) setView(BottomBarView.none);
  const isTyping = store.layout.keyboard.visible;
  // Typing hides every picker but the location one; view keeps its value, so a hidden picker
  // returns with the end of typing.
  const showsPicker = isTyping ? view === BottomBarView.location : view !== BottomBarView.none;
  useBackButton(showsPicker ? () => setView(BottomBarView.none) : undefined, true);
  return (
    <>
      <TextsEditor />
      {!isTyping && <LeftControlButtonBar {...props} view={view} onChangeView={setView} />}
      {showsPicker && (
        <PickerDock>
          <BottomBar {...props} view={view} />
        </PickerDock>
      )}
    </>
  );
});
