import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { SLIDE_MS } from '../api/tables';

/** Makes an element the innermost layer, which the back button and Escape close. Returns its ref. */
export function useLayer(onDismiss: () => void, leavesFocus = false) {
  const element = useRef<HTMLDivElement>(null);
  const dismiss = useEffectEvent(() => {
    onDismiss();
    return true;
  });
  useLayoutEffect(
    () =>
      enterOverlay({
        element: element.current!,
        level: OVERLAY_LEVEL.sheet,
        dismiss: () => dismiss(),
        leavesFocus,
      }),
    [leavesFocus],
  );
  return element;
}

/** A layer that is drawn hidden, slides in after the delay, and is closed once it has slid out again. */
export function useSlidingLayer(onClose: () => void, { showDelay = 0, leavesFocus = false } = {}) {
  const [phase, setPhase] = useState<'entering' | 'visible' | 'leaving'>('entering');
  const closed = useEffectEvent(onClose);
  useEffect(() => {
    if (phase === 'visible') return;
    const timer =
      phase === 'entering'
        ? setTimeout(() => setPhase('visible'), showDelay)
        : setTimeout(() => closed(), SLIDE_MS);
    return () => clearTimeout(timer);
  }, [phase, showDelay]);
  const close = () => setPhase('leaving');
  return { ref: useLayer(close, leavesFocus), isVisible: phase === 'visible', close };
}
