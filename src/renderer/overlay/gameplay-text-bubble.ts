import { STORY_STATE } from '../../config/enumerations';
import type { TextBubbleBounds, TextBubbleDisplay, TextBubbleUpdate, UpcomingTextBubble } from '../records';
import { DialogueElement } from './dialogue-element';
import { lookOfText } from './looks';
import type { Overlay } from './overlay';
import { afterPaint, OverlayGroup } from './overlay-group';
import { TextBubbleChoiceFull } from './text-bubble-choice-full';

interface StepText {
  look: string;
  group: OverlayGroup;
  content: DialogueElement | TextBubbleChoiceFull;
}

/** Shows one step's text at a time, as a bubble or as a choice. */
export class GameplayTextBubble {
  private shown: StepText | undefined;
  private text = '';
  private readonly comment = { isVisible: true };
  private expected: UpcomingTextBubble[] = [];
  private prepared: StepText[] = [];
  /** The prepared text that shows already, before its step has come. */
  private ahead: StepText | undefined;

  constructor(private readonly overlay: Overlay) {}

  /** The choice on screen, if it is one. */
  get choice(): TextBubbleChoiceFull | undefined {
    const content = this.shown?.content;
    return content instanceof TextBubbleChoiceFull ? content : undefined;
  }

  display(record: TextBubbleDisplay) {
    const { overlay, comment } = this;
    if (record.dialogueStyleFilter) overlay.dialogueStyleFilter = record.dialogueStyleFilter;
    if (record.type === STORY_STATE.Choice && overlay.isTournament) comment.isVisible = false;
    this.text = record.text ?? '';
    this.hide();
    const ready = this.findPrepared(record);
    const others = this.prepared.filter(text => text !== ready);
    this.prepared = [];
    this.expected = [];
    ready?.group.show();
    if (ready?.content instanceof TextBubbleChoiceFull) ready.content.show(record);
    this.shown = ready ?? this.build(record, false);
    if (others.length > 0) afterPaint(() => others.forEach(remove));
  }

  /** False when nothing that looks like this is prepared. */
  showAhead(record: UpcomingTextBubble): boolean {
    const ready = this.findPrepared(record);
    if (!ready) return false;
    this.hide();
    this.ahead = ready;
    ready.group.show();
    if (ready.content instanceof TextBubbleChoiceFull) ready.content.showPreparedAnswers();
    return true;
  }

  /** One at a time, so that a tap never waits for more than one. */
  prepare(records: UpcomingTextBubble[]) {
    this.prepared.splice(0).forEach(remove);
    const expected = [...records];
    this.expected = expected;
    const buildNext = () => {
      const record = this.expected === expected && expected.shift();
      if (!record) return;
      this.prepared.push(this.build(record, true));
      afterPaint(buildNext);
    };
    afterPaint(buildNext);
  }

  /** Out of sight at once. While a prepared text may follow, its elements leave when that has been painted. */
  hide() {
    const { shown, ahead } = this;
    this.ahead = undefined;
    ahead?.group.conceal();
    if (!shown) return;
    if (this.prepared.length === 0) return remove(shown);
    end(shown);
    shown.group.conceal();
    afterPaint(() => remove(shown));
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

  updateStyleFilter(filter: string | null) {
    this.overlay.dialogueStyleFilter = filter;
    if (this.textElement) this.textElement.style.filter = filter ?? '';
  }

  getBoundsData(): TextBubbleBounds | false {
    if (!this.shown) return false;
    return {
      textBubbleBounds: this.textElement?.calculateBounds() ?? false,
      choiceButtonsBounds: this.choice?.buttons.map(button => button.calculateBounds()) ?? false,
    };
  }

  private get textElement(): DialogueElement | undefined {
    const content = this.shown?.content;
    return content instanceof TextBubbleChoiceFull ? content.question : content;
  }

  private findPrepared(record: UpcomingTextBubble) {
    const look = this.lookOf(record);
    return this.prepared.find(text => text.look === look);
  }

  private lookOf(record: TextBubbleDisplay) {
    const { overlay, comment } = this;
    return lookOfText(record, overlay, comment.isVisible && !overlay.isTournament);
  }

  private build(record: UpcomingTextBubble, isWaiting: boolean): StepText {
    const { overlay, comment } = this;
    const group = new OverlayGroup(overlay.layer, isWaiting);
    const look = this.lookOf(record);
    if (record.type !== STORY_STATE.Choice) {
      const content = new DialogueElement(overlay, record);
      group.element.append(content);
      return { look, group, content };
    }
    const content = new TextBubbleChoiceFull(overlay, group, record, comment, isWaiting);
    const { answers, settings = {} } = record;
    // A frame after the question: to style and lay out both at once is a long task on a slow phone.
    if (isWaiting && answers) afterPaint(() => content.prepareAnswers(answers, settings));
    return { look, group, content };
  }
}

function end({ content }: StepText) {
  if (content instanceof TextBubbleChoiceFull) content.end();
}

function remove(text: StepText) {
  end(text);
  text.group.remove();
}
