/*
 * Shows a button for each step type and one more that inserts a step. A tap on a type goes to
 * store.updateStepType, while a tap on the insert button runs insertStep with the engine and the
 * error popup. StepTypeButton only draws what the bar has decided. While an insertion runs, the
 * busy flag disables the whole bar and a curtain with a spinner appears.
 */
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { StepTypes } from '../../../../contracts/engine/creation';
import { StepTypeButtonColor as Color } from '../../../package/kit/colours';
import { useToggle } from '../../../package/kit/hooks/use-toggle';
import { LoadingCurtain, LoadingSpinner } from '../../../package/kit/loading';
import { wait } from '../../../package/kit/utilities/timing';
import { insertStep } from '../step-operations';
import { useStore } from '../store/store-context';
import type { ControlProps } from './control-props';
import styles from './controls.module.css';
import {
  ChoiceIcon,
  DialogueIcon,
  InsertIcon,
  NarrationIcon,
  ReactionIcon,
  TextingIcon,
  ThinkingIcon,
} from './icons';

const TYPES = [
  { label: 'Dialogue', type: StepTypes.Dialogue, Icon: DialogueIcon },
  { label: 'Narration', type: StepTypes.Narrator, Icon: NarrationIcon },
  { label: 'Choice', type: StepTypes.Choice, Icon: ChoiceIcon, comingSoon: true },
  { label: 'Thinking', type: StepTypes.Thinking, Icon: ThinkingIcon },
  { label: 'Reaction', type: StepTypes.Reaction, Icon: ReactionIcon },
  { label: 'Texting', type: StepTypes.Texting, Icon: TextingIcon },
];

/** The copy looks like its original, so a second tap would come before the first one's effect is noticed. */
const INSERT_REST_MS = 700;
const INSERT_BACKGROUND = 'linear-gradient(180.25deg, rgba(172, 237, 205, 0.91) -18.65%, #AFAEF6 49.82%)';

/**
 * Coming soon outranks highlighted, here and for the background, so such a button keeps its own
 * colours even while the current step has its type.
 */
const getButtonTextColor = (highlighted: boolean, comingSoon?: boolean) =>
  comingSoon ? Color.TextComingSoon : highlighted ? Color.TextActive : Color.TextNotActive;

const getButtonBackgroundColor = (highlighted: boolean, comingSoon?: boolean) =>
  comingSoon ? Color.BackgroundComingSoon : highlighted ? Color.BackgroundActive : Color.BackgroundNotActive;

interface StepTypeButtonProps {
  Icon: ComponentType;
  label: string;
  /**
   * Replaces the background that would follow from highlighted and comingSoon; the text colour
   * still follows them.
   */
  background?: string;
  highlighted: boolean;
  enabled: boolean;
  comingSoon?: boolean;
  onClick(): unknown;
}

const StepTypeButton = ({
  Icon,
  label,
  background,
  highlighted,
  enabled,
  comingSoon,
  onClick,
}: StepTypeButtonProps) => (
  <button
    type="button"
    className={styles.stepType}
    style={{
      color: getButtonTextColor(highlighted, comingSoon),
      background: background ?? getButtonBackgroundColor(highlighted, comingSoon),
    }}
    disabled={!enabled}
    onClick={onClick}
  >
    {comingSoon && <span className={styles.comingSoon}>Coming soon</span>}
    <Icon />
    {label}
  </button>
);

export const StepTypeControlBar = observer(({ engineService, showErrorPopup }: ControlProps) => {
  const store = useStore();
  const [isBusy, begin, end] = useToggle();
  const current = store.currentStepTypeId;
  // Neither a choice nor a branch with unsaved changes can take a copy; the insert button then
  // loses its highlight as well as its tap.
  const canInsert = current !== StepTypes.Choice && !store.isCurrentBranchChanged;
  const insert = () => {
    begin();
    // The bar stays busy until both the insertion and the 700 ms are over: an insertion of 200 ms
    // holds it for 700, one of 2000 ms for 2000. A rejection ends the wait at once, and finally
    // still releases the bar.
    void Promise.all([insertStep(store, engineService, showErrorPopup), wait(INSERT_REST_MS)]).finally(end);
  };
  return (
    <div className={styles.stepTypes}>
      {TYPES.map(({ type, ...button }) => (
        <StepTypeButton
          key={type}
          {...button}
          highlighted={current === type}
          enabled={current !== type && !button.comingSoon && !isBusy}
          onClick={() => store.updateStepType(type)}
        />
      ))}
      <StepTypeButton
        Icon={InsertIcon}
        label="Insert New Step"
        background={INSERT_BACKGROUND}
        highlighted={canInsert}
        enabled={canInsert && !isBusy}
        onClick={insert}
      />
      {isBusy && (
        <LoadingCurtain>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
    </div>
  );
});
