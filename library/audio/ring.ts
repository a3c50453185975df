export const rate = 44100;

type Voice = (t: number) => number;
export type Kind = 'low' | 'high' | 'band';

/** A second-order filter that keeps its state from sample to sample; its frequency may move. */
export function filter(kind: Kind, frequency: number, q = 0.7): (x: number, f?: number) => number {
  let [low, band] = [0, 0];
  return (x, f = frequency) => {
    const g = Math.tan((Math.PI * Math.min(f, rate * 0.45)) / rate);
    const k = 1 / q;
    const high = (x - (k + g) * band - low) / (1 + g * (k + g));
    const nextBand = g * high + band;
    const nextLow = g * nextBand + low;
    band = g * high + nextBand;
    low = g * nextBand + nextLow;
    return kind === 'low' ? nextLow : kind === 'high' ? high : nextBand * k;
  };
}

/**
 * A stereo sound that is closed to a ring: whatever reaches over its end goes on at its start. So noise, events
 * and echoes of a loop meet without a seam. A single sound uses the same ring and is silent before it closes.
 */
export class Ring {
  readonly length: number;
  sides: [Float32Array, Float32Array];
  private state: number;

  constructor(
    readonly seconds: number,
    seed: number,
  ) {
    this.length = Math.round(seconds * rate);
    this.sides = [new Float32Array(this.length), new Float32Array(this.length)];
    this.state = seed * 7919 + 3;
  }

  rnd(from = 0, to = 1): number {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let t = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return from + (((t ^ (t >>> 14)) >>> 0) / 4294967296) * (to - from);
  }

  /** A slow wave that fits the ring a whole number of times, from 0 to 1. */
  sway(cycles: number, phase = 0): Voice {
    return t => 0.5 - 0.5 * Math.cos((t / this.seconds) * cycles * Math.PI * 2 + phase);
  }

  /** Adds an event at a time, between left (-1) and right (1). */
  event(at: number, seconds: number, pan: number, voice: Voice): void {
    const [left, right] = [Math.cos(((pan + 1) * Math.PI) / 4), Math.sin(((pan + 1) * Math.PI) / 4)];
    const start = Math.round(at * rate);
    for (let i = 0; i < seconds * rate; i++) {
      const sample = voice(i / rate);
      const n = (start + i) % this.length;
      this.sides[0][n]! += sample * left;
      this.sides[1][n]! += sample * right;
    }
  }

  /** Endless noise through a chain of filters; each side has its own. The level may follow a slow wave. */
  noise(level: (t: number, side: number) => number, chain: () => (x: number, t: number) => number): void {
    for (const [side, samples] of this.sides.entries()) {
      const source = Float32Array.from(samples, () => this.rnd(-1, 1));
      const shape = chain();
      // The first round only settles the filters, so that the end fits the start.
      for (let round = 0; round < 2; round++) {
        for (let i = 0; i < this.length; i++) {
          const sample = shape(source[i]!, i / rate) * level(i / rate, side);
          if (round === 1) samples[i]! += sample;
        }
      }
    }
  }

  /** Lets everything so far ring in a room. */
  room(size: number, decay: number, wet: number, bright = 3000): void {
    const dry = this.sides;
    const delays = [0.0297, 0.0371, 0.0411, 0.0437].map(s => Math.round(s * size * rate));
    const lines = delays.map(d => new Float32Array(d));
    const damp = delays.map(() => filter('low', bright, 0.6));
    const out: [Float32Array, Float32Array] = [dry[0].slice(), dry[1].slice()];
    for (let round = 0; round < 2; round++) {
      for (let i = 0; i < this.length; i++) {
        const taps = lines.map((line, k) => damp[k]!(line[(i + round * this.length) % delays[k]!]!));
        const sum = taps.reduce((a, b) => a + b, 0) / 2;
        for (const [k, line] of lines.entries()) {
          line[(i + round * this.length) % delays[k]!] =
            (k % 2 ? dry[1][i]! : dry[0][i]!) + (taps[k]! - sum) * decay;
        }
        if (round === 1) {
          out[0][i]! += (taps[0]! + taps[2]!) * wet;
          out[1][i]! += (taps[1]! + taps[3]!) * wet;
        }
      }
    }
    this.sides = out;
  }

  /** Filters everything so far. */
  tone(kind: Kind, frequency: number): void {
    for (const samples of this.sides) {
      const shape = filter(kind, frequency);
      for (let round = 0; round < 2; round++) {
        const source = round === 0 ? samples.slice() : samples;
        for (let i = 0; i < this.length; i++) {
          const sample = shape(source[i]!);
          if (round === 1) samples[i] = sample;
        }
      }
    }
  }

  /** Silence at both ends, for a sound that is played once. */
  once(fade = 0.4): void {
    for (const samples of this.sides) {
      for (let i = 0; i < this.length; i++) {
        samples[i]! *= Math.min(1, i / (0.004 * rate), (this.length - 1 - i) / (fade * rate));
      }
    }
  }

  /** The sound as a wave file at a loudness (root mean square) and below a highest peak, both in decibels. */
  wave(loudness: number, highest: number): Buffer {
    const all = this.sides.flatMap(samples => [...samples]);
    const power = Math.sqrt(all.reduce((sum, x) => sum + x * x, 0) / all.length);
    const peak = all.reduce((most, x) => Math.max(most, Math.abs(x)), 0);
    const gain = Math.min(10 ** (loudness / 20) / power, 10 ** (highest / 20) / peak);
    const file = Buffer.alloc(44 + this.length * 4);
    file.write('RIFF', 0);
    file.writeUInt32LE(36 + this.length * 4, 4);
    file.write('WAVEfmt ', 8);
    for (const [at, value] of [
      [16, 16],
      [24, rate],
      [28, rate * 4],
    ] as const)
      file.writeUInt32LE(value, at);
    for (const [at, value] of [
      [20, 1],
      [22, 2],
      [32, 4],
      [34, 16],
    ] as const)
      file.writeUInt16LE(value, at);
    file.write('data', 36);
    file.writeUInt32LE(this.length * 4, 40);
    for (let i = 0; i < this.length; i++) {
      for (const [side, samples] of this.sides.entries()) {
        const dither = (Math.random() - Math.random()) * 0.5;
        file.writeInt16LE(
          Math.max(-32768, Math.min(32767, Math.round(samples[i]! * gain * 32767 + dither))),
          44 + i * 4 + side * 2,
        );
      }
    }
    return file;
  }
}
