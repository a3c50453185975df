/*
 * Places a button shaped as a bubble in a container and takes it out again when tapped. The
 * constructor only attaches it; display marks it as shown and starts listening for the tap, and
 * hide undoes both but leaves the element in place for another display. After destroy the element
 * is off the page.
 */
import { createElement, html } from '../../markup';
import { type ClassNames, classList } from '../content';
import './tool-tip.css';

const SIDE_CLASS: Record<number, string> = { 1: 'left', 2: 'right' };
const PLACEMENT_CLASS: Record<number, string> = { 1: 'top', 2: 'middle', 3: 'bottom' };

export interface ToolTipOptions {
  message: string;
  container: Element;
  className?: ClassNames;
  /** One of `ToolTip.POINTING_SIDE`. */
  side?: number | null;
  /** One of `ToolTip.POINTING_VERTICAL_PLACEMENT`. */
  placement?: number | null;
  onDismiss?: () => void;
}

/** A speech bubble that points at a control from one side. A tap ends it; its owner makes a new one. */
export class ToolTip {
  static readonly POINTING_SIDE = { LEFT: 1, RIGHT: 2 } as const;
  static readonly POINTING_VERTICAL_PLACEMENT = { TOP: 1, MIDDLE: 2, BOTTOM: 3 } as const;

  readonly element: HTMLElement;
  private readonly onDismiss: (() => void) | undefined;
  private position = { x: '0', y: '0' };

  constructor({ message, container, className, side, placement, onDismiss }: ToolTipOptions) {
    this.onDismiss = onDismiss;
    this.element = createElement(html`
      <button type="button" class="tooltip-wrapper">
        <span class="tooltip-background"><span class="tooltip-message">${message}</span></span>
      </button>`);
    this.element.classList.add(
      ...classList(className),
      SIDE_CLASS[side ?? 1] ?? 'left',
      PLACEMENT_CLASS[placement ?? 2] ?? 'middle',
    );
    container.append(this.element);
  }

  get x(): string {
    return this.position.x;
  }

  /**
   * Takes a CSS length with its unit. Until one is set, the getter says "0" and the style sheet
   * decides.
   */
  set x(length: string) {
    this.position.x = length;
    this.element.style.left = length;
  }

  get y(): string {
    return this.position.y;
  }

  set y(length: string) {
    this.position.y = length;
    this.element.style.top = length;
  }

  display() {
    this.element.classList.add('display');
    // Calling display twice adds no second listener, because onTap is one and the same function
    // for each bubble.
    this.element.addEventListener('click', this.onTap);
  }

  hide() {
    this.element.classList.remove('display');
    this.element.removeEventListener('click', this.onTap);
  }

  destroy() {
    this.hide();
    this.element.remove();
  }

  private readonly onTap = () => {
    // The owner hears of a tap while the bubble is still on the page. Calling destroy directly
    // doesn't tell it.
    this.onDismiss?.();
    this.destroy();
  };
}
