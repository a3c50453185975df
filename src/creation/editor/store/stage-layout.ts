import { makeAutoObservable } from 'mobx';
import { KEYBOARD_HIDDEN, type KeyboardVisibility } from '../../../package/kit/hooks/keyboard-service';
import type { Box, TextBubbleBounds } from '../../../renderer/records';
import type { InputType } from './model';

const NO_BOUNDS: TextBubbleBounds = {
  textBubbleBounds: { x: 0, y: 0, width: 0, height: 0 },
  choiceButtonsBounds: false,
};

const bottomOf = (box?: Box | false | null) => (box ? box.y + box.height : 0);

/** Where the stage's texts lie, and how they make room for the keyboard or an open picker. */
export class StageLayout {
  /** False while no bubble shows. */
  bounds: TextBubbleBounds | false = NO_BOUNDS;
  canvasHeight = 0;
  keyboard = KEYBOARD_HIDDEN;
  /** The text field last tapped. */
  clickedInput: InputType = 'none';
  /** What an open picker leaves of the screen. */
  roomForBubble: Box | undefined = undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  set(changes: Partial<StageLayout>) {
    Object.assign(this, changes);
  }

  onKeyboard(keyboard: KeyboardVisibility) {
    this.keyboard = keyboard;
  }

  clearBounds() {
    this.bounds = NO_BOUNDS;
  }

  get bubble() {
    return this.bounds ? this.bounds.textBubbleBounds : undefined;
  }

  get choiceButtons() {
    return this.bounds ? this.bounds.choiceButtonsBounds || [] : [];
  }

  /** How far the scene moves down, so that what is being edited rests on the keyboard. */
  get keyboardOffset() {
    const { bubble, choiceButtons, canvasHeight, clickedInput, keyboard } = this;
    if (!keyboard.height || !bubble) return 0;
    const lowest = Math.max(
      bottomOf(bubble.fullElementBounds) + (bubble.paddingBottom ?? 0),
      ...choiceButtons.map(button => bottomOf(button) + (button.paddingBottom ?? 0)),
    );
    const edited = clickedInput === 'tb' ? bubble : choiceButtons.at(-1);
    const bottom = clickedInput === 'none' ? lowest : bottomOf(edited);
    return canvasHeight - (bottom + Math.round(canvasHeight / 20)) - keyboard.height;
  }

  /**
   * Lifts the bubble and its answers over an open picker, and shrinks them where the room is too low. The picture
   * stays: moved along, a face would end up under the buttons at the top.
   */
  get bubbleTransform() {
    const room = this.roomForBubble;
    if (!room || this.keyboardOffset) return 'none';
    const boxes = [this.bubble, ...this.choiceButtons]
      .map(bounds => (bounds ? bounds.fullElementBounds : undefined))
      .filter((box): box is Box => Boolean(box?.height));
    const top = Math.min(...boxes.map(({ y }) => y));
    const bottom = Math.max(...boxes.map(bottomOf));
    if (bottom <= bottomOf(room)) return 'none';
    const scale = Math.min(1, room.height / (bottom - top));
    return `translateY(${Math.round(bottomOf(room) - bottom * scale)}px) scale(${scale})`;
  }
}
