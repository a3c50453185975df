import { El } from '../../core/elements';
import { raise } from '../../core/raise';
import {
  DEFAULT_VIDEO_LAYOUT,
  measureAppView,
  type TilePlace,
  tileSize,
  videoGrid,
} from '../../platform/ports/video-grid';
import type { VideoEntry } from '../../platform/ports/video-port';
import { VideoLayer } from './video-layer';

declare global {
  interface WindowEventMap {
    videobroadcast_started: Event;
  }
}

export interface VideoTile extends TilePlace {
  id: string;
  avatar_url: string | null;
  videoMuted: boolean;
}

/** The round portraits that lie under the port's videos and show when a camera is off. */
export class VideoTiles {
  readonly config = { ...DEFAULT_VIDEO_LAYOUT };
  /** A layout with somebody's video has arrived since the last join. */
  broadcastStarted = false;
  protected readonly playerData = new Map<string, { username?: string; avatar_url?: string | null }>();
  /** The last order; it is drawn again for a new consumer and when a portrait arrives. */
  protected order: VideoEntry[] | undefined;
  private videoCount = 0;
  private videoLayoutCallback: ((tiles: VideoTile[]) => void) | undefined;
  private builtLayer: VideoLayer | undefined;

  get hostSwitch() {
    return this.layer.hostSwitch;
  }

  private get layer() {
    this.builtLayer ??= new VideoLayer(document.getElementById('app-view') ?? document.body);
    return this.builtLayer;
  }

  setPlayerData(player: { playerId: string; username?: string; avatarUrl?: string | null }) {
    const { playerId, username, avatarUrl } = player;
    this.playerData.set(playerId, { username, avatar_url: avatarUrl });
    if (this.order?.some(entry => entry.playerId === playerId)) this.updateVideoData(this.order);
  }

  updateVideoData(order: VideoEntry[]) {
    this.order = order;
    if (!this.videoLayoutCallback) return;
    this.videoCount = order.length;
    const places = videoGrid(this.config, measureAppView(), order.length);
    const tiles = order.map(({ playerId, videoMuted = false }, index) => ({
      id: playerId,
      ...places[index]!,
      avatar_url: this.playerData.get(playerId)?.avatar_url ?? null,
      videoMuted,
    }));
    if (!this.broadcastStarted && order.some(entry => entry.playerId)) {
      this.broadcastStarted = true;
      this.dispatchStartedEvent();
    }
    this.videoLayoutCallback(tiles);
  }

  /** Screens keep a strip of `height` plus twice `yBuffer` free for the videos. */
  calculateVideoSize() {
    return { ...tileSize(this.config, measureAppView()), ...this.layer.safeArea };
  }

  createDivForVideo({ id, width, height, top, left, avatar_url }: VideoTile) {
    const known = this.playerData.get(id);
    const src = avatar_url ?? known?.avatar_url;
    const alt = known?.username ?? '';
    const tile = El('div', 'video-tile', src ? El('img', { className: 'video-portrait', src, alt }) : []);
    Object.assign(tile.style, { width, height, top, left });
    return tile;
  }

  /** One consumer: whoever registered last gets the tiles. */
  registerForVideoLayoutUpdates(callback: (tiles: VideoTile[]) => void) {
    this.videoLayoutCallback = callback;
    if (this.order) this.updateVideoData(this.order);
  }

  showVideoChat(show: boolean) {
    this.layer.el.classList.toggle('removed', !show);
    this.showVideoChatPreview(this.layer.tiles, show);
  }

  /** Makes the container the place of the tiles, or only empties it. */
  showVideoChatPreview(container: HTMLElement, isVisible = true) {
    container.replaceChildren();
    if (!isVisible) return;
    this.registerForVideoLayoutUpdates(tiles =>
      container.replaceChildren(...tiles.map(tile => this.createDivForVideo(tile))),
    );
  }

  getNumberOfUsers() {
    return this.videoCount;
  }

  dispatchStartedEvent() {
    raise('videobroadcast_started');
  }
}
