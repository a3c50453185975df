/*
 * Lays editable fields over the texts that the stage has drawn. Their positions come from the
 * bounds in `store.layout`, which `feedStage` measures; what is typed goes through the checks in
 * `Field` into the store, and the stage draws and measures again from there. Until an element has
 * bounds, it has no field.
 */
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { StepTypes } from '../../../../contracts/engine/creation';
import { Toast } from '../../../core/ui/toast';
import { StoryControlButton } from '../../../package/kit/buttons';
import { CharsCounter, TextAreaInput } from '../../../package/kit/text-inputs';
import { countCharsInString } from '../../../package/kit/utilities/texts';
import type { Box, ElementBounds } from '../../../renderer/records';
import { canMove } from '../navigation';
import type { InputType } from '../store/model';
import { useStore } from '../store/store-context';
import { placementOf } from './placement';
import styles from './stage.module.css';

export const TextAreaType = { TEXTBUBBLE: 1, CHOICEBUTTON: 2, CHOICETEXTBUBBLE: 3 } as const;
/**
 * The union of the values 1, 2 and 3, so a new kind won't compile until `KINDS` has an entry for
 * it.
 */
type TextAreaType = (typeof TextAreaType)[keyof typeof TextAreaType];

/** Limits count code points. */
const KINDS: Record<TextAreaType, { limit: number; mark: InputType; name: string }> = {
  [TextAreaType.TEXTBUBBLE]: { limit: 120, mark: 'tb', name: 'Text' },
  [TextAreaType.CHOICEBUTTON]: { limit: 40, mark: 'cb', name: 'Answer' },
  [TextAreaType.CHOICETEXTBUBBLE]: { limit: 40, mark: 'tbcb', name: 'Question' },
};

const HIDDEN_STEPS: Record<number, string> = {
  [StepTypes.Remember]: 'The story remembers something here. Readers don’t see this step.',
  [StepTypes.Check]: 'The story checks what it remembers here. Readers don’t see this step.',
};

const placeOf = ({ x, y, width, height }: Box) => ({ left: x, top: y, width, height });

interface FieldProps {
  kind: TextAreaType;
  index?: number;
  text: string;
  bounds: ElementBounds;
}

/** A field on a drawn text, and its counter. A tap anywhere on the bubble or the button reaches the field. */
function Field({ kind, index = 0, text, bounds: { fullElementBounds, ...bounds } }: FieldProps) {
  const store = useStore();
  const id = useId();
  const { limit, mark, name } = KINDS[kind];
  const isAnswer = kind === TextAreaType.CHOICEBUTTON;

  function type(field: HTMLTextAreaElement) {
    const { value, selectionEnd } = field;
    // Each break becomes one space, so the length and the caret's position stay the same.
    const line = value.replace(/[\r\n]/g, ' ');
    // A text that was too long from the start can be shortened step by step.
    const length = countCharsInString(line).uc;
    const former = countCharsInString(text).uc;
    // The limit gives way to a longer existing text: from 130 characters, 129 are accepted and 131
    // are refused, though both exceed 120.
    const isRefused = length > Math.max(limit, former);
    const shown = isRefused ? text : line;
    // The caret moves back by what was cut. Three letters pasted at 50 into a text of 120 leave it
    // at 53; 123 - 120 = 3 puts it back at 50. When only breaks were replaced, it stays.
    if (shown !== value) {
      // Corrected later, by the next drawing, the text would take the caret to its end.
      const caret = selectionEnd - (value.length - shown.length);
      // The value is set before the selection, because setting it moves the caret.
      field.value = shown;
      field.setSelectionRange(caret, caret);
    }
    // For a single letter the counter says enough.
    if (isRefused && length > former + 1)
      void Toast.show({
        title: 'This text is too long',
        body: `It would have ${length} characters. ${limit} fit here.`,
        dismissible: true,
      });
    // The store keeps its former text, which the field already shows again.
    if (isRefused) return;
    if (isAnswer) store.updateChoiceText(line, index);
    else store.updateTextBubbleText(line);
  }

  return (
    <>
      <label
        htmlFor={id}
        className={isAnswer ? styles.answer : styles.bubble}
        style={placeOf(fullElementBounds ?? bounds)}
      >
        <CharsCounter numToDisplay={limit - countCharsInString(text).uc} />
      </label>
      <TextAreaInput
        {...bounds}
        // Rounding must not push the last word into a new line.
        width={bounds.width + 0.1}
        id={id}
        dir="auto"
        aria-label={isAnswer ? `${name} ${index + 1}` : name}
        value={text}
        onFocus={() => store.layout.set({ clickedInput: mark })}
        onChange={event => type(event.target)}
      />
    </>
  );
}

/**
 * While editing, the stage is inert and a tap on an answer's text only focuses its field, so
 * following an answer needs a button of its own.
 */
const AnswerNext = observer(({ box, gotoBranchId }: { box: Box; gotoBranchId: number | null }) => {
  const store = useStore();
  return (
    <div className={styles.answerNext} style={placeOf(box)}>
      <StoryControlButton
        isVisible
        direction="next"
        isActive={canMove(store)}
        clickCallback={() => store.goAheadWithStory(gotoBranchId)}
      />
    </div>
  );
});

/** Transparent text fields that lie exactly on the stage's texts. */
export const TextsEditor = observer(() => {
  const store = useStore();
  const { bubbleText, answers } = store.toRenderData;
  const { bubble, choiceButtons } = store.layout;
  // With answers, the bubble holds their question, and its limit drops from 120 to 40.
  const kind = answers.length > 0 ? TextAreaType.CHOICETEXTBUBBLE : TextAreaType.TEXTBUBBLE;
  const note = HIDDEN_STEPS[store.currentStepTypeId ?? 0];
  return (
    <div className={styles.fields} style={placementOf(store)}>
      {note && <p className={styles.note}>{note}</p>}
      {bubble && bubble.width !== 0 && <Field kind={kind} text={bubbleText} bounds={bubble} />}
      {answers.map(({ id, text, gotoBranchId }, index) => {
        // Bounds are matched to answers by position. An answer just added may have none until the
        // stage has drawn it, and is left out until then.
        const bounds = choiceButtons[index];
        return (
          bounds && (
            <div key={id}>
              <Field kind={TextAreaType.CHOICEBUTTON} index={index} text={text} bounds={bounds} />
              <AnswerNext box={bounds.fullElementBounds ?? bounds} gotoBranchId={gotoBranchId} />
            </div>
          )
        );
      })}
    </div>
  );
});
