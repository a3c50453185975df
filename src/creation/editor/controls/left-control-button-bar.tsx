/*
 * Draws the editor's bar of buttons, which resets or deletes the current step and opens the views
 * for step type, character and location. The open view belongs to the parent: a button only
 * reports which one is wanted. Reset and delete ask first, each with a popup of its own, and both
 * are disabled while the store is loading. The store also decides whether a step can be reset,
 * deleted or given a character.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { useToggle } from '../../../package/kit/hooks/use-toggle';
import { deleteStep } from '../step-operations';
import { useStore } from '../store/store-context';
import { ConfirmPopup } from './confirm-popup';
import { BottomBarView, type ControlProps } from './control-props';
import styles from './controls.module.css';
import { CharacterIcon, DeleteIcon, LocationIcon, ResetIcon, StepTypeIcon } from './icons';

interface ChangeViewButtonProps {
  view: BottomBarView;
  activeView: BottomBarView;
  label: string;
  disabled?: boolean;
  children: ReactNode;
  onClick(view: BottomBarView): void;
}

/**
 * A press on the open view closes it: with character (2) active, the character button reports none
 * (0), while the location button reports 1. The remaining props, disabled and children, go to the
 * button unchanged.
 */
const ChangeViewButton = ({ view, activeView, label, onClick, ...props }: ChangeViewButtonProps) => (
  <button
    type="button"
    className={styles.viewButton}
    aria-label={label}
    aria-pressed={view === activeView}
    onClick={() => onClick(view === activeView ? BottomBarView.none : view)}
    {...props}
  />
);

const ResetButton = observer(() => {
  const store = useStore();
  const [isAsking, ask, close] = useToggle();
  // The question goes away first, since the restoring isn't waited for.
  const reset = () => {
    close();
    store.restoreDefaultBranchData();
  };
  return (
    <>
      <button
        type="button"
        className={styles.reset}
        aria-label="Reset step"
        disabled={!store.isCurrentBranchChanged || store.isLoading}
        onClick={ask}
      >
        <ResetIcon />
      </button>
      {isAsking && (
        <ConfirmPopup text="Are you sure you want to reset this step?" onNo={close} onYes={reset} />
      )}
    </>
  );
});

const DeleteButton = observer(({ engineService, showErrorPopup }: ControlProps) => {
  const store = useStore();
  const [isAsking, ask, close] = useToggle();
  // The question stays until the deletion has ended, so "Yes" can be tapped again meanwhile.
  // ConfirmPopup lets only the first tap through; without that, a second one would delete the step
  // that has moved up.
  async function remove() {
    await deleteStep(store, engineService, showErrorPopup);
    close();
  }
  return (
    <>
      <button
        type="button"
        className={styles.edge}
        aria-label="Delete step"
        disabled={!store.isCurrentStepDeletable || store.isLoading}
        onClick={ask}
      >
        <DeleteIcon />
      </button>
      {isAsking && (
        <ConfirmPopup text="Are you sure you want to delete this step?" onNo={close} onYes={remove} />
      )}
    </>
  );
});

interface BarProps extends ControlProps {
  view: BottomBarView;
  onChangeView(view: BottomBarView): void;
}

export const LeftControlButtonBar = observer(({ view, onChangeView, ...props }: BarProps) => {
  const store = useStore();
  // Spread before each button's own view, label and disabled, so the three share one active view
  // and one handler.
  const views = { activeView: view, onClick: onChangeView };
  return (
    <div className={styles.bar}>
      <ResetButton />
      <ChangeViewButton {...views} view={BottomBarView.stepType} label="Step type">
        <StepTypeIcon />
      </ChangeViewButton>
      <ChangeViewButton
        {...views}
        view={BottomBarView.character}
        label="Character"
        disabled={!store.isCurrentStepHasCharacter}
      >
        <CharacterIcon />
      </ChangeViewButton>
      <ChangeViewButton {...views} view={BottomBarView.location} label="Location">
        <LocationIcon />
      </ChangeViewButton>
      <DeleteButton {...props} />
    </div>
  );
});
