import type { CSSProperties } from 'react';
import type { EditorStore } from '../store/editor-store';

/** The same for the stage and for the text fields over it, so that the letters stay in their bubble. */
export const placementOf = ({ layout: { keyboardOffset, bubbleTransform } }: EditorStore) =>
  ({ translate: `0 ${keyboardOffset}px`, '--bubble-transform': bubbleTransform }) as CSSProperties;
