import type { Lobby } from '../../../contracts/live/records';

const SWIPE_THRESHOLD = 50;
const SWIPE_ALLOWED_TIME = 300;

export const participantsOf = (stream: Lobby) => stream.app_participants + stream.web_participants;

/** What a poll changes. New sessions are copies, the most popular first. */
export function compareStreams(shown: readonly Lobby[], polled: readonly Lobby[]) {
  const missingIn = (list: readonly Lobby[]) => (stream: Lobby) =>
    !list.some(({ sessionId }) => sessionId === stream.sessionId);
  const added = polled.filter(missingIn(shown)).map(stream => ({ ...stream }));
  return {
    added: added.sort((a, b) => participantsOf(b) - participantsOf(a)),
    removed: shown.filter(missingIn(polled)),
  };
}

/** The card that a drag comes to rest on. `position` counts cards; `distance` is negative upwards. */
export function settleIndex(position: number, distance: number, elapsed: number, count: number) {
  const isFlick = elapsed <= SWIPE_ALLOWED_TIME && Math.abs(distance) >= SWIPE_THRESHOLD;
  const index = isFlick ? Math.floor(position) + Number(distance < 0) : Math.round(position);
  return Math.max(0, Math.min(index, count - 1));
}
