/*
 * Brings the video elements on the page in line with a full list of videos. Each draw drops the
 * views of players who are gone, reuses or creates the others by player id, and places them by the
 * grid. One more view shows the enlarged player.
 */
import { measureAppView, type VideoLayoutConfig, videoGrid } from '../../ports/video-grid';
import './video-views.css';

export interface ShownVideo {
  playerId: string;
  stream: MediaStream | undefined;
  isSelf: boolean;
  videoMuted: boolean;
}

function createView(className: string) {
  // Muted because Speaker plays the voices, and because browsers let muted videos start by
  // themselves.
  const view = Object.assign(document.createElement('video'), { className, autoplay: true, muted: true });
  view.playsInline = true;
  view.ariaHidden = 'true';
  return view;
}

/** A view without a picture stays on the page: the browser delivers a stream's sound only while one plays it. */
function show(view: HTMLVideoElement, video: ShownVideo | undefined) {
  const stream = video?.stream ?? null;
  // Assigning srcObject reloads the element even for the same stream, and draw runs often.
  if (view.srcObject !== stream) view.srcObject = stream;
  view.classList.toggle('is-self', video?.isSelf ?? false);
  view.classList.toggle('is-off', !stream || Boolean(video?.videoMuted));
}

/** The small videos over their portraits, and the large one behind the page. */
export class VideoViews {
  private readonly small = new Map<string, HTMLVideoElement>();
  private readonly large = createView('channel-video-large');

  draw(videos: ShownVideo[], config: VideoLayoutConfig, large: { playerId?: string; mode: number }) {
    const root = document.getElementById('app-view') ?? document.body;
    for (const [playerId, view] of this.small) {
      if (videos.some(video => video.playerId === playerId)) continue;
      // Takes the stream off the element before it is dropped.
      show(view, undefined);
      view.remove();
      this.small.delete(playerId);
    }
    // The grid depends on the number of videos, so every view is placed again at each draw.
    const places = videoGrid(config, measureAppView(), videos.length);
    videos.forEach((video, index) => {
      const view = this.small.get(video.playerId) ?? root.appendChild(createView('channel-video'));
      this.small.set(video.playerId, view);
      Object.assign(view.style, places[index]);
      show(view, video);
    });

    // With nobody enlarged the id is undefined and matches no video, which empties and removes the
    // large view.
    const enlarged = videos.find(video => video.playerId === large.playerId);
    show(this.large, enlarged);
    this.large.dataset.mode = String(large.mode);
    if (!enlarged) this.large.remove();
    else if (!this.large.isConnected) root.prepend(this.large);
  }
}
