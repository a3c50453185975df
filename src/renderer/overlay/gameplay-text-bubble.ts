import { STORY_STATE } from '../../config/enumerations';
import type { TextBubbleBounds, TextBubbleDisplay, TextBubbleUpdate } from '../records';
import { DialogueElement } from './dialogue-element';
import type { Overlay } from './overlay';
import { TextBubbleChoiceFull } from './text-bubble-choice-full';

/** Shows one step's text at a time, as a bubble or as a choice. */
export class GameplayTextBubble {
  private shown: DialogueElement | TextBubbleChoiceFull | undefined;
  private text = '';
  private readonly comment = { isVisible: true };

  constructor(private readonly overlay: Overlay) {}

  /** The choice on screen, if it is one. */
  get choice(): TextBubbleChoiceFull | undefined {
    return this.shown instanceof TextBubbleChoiceFull ? this.shown : undefined;
  }

  display(record: TextBubbleDisplay) {
    this.hide();
    if (record.dialogueStyleFilter) this.overlay.dialogueStyleFilter = record.dialogueStyleFilter;
    this.text = record.text ?? '';
    if (record.type === STORY_STATE.Choice) {
      this.shown = new TextBubbleChoiceFull(this.overlay, record, this.comment);
      return;
    }
    this.shown = new DialogueElement(this.overlay, record);
    this.overlay.layer.append(this.shown);
  }

  hide() {
    this.shown?.remove();
  }

  /** Updates are for choices: anything else on screen ignores them. */
  updateBubbleData(update: TextBubbleUpdate) {
    if (update.type === STORY_STATE.Choice) this.choice?.update(update);
  }

  updateBubbleTextOnly(text: string) {
    if (text === this.text) return;
    this.text = text;
    const element = this.textElement;
    if (element) element.mainText = text;
  }

  updateStylesAlias(alias: string) {
    this.overlay.stylesAlias = alias;
    if (this.textElement) this.textElement.stylesAlias = alias;
    this.choice?.restyle();
  }

  getBoundsData(): TextBubbleBounds | false {
    if (!this.shown) return false;
    return {
      textBubbleBounds: this.textElement?.calculateBounds() ?? false,
      choiceButtonsBounds: this.choice?.buttons.map(button => button.calculateBounds()) ?? false,
    };
  }

  private get textElement(): DialogueElement | undefined {
    return this.shown instanceof TextBubbleChoiceFull ? this.shown.question : this.shown;
  }
}
