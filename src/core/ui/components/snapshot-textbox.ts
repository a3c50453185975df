/*
 * Shows a caption as a button and lets a tap open a dialog to change it. The text setter is the
 * one way in for both the owner and the dialog: it stores the text, shows it with its line breaks
 * and then tells the owner. The tap listener lasts only while the component is connected.
 */
import { El } from '../../elements';
import { TextInputModal } from '../dialogs/text-input-modal';
import { Component } from './component';
import './snapshot-textbox.css';

type TextChange = (text: string, box: SnapshotTextbox) => void;

/** A caption on a picture, placed by fractions of its size. A tap lets the user write another text. */
export class SnapshotTextbox extends Component {
  private readonly label = El('button', { type: 'button', className: 'snapshot-text', dir: 'auto' });
  readonly el = El('div', 'snapshot-textbox', [this.label]);
  disabled = false;
  /** In UTF-16 units. */
  maxLength = 64;
  textDidChange: TextChange = () => {};
  /** For an owner whose captions must break as they do elsewhere. */
  breakLines = (text: string) => [text];
  private content = '';

  constructor() {
    super();
    // Both sides come out as a margin of 6.25%, since the right one is measured from the left
    // edge: (1 - 15/16) * 100.
    this.left = 1 / 16;
    this.right = 15 / 16;
  }

  get text(): string {
    return this.content;
  }

  set text(text: string) {
    if (text === this.text) return;
    // The text is kept as given; the breaks go only into the label, so the dialog never gets them
    // to edit.
    this.content = text;
    this.label.textContent = this.breakLines(text).join('\n');
    this.textDidChange(text, this);
  }

  get color(): string {
    return this.el.style.color;
  }

  set color(color: string) {
    this.el.style.color = color;
  }

  get backgroundColor(): string {
    return this.el.style.backgroundColor;
  }

  set backgroundColor(color: string | undefined) {
    this.el.style.backgroundColor = color || 'transparent';
  }

  set fontSize(em: number) {
    this.el.style.fontSize = `${em}em`;
  }

  set fontWeight(weight: number | undefined) {
    this.el.style.fontWeight = String(weight ?? 700);
  }

  set textShadow(shadow: string | undefined) {
    this.el.style.textShadow = shadow || 'none';
  }

  set left(fraction: number | undefined) {
    if (fraction !== undefined) this.el.style.left = `${fraction * 100}%`;
  }

  set right(fraction: number | undefined) {
    if (fraction !== undefined) this.el.style.right = `${(1 - fraction) * 100}%`;
  }

  get top(): string {
    return this.el.style.top;
  }

  set top(fraction: number) {
    this.el.style.top = `${fraction * 100}%`;
  }

  async edit(): Promise<void> {
    const dialog = new TextInputModal();
    dialog.validate = value => {
      // With the default limit 64 units pass and 65 are refused.
      if (value.length > this.maxLength) throw new Error('Too many characters.');
      if (!value.trim()) throw new Error('Message cannot be empty.');
    };
    const text = await dialog.open(this.text);
    // Undefined means that no text was given, and the caption stays.
    if (text !== undefined) this.text = text;
  }

  protected override didConnect() {
    this.on('click', this.onTap);
  }

  protected override willDisconnect() {
    // An edit may still be waiting for its dialog; its answer then no longer reaches the owner. An
    // owner that connects the box again must set its callback again.
    this.textDidChange = () => {};
    this.off('click', this.onTap);
  }

  private readonly onTap = (event: Event) => {
    // Only the label reacts, so taps on the rest of the box go on to what lies around it. A
    // disabled label still stops its taps.
    if (event.target !== this.label) return;
    event.stopPropagation();
    if (!this.disabled) void this.edit();
  };
}
