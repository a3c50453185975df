import { log } from '../../core/log';

interface Marker {
  name: string;
  config: { loop?: boolean };
}

const FADE_SECONDS = 0.4;

/** One sound of a scene, kept compressed until it plays. */
export class SceneSound {
  isPlaying = false;
  private readonly markers = new Map<string, Marker['config']>();
  private end: (() => void) | undefined;

  constructor(
    readonly key: string,
    private readonly file: ArrayBuffer,
    /** Starting the device's sound takes a while: it happens with the first sound that is heard. */
    private readonly getContext: () => AudioContext,
  ) {}

  /** A named way to play the sound. */
  addMarker({ name, config }: Marker) {
    this.markers.set(name, config);
  }

  play(marker?: string) {
    this.stop();
    this.isPlaying = true;
    let isWanted = true;
    this.end = () => {
      isWanted = false;
    };
    const loop = (marker !== undefined && this.markers.get(marker)?.loop) || false;
    const context = this.getContext();
    // Decoding takes its buffer away, so it gets a copy.
    context.decodeAudioData(this.file.slice(0)).then(
      buffer => {
        if (isWanted) this.start(context, buffer, loop);
      },
      error => {
        log.warn(`[Stage] A sound can’t be played: ${this.key}`, error);
        if (isWanted) this.isPlaying = false;
      },
    );
  }

  stop() {
    this.isPlaying = false;
    this.end?.();
    this.end = undefined;
  }

  private start(context: AudioContext, buffer: AudioBuffer, loop: boolean) {
    const source = new AudioBufferSourceNode(context, { buffer, loop });
    const volume = new GainNode(context, { gain: 0 });
    volume.gain.linearRampToValueAtTime(1, context.currentTime + FADE_SECONDS / 4);
    source.connect(volume).connect(context.destination);
    source.start();
    const end = () => {
      volume.gain.setTargetAtTime(0, context.currentTime, FADE_SECONDS / 4);
      source.stop(context.currentTime + FADE_SECONDS);
    };
    this.end = end;
    source.onended = () => {
      volume.disconnect();
      if (this.end === end) this.stop();
    };
  }
}

/** The sounds of a scene, by key. */
export class SceneAudio {
  private context: AudioContext | undefined;
  private isPaused = false;
  private readonly sounds = new Map<string, SceneSound>();
  private readonly loading = new Map<string, Promise<SceneSound>>();
  private readonly life = new AbortController();

  /** Fails when the file can't be had; a later call tries again. */
  load(key: string, address: string): Promise<SceneSound> {
    const known = this.loading.get(key);
    if (known) return known;
    const loading = this.fetch(key, address);
    this.loading.set(key, loading);
    loading.catch(() => this.loading.delete(key));
    return loading;
  }

  /** The sound of a key, once it has loaded. */
  get(key: string): SceneSound | undefined {
    return this.sounds.get(key);
  }

  get playing(): SceneSound[] {
    return [...this.sounds.values()].filter(sound => sound.isPlaying);
  }

  stopByKey(key: string) {
    this.sounds.get(key)?.stop();
  }

  /** While the app is in the background. */
  pause() {
    this.isPaused = true;
    void this.context?.suspend();
  }

  resume() {
    this.isPaused = false;
    // After a call the phone may refuse until the next tap, which asks again.
    this.context?.resume().catch(() => undefined);
  }

  destroy() {
    this.life.abort();
    for (const sound of this.sounds.values()) sound.stop();
    this.sounds.clear();
    this.loading.clear();
    const { context } = this;
    this.context = undefined;
    if (context) setTimeout(() => void context.close(), FADE_SECONDS * 1000);
  }

  private async fetch(key: string, address: string) {
    const response = await fetch(address, { signal: this.life.signal });
    if (!response.ok) throw new Error(`The sound was answered with ${response.status}.`);
    const file = await response.arrayBuffer();
    this.life.signal.throwIfAborted();
    const sound = new SceneSound(key, file, () => this.getContext());
    this.sounds.set(key, sound);
    return sound;
  }

  /**
   * Web views keep a page silent until its first tap: what was started before is heard from then on. A call or a
   * locked screen can interrupt the sound, too, and it waits for a tap in the same way.
   */
  private getContext() {
    if (!this.context) {
      const context = new AudioContext();
      this.context = context;
      if (this.isPaused) void context.suspend();
      const resume = () => {
        // What still refuses is asked again by the next tap.
        if (context.state !== 'running') context.resume().catch(() => undefined);
      };
      for (const event of ['pointerup', 'keydown'])
        document.addEventListener(event, resume, { signal: this.life.signal, passive: true });
    }
    return this.context;
  }
}
