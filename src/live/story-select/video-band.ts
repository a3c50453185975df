import { app } from '../../app/registry';
import { El } from '../../core/elements';

/** Keeps a page clear of the running session's videos, which begin under its header. */
export function videoBand() {
  const { height, yBuffer, startY } = app.Managers.videoBroadcaster.calculateVideoSize();
  const band = El('div', 'video-band');
  band.style.setProperty('--videos-bottom', `${startY + height + yBuffer}px`);
  return band;
}
