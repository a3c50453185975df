import type { StoryScene } from '../../../contracts/story-content';
import { assetsUrl } from '../../config/environments';
import { log } from '../../core/log';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { addBreadcrumb } from '../reading-reports';

/** Place and characters come before the first sound: its file is larger than theirs, and it holds up the page. */
const ENTRANCE_MS = 1000;

const isLooped = (settings: string) => {
  try {
    return Boolean(JSON.parse(settings).loop);
  } catch {
    return false;
  }
};

/** The sounds behind the scenes of an episode. Rooms have none: their players talk. */
export class SceneSounds {
  private hasEntered = false;

  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
  ) {}

  /** Fetches the scene's sound ahead of its use. */
  loadAudio(name: string | undefined) {
    addBreadcrumb(`loadAudio: ${name}`);
    void this.load(this.sceneOf(name)).catch(() => undefined);
  }

  /** The story appears: its first sound follows. */
  start() {
    this.play.scope.after(ENTRANCE_MS, () => {
      this.hasEntered = true;
      void this.playAudio(this.play.state.currentScene);
    });
  }

  /** One sound at a time; scenes that share it let it play on. */
  changeScene(name: string | undefined, before: string | undefined) {
    if (!this.hasEntered) return;
    const next = this.sceneOf(name)?.audio?.url;
    if (next === this.sceneOf(before)?.audio?.url) return;
    const sound = this.renderer.mainScene?.sound;
    for (const { key } of sound?.playing ?? []) sound?.stopByKey(key);
    if (next) void this.playAudio(name);
  }

  private async playAudio(name: string | undefined) {
    const scene = this.sceneOf(name);
    try {
      const sound = await this.load(scene);
      // The reader may have moved on while it loaded.
      const isWanted = this.sceneOf(this.play.state.currentScene)?.audio?.url === scene?.audio?.url;
      if (!sound || !scene?.audio || !isWanted || this.play.isOver) return;
      sound.addMarker({ name: 'loop', config: { loop: isLooped(scene.audio.settings) } });
      sound.play('loop');
    } catch (error) {
      if (!this.play.isOver) log.warn('[audioLoader error] audio url:', scene?.audio?.url, error);
    }
  }

  private async load(scene: StoryScene | undefined) {
    if (!scene?.audio || this.play.state.isMultiplayer) return undefined;
    const { url } = scene.audio;
    return this.renderer.mainScene?.sound.load(url, `${assetsUrl}/${url}`);
  }

  private sceneOf(name: string | undefined): StoryScene | undefined {
    return name === undefined ? undefined : this.play.content.scenes[name];
  }
}
