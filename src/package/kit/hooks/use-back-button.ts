import { useEffect, useEffectEvent } from 'react';
import { pushBackButtonHook } from '../../../core/ui/back-button';

/** Takes the phone's back button while the component is mounted and has a handler; the newest comes first. */
export function useBackButton(onBack: (() => void) | undefined) {
  const handle = useEffectEvent(() => onBack?.());
  const isActive = onBack !== undefined;
  useEffect(() => {
    if (!isActive) return;
    return pushBackButtonHook(() => {
      handle();
      return true;
    });
  }, [isActive]);
}
