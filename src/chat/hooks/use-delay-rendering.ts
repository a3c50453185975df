import { useEffect, useState } from 'react';
import { SLIDE_MS } from '../api/tables';

/** A pane's content exists before the pane is shown, and stays until the pane has slid out. */
export function useDelayRendering(willBeVisible: boolean, showDelay = 0, hideDelay = SLIDE_MS) {
  const [hasSettled, setSettled] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(willBeVisible), willBeVisible ? showDelay : hideDelay);
    return () => clearTimeout(timer);
  }, [willBeVisible, showDelay, hideDelay]);
  return { isVisible: willBeVisible && hasSettled, isVisibleChildrenElement: willBeVisible || hasSettled };
}
