import { runtime } from '../../config/runtime';
import {
  AUTO_PROGRESS_DELAY,
  AUTO_PROGRESS_DELAY_LONG,
  AUTO_PROGRESS_DELAY_SHORT,
  FAST_MULTIPLAYER_AUTO_PROGRESS_DELAY,
} from '../../config/timers';

/** How long a timed room stays at a step. The text is the shown one; its tags don't count. */
export function autoAdvanceDelay(text: string | undefined) {
  if (runtime.FAST_MULTIPLAYER) return FAST_MULTIPLAYER_AUTO_PROGRESS_DELAY;
  if (!text) return AUTO_PROGRESS_DELAY;
  const { length } = text.replace(/<[^>]*>/g, '').replace(/&#?\w+;/g, '&');
  if (length < 50) return AUTO_PROGRESS_DELAY_SHORT;
  return length > 110 ? AUTO_PROGRESS_DELAY_LONG : AUTO_PROGRESS_DELAY;
}
