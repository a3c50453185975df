import type { EpisodePlay } from '../episode-play';

/** The host's buttons around a vote. */
export function attachRoomButtons({ state, live }: EpisodePlay, screen: HTMLElement) {
  const { room, screen: panels } = live;
  const start = screen.querySelector<HTMLElement>('.start-timer-button')!;
  start.addEventListener('click', () => {
    start.classList.add('removed');
    const { branch, branchId } = state.currentPath!;
    room.startVoteTimer(state.requestedId, branch, branchId, state.decisionCount, panels.getChoiceType());
  });
  const next = screen.querySelector<HTMLElement>('.dummy-advance-button')!;
  next.addEventListener('click', () => {
    // The stage takes the focus with the next text only if nothing else has it.
    next.blur();
    panels.onClickContinueButton();
  });
}
