import type { Scope } from '../../core/scope';

const ROOM_CHANGES = [
  'videobroadcast_change',
  'multiplayermanager_playerchange',
  'multiplayermanager_mutechange',
  'multiplayermanager_isbroadcasterchange',
] as const;

/** However often the result is called, `draw` runs once, before the next frame. */
export function oncePerFrame(scope: Scope, draw: () => void): () => void {
  let frame = 0;
  scope.add(() => cancelAnimationFrame(frame));
  return () => {
    if (frame || scope.isEnded) return;
    frame = requestAnimationFrame(() => {
      frame = 0;
      draw();
    });
  };
}

/** Redraws when the room's people, roles or mutes or the video channel change, at most once a frame. */
export function onRoomChange(scope: Scope, draw: () => void, ...furtherEvents: (keyof WindowEventMap)[]) {
  const redraw = oncePerFrame(scope, draw);
  for (const name of [...ROOM_CHANGES, ...furtherEvents]) scope.listen(window, name, redraw);
}
