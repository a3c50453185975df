/*
 * Draws a text field and a small number at positions given in pixels. Both turn their props into
 * inline styles, while the fixed part of their look comes from the stylesheet.
 */
import '../../renderer/typefaces.css';
import type { ComponentProps, CSSProperties } from 'react';
import styles from './elements.module.css';

interface CharsCounterProps {
  numToDisplay: number;
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  /** `left` is where the counter's right edge sits. */
  isWidthToLeft?: boolean;
}

export function CharsCounter({ numToDisplay, left, isWidthToLeft, ...place }: CharsCounterProps) {
  // With `isWidthToLeft`, a `left` of 40 becomes "calc(40px - var(--7-space))", which moves the
  // counter to the left of that point. Without a `left` the flag changes nothing and the counter
  // starts at 0.
  const start = isWidthToLeft && left !== undefined ? `calc(${left}px - var(--7-space))` : (left ?? 0);
  return (
    <div className={styles.counter} style={{ ...place, left: start }}>
      {numToDisplay}
    </div>
  );
}

type Pixels =
  'x' | 'y' | 'width' | 'height' | 'paddingTop' | 'paddingBottom' | 'paddingLeft' | 'paddingRight';

interface TextAreaInputProps extends ComponentProps<'textarea'>, Partial<Record<Pixels, number>> {
  textAlign?: string;
  lineSpacing?: number | string;
  fontFamily?: string;
  /** The font's weight. */
  fontStyle?: number | string;
  fontSize?: number | string;
  textColor?: string;
}

/** A transparent field laid over the stage, so that typed text lies where the bubble's text is drawn. */
export function TextAreaInput({
  x = 0,
  y = 0,
  width,
  height,
  paddingTop = 0,
  paddingBottom = 0,
  paddingLeft = 0,
  paddingRight = 0,
  textAlign = 'left',
  lineSpacing = 'normal',
  fontFamily = 'Lato',
  fontStyle = 'bold',
  fontSize = 'var(--font-size--lg)',
  textColor = 'black',
  style,
  ...props
}: TextAreaInputProps) {
  // The given size includes the padding, which is taken off here: a width of 200 with 10 on either
  // side becomes 180. A size left out becomes 100 by 30, with nothing taken off. A numeric line
  // spacing needs its "px", as React would pass 24 on as 24 times the font size.
  const look: CSSProperties = {
    left: x,
    top: y,
    width: width === undefined ? 100 : width - paddingLeft - paddingRight,
    height: height === undefined ? 30 : height - paddingTop - paddingBottom,
    paddingTop,
    paddingBottom,
    paddingLeft,
    paddingRight,
    textAlign: textAlign as CSSProperties['textAlign'],
    lineHeight: typeof lineSpacing === 'number' ? `${lineSpacing}px` : lineSpacing,
    fontFamily,
    fontWeight: fontStyle,
    fontSize,
    color: textColor,
  };
  // The caller's `style` wins over the computed look, but a caller's class is replaced.
  return <textarea {...props} className={styles.textArea} style={{ ...look, ...style }} />;
}
