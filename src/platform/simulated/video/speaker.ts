/** Plays the received voices through one gain node, since an element's own volume ends at 100 %. */
export class Speaker {
  private output: { context: AudioContext; gain: GainNode } | undefined;
  private readonly voices = new Map<MediaStream, MediaStreamAudioSourceNode>();
  private level = 100;

  /** The browser may block sound until the user has touched the page. */
  private readonly unblock = () => void this.output?.context.resume().catch(() => undefined);

  setVolume(level: number) {
    this.level = level;
    if (this.output) this.output.gain.gain.value = level / 100;
  }

  /** Exactly these streams are heard from now on. */
  play(streams: MediaStream[]) {
    for (const [stream, voice] of this.voices) {
      if (streams.includes(stream)) continue;
      voice.disconnect();
      this.voices.delete(stream);
    }
    for (const stream of streams) {
      if (this.voices.has(stream) || stream.getAudioTracks().length === 0) continue;
      const { context, gain } = this.output ?? this.open();
      const voice = context.createMediaStreamSource(stream);
      voice.connect(gain);
      this.voices.set(stream, voice);
    }
  }

  close() {
    this.play([]);
    void this.output?.context.close();
    this.output = undefined;
    document.removeEventListener('click', this.unblock, true);
  }

  private open() {
    const context = new AudioContext();
    const gain = new GainNode(context, { gain: this.level / 100 });
    gain.connect(context.destination);
    document.addEventListener('click', this.unblock, true);
    this.output = { context, gain };
    return this.output;
  }
}
