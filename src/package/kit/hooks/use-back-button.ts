import { useEffect, useEffectEvent } from 'react';
import { takeBackButton } from '../../../core/ui/back-button';

/**
 * Takes the phone's back button while the component is mounted and has a handler; the newest comes first. The browser's
 * own Back does the same for a layer, which lies over its screen, and leaves any other screen.
 */
export function useBackButton(onBack: (() => void) | undefined, isLayer = false) {
  const handle = useEffectEvent(() => onBack?.());
  const isLayerNow = useEffectEvent(() => isLayer);
  const isActive = onBack !== undefined;
  useEffect(() => {
    if (!isActive) return;
    return takeBackButton(handle, isLayerNow);
  }, [isActive]);
}
