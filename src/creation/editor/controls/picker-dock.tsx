/*
 * Renders its children next to an empty element, measures that element whenever its size changes,
 * and writes the result into the layout store; unmounting clears it again.
 */
import { observer } from 'mobx-react-lite';
import { type CSSProperties, type ReactNode, useEffect, useRef } from 'react';
import { useStore } from '../store/store-context';
import styles from './pickers.module.css';

/** Holds the open picker at the bottom, and tells the stage what room it leaves for the bubble. */
export const PickerDock = observer(({ children }: { children: ReactNode }) => {
  const { layout } = useStore();
  const room = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const element = room.current!;
    const resizes = new ResizeObserver(() => {
      const { offsetTop: y, offsetWidth: width, offsetHeight: height } = element;
      layout.set({ roomForBubble: { x: 0, y, width, height } });
    });
    // Observing also reports once at the start, so the room is set without waiting for a resize.
    resizes.observe(element);
    return () => {
      resizes.disconnect();
      layout.set({ roomForBubble: undefined });
    };
  }, [layout]);
  // A canvas 800 high with a keyboard of 300 gives 500px.
  const keyboardTop = `${layout.canvasHeight - layout.keyboard.height}px`;
  return (
    <div className={styles.dock} style={{ '--keyboard-top': keyboardTop } as CSSProperties}>
      <div ref={room} className={styles.room} />
      {children}
    </div>
  );
});
