import { CanvasNode } from './canvas-node';

/** One line of plain text; the node's place is its top left corner. */
export class Label extends CanvasNode {
  private words = '';

  constructor(
    private readonly font: string,
    private readonly colour: string,
  ) {
    super();
  }

  set text(text: string) {
    if (text === this.words) return;
    this.words = text;
    this.changed();
  }

  get text() {
    return this.words;
  }

  /** Needs any 2D context to measure with. */
  measure(context: CanvasRenderingContext2D) {
    context.save();
    context.font = this.font;
    const { width } = context.measureText(this.words);
    context.restore();
    return width;
  }

  protected paint(context: CanvasRenderingContext2D) {
    context.font = this.font;
    context.fillStyle = this.colour;
    context.textBaseline = 'top';
    context.fillText(this.words, 0, 0);
  }
}
