const BUTTON_STATE = { upcoming: '0', live: '1', past: '2', attending: '3', own: '4' } as const;

/** The key of a competitive event's button in the configuration. */
export function buttonState(
  { status, isAttending }: { status: 0 | 1 | 2; isAttending: boolean },
  isOwn: boolean,
) {
  if (status === 2) return BUTTON_STATE.past;
  if (isOwn) return BUTTON_STATE.own;
  if (status === 1) return BUTTON_STATE.live;
  return isAttending ? BUTTON_STATE.attending : BUTTON_STATE.upcoming;
}
