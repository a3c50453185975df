/*
 * Computes twelve sounds sample by sample, six that loop and six that are played once. Each maker
 * fills a ring with noise and with events, whose voices are functions of the seconds since their
 * start; a voice with a phase or a filter keeps state and must be made anew for each event.
 * Whatever is added before ring.room() echoes, whatever comes after it stays dry, and a single
 * sound is closed by ring.once(). Chance comes from the ring's seeded numbers, so one draw more or
 * less changes everything drawn later.
 */
import { filter, Ring, rate } from './ring';

const sine = (f: number, t: number) => Math.sin(2 * Math.PI * f * t);
const fall = (t: number, seconds: number) => Math.exp(-t / seconds);
const rise = (t: number, seconds: number) => Math.min(1, t / seconds);

/** A struck bell: partials that are no multiples, the high ones dying first. */
function bell(pitch: number, long: number) {
  // Each row is a multiple of the pitch, a level and a share of the ringing time. For bell(392,
  // 2.2) the last one sounds at 1474 Hz and falls within 0.35 seconds, the first at 196 Hz within
  // 2.86.
  const partials = [
    [0.5, 0.5, 1.3],
    [1, 1, 1],
    [1.19, 0.55, 0.8],
    [1.56, 0.35, 0.6],
    [2, 0.5, 0.5],
    [2.66, 0.25, 0.3],
    [3.76, 0.16, 0.16],
  ] as const;
  // Depends on nothing but t, which is why callers may build a new bell for each sample.
  return (t: number) =>
    rise(t, 0.002) *
    partials.reduce((sum, [k, level, part]) => sum + level * sine(pitch * k, t) * fall(t, long * part), 0);
}

/** A horn with a breathy brass tone that swells and sags a little at its end. */
function horn(pitch: number, seconds: number, bright: number) {
  const tone = filter('low', bright, 0.8);
  let phase = 0;
  return (t: number) => {
    const envelope = rise(t, 0.16) * Math.min(1, Math.max(0, (seconds - t) / 0.35));
    // Adds up the phase step by step, because the pitch moves and pitch times t would jump. At 98
    // Hz the horn starts at about 94.6, slides up quickly and sags by 3 percent at its end.
    phase +=
      (pitch *
        (1 - 0.035 * fall(t, 0.08) - 0.03 * Math.max(0, 1 - (seconds - t) / 0.3)) *
        (1 + 0.0015 * sine(5.1, t))) /
      rate;
    let wave = 0;
    for (let k = 1; k < 14; k++) wave += Math.sin(2 * Math.PI * phase * k) / k ** 0.9;
    return tone(wave, bright * (0.45 + 0.55 * envelope)) * envelope;
  };
}

/** A voice without words: a buzzing throat through two or three moving vowels. */
function voice(
  ring: Ring,
  pitch: number,
  seconds: number,
  syllable: number,
  bend: (t: number) => number = () => 1,
) {
  const vowels = [
    [730, 1090],
    [530, 1840],
    [390, 1990],
    [570, 840],
    [440, 1020],
    [660, 1720],
  ] as const;
  const [first, second] = [filter('band', 700, 7), filter('band', 1200, 9)];
  const breath = filter('high', 2500);
  let phase = 0;
  let [a, b] = vowels[0];
  let [toA, toB] = vowels[Math.floor(ring.rnd(0, 6))]!;
  let stress = 1;
  let next = 0;
  let melody = 1;
  return (t: number) => {
    // Draws the next syllable; with a length of 0.2 it lasts 0.12 to 0.32 seconds. About one in
    // five is almost mute and works as a pause.
    if (t >= next) {
      next = t + syllable * ring.rnd(0.6, 1.6);
      [toA, toB] = vowels[Math.floor(ring.rnd(0, 6))]!;
      stress = ring.rnd() < 0.22 ? 0.05 : ring.rnd(0.5, 1);
      melody = ring.rnd(0.88, 1.16);
    }
    // Covers 0.06 percent of the remaining way on each sample, so a vowel glides into the next
    // over roughly 40 milliseconds.
    a += (toA - a) * 0.0006;
    b += (toB - b) * 0.0006;
    phase = (phase + (pitch * melody * bend(t)) / rate) % 1;
    // A pulse fills the first 40 percent of each wave. Its mean over the whole wave is 0.2, which
    // is taken off so that the voice has no offset.
    const throat = (phase < 0.4 ? Math.sin((phase / 0.4) * Math.PI) ** 2 : 0) - 0.2 + ring.rnd(-0.05, 0.05);
    // Falls to zero just where the next syllable is drawn, so the old one is silent when the pitch
    // changes. The shortest syllable is 0.6 of the given length, as long as this fall, so each one
    // begins at full stress.
    const envelope =
      stress *
      Math.sin(Math.min(1, (next - t) / (syllable * 0.6)) * Math.PI * 0.5) *
      Math.min(1, t / 0.06, Math.max(0, (seconds - t) / 0.12));
    return (first(throat, a) + second(throat, b) * 0.6 + breath(throat) * 0.04) * envelope;
  };
}

/**
 * The quadratic part bends the pitch upwards as pitch * (1 + 6.8 * t): a drop of 500 Hz is at
 * about 575 after 22 milliseconds.
 */
function drop(ring: Ring, at: number, pitch: number, level: number, pan: number) {
  ring.event(
    at,
    0.16,
    pan,
    t => level * rise(t, 0.001) * fall(t, 0.022) * Math.sin(2 * Math.PI * (pitch * t + pitch * 3.4 * t * t)),
  );
}

/**
 * The level sets the length as well as the loudness: at 1 the burst falls in 14 milliseconds, at
 * 0.1 in 5.
 */
function crackle(ring: Ring, at: number, pitch: number, level: number, pan: number) {
  const tone = filter('band', pitch, 2.4);
  ring.event(at, 0.05, pan, t => tone(ring.rnd(-1, 1)) * fall(t, 0.004 + 0.01 * level) * level);
}

function fogSea(): Ring {
  const ring = new Ring(20, 1);
  // Three and five waves fit into the loop, so the level closes with it. The powers make the
  // crests short, and the side shifts the phase so that left and right do not swell together. The
  // sum is at most 1.15.
  const swell = (t: number, side: number) =>
    ring.sway(3, side * 0.9)(t) ** 2 * 0.7 + ring.sway(5, 1.7 - side)(t) ** 3 * 0.45;
  ring.noise(
    (t, side) => 0.5 + swell(t, side),
    () => {
      const [a, b] = [filter('low', 240), filter('high', 40)];
      return x => b(a(x)) * 2.4;
    },
  );
  // Runs half a second ahead of the deep noise, and the high hiss below by 1.1 seconds. The filter
  // climbs with the swell from 600 to at most 1405 Hz.
  ring.noise(
    (t, side) => swell(t + 0.5, side) * 0.34,
    () => {
      const [a, b] = [filter('band', 900, 0.6), filter('low', 2600)];
      return (x, t) => b(a(x, 600 + 700 * swell(t, 0)));
    },
  );
  ring.noise(
    (t, side) => swell(t + 1.1, side) ** 2 * 0.05,
    () => {
      const a = filter('band', 3800, 0.7);
      return x => a(x);
    },
  );
  for (let i = 0; i < 26; i++)
    drop(ring, ring.rnd(0, 20), ring.rnd(260, 620), ring.rnd(0.02, 0.08), ring.rnd(-0.8, 0.8));
  ring.event(6.2, 6, 0.55, t => bell(392, 2.2)(t) * 0.03);
  ring.event(7.5, 6, 0.55, t => bell(392, 2)(t) * 0.018);
  ring.room(1.6, 0.72, 0.22, 1800);
  return ring;
}

function stoveRoom(): Ring {
  const ring = new Ring(18, 2);
  ring.noise(
    (t, side) => 0.6 + 0.4 * ring.sway(7, side)(t) * ring.sway(11)(t),
    () => {
      const a = filter('low', 170);
      return x => a(x) * 1.9;
    },
  );
  ring.noise(
    (t, side) => 0.1 + 0.12 * ring.sway(2, side * 0.7)(t),
    () => {
      const a = filter('band', 420, 1.6);
      return (x, t) => a(x, 340 + 190 * ring.sway(3)(t));
    },
  );
  // The fifth power keeps most crackles faint and a few loud: a draw of 0.5 gives 0.08, one near 1
  // gives 1.34.
  for (let i = 0; i < 210; i++)
    crackle(ring, ring.rnd(0, 18), ring.rnd(900, 4200), ring.rnd() ** 5 * 1.3 + 0.04, ring.rnd(-0.7, 0.1));
  for (let i = 0; i < 18; i++) {
    const tone = filter('band', i % 2 ? 1500 : 1900, 6);
    ring.event(i, 0.06, 0.6, t => tone(t < 0.001 ? 1 : 0) * fall(t, 0.012) * 0.65);
  }
  ring.room(0.7, 0.5, 0.16, 2600);
  return ring;
}

function nightMarket(): Ring {
  const ring = new Ring(20, 3);
  for (let i = 0; i < 46; i++) {
    // At 1 a voice is loudest and its filter lies at 2200 Hz; at 0.15 it is faint and dull, with
    // 925.
    const far = ring.rnd(0.15, 1);
    const seconds = ring.rnd(1.6, 5);
    const speak = voice(
      ring,
      ring.rnd() < 0.5 ? ring.rnd(95, 150) : ring.rnd(170, 260),
      seconds,
      ring.rnd(0.15, 0.24),
    );
    const muffle = filter('low', 700 + 1500 * far);
    ring.event(ring.rnd(0, 20), seconds, ring.rnd(-0.95, 0.95), t => muffle(speak(t)) * far * 0.5);
  }
  // Somebody plays a lute at the far end of the street.
  const scale = [220, 247.5, 293.3, 330, 371.2, 440, 495];
  let step = 3;
  for (let beat = 0; beat < 40; beat++) {
    if (ring.rnd() < 0.3) continue;
    step = Math.max(0, Math.min(6, step + Math.round(ring.rnd(-2, 2))));
    const pitch = scale[step]!;
    ring.event(
      beat * 0.5,
      1.2,
      0.45,
      t =>
        rise(t, 0.003) *
        fall(t, 0.28) *
        (sine(pitch, t) +
          0.5 * sine(pitch * 2, t) * fall(t, 0.12) +
          0.2 * sine(pitch * 3, t) * fall(t, 0.06)) *
        0.035,
    );
  }
  // Dulls the voices and the lute only; the hiss and the small bells are added afterwards and stay
  // bright.
  ring.tone('low', 3400);
  ring.noise(
    (t, side) => 0.035 + 0.03 * ring.sway(3, side)(t),
    () => {
      const [a, b] = [filter('high', 2600), filter('low', 7000)];
      return x => b(a(x));
    },
  );
  for (let i = 0; i < 9; i++) {
    const pitch = ring.rnd(1900, 3300);
    ring.event(ring.rnd(0, 20), 0.3, ring.rnd(-0.8, 0.8), t => bell(pitch, 0.09)(t) * 0.025);
  }
  ring.room(1.2, 0.66, 0.3, 2400);
  return ring;
}

function tramRain(): Ring {
  const ring = new Ring(18, 4);
  ring.noise(
    (t, side) => 0.3 + 0.06 * ring.sway(2, side)(t),
    () => {
      const [a, b] = [filter('high', 900), filter('low', 5600)];
      return x => b(a(x));
    },
  );
  ring.noise(
    () => 0.9,
    () => {
      const a = filter('low', 130);
      return x => a(x);
    },
  );
  for (let i = 0; i < 1500; i++) {
    const tone = filter('band', ring.rnd(500, 2600), 5);
    const level = ring.rnd() ** 3 * 1.5 + 0.08;
    ring.event(
      ring.rnd(0, 18),
      0.03,
      ring.rnd(-1, 1),
      t => tone(t < 0.0006 ? 1 : 0) * fall(t, 0.006) * level,
    );
  }
  for (let i = 0; i < 44; i++) drop(ring, ring.rnd(0, 18), ring.rnd(500, 1100), ring.rnd(0.03, 0.12), -0.6);
  for (const at of [9, 9.45]) ring.event(at, 3, 0.7, t => bell(880, 0.7)(t) * 0.035);
  ring.room(0.9, 0.5, 0.14, 2800);
  return ring;
}

function stationHum(): Ring {
  const ring = new Ring(16, 5);
  // Whole numbers of waves fit the ring, so each pair of neighbours beats slowly and still closes.
  for (const [side, samples] of ring.sides.entries()) {
    // Counts waves in the whole 16 seconds: 880 are 55 Hz, and 883 beside them beat three times a
    // loop.
    const tones = [
      [880, 1],
      [883, 0.6],
      [1320, 0.35],
      [1325, 0.25],
      [1760, 0.3],
      [2640, 0.12],
      [3524, 0.07],
      [5281, 0.03],
    ] as const;
    for (let i = 0; i < ring.length; i++) {
      const t = i / rate;
      // Assigns and does not add, so this has to come before the noise and the events.
      samples[i] =
        0.4 *
        tones.reduce(
          (sum, [waves, level], k) => sum + level * Math.sin((2 * Math.PI * waves * t) / 16 + side * k * 0.7),
          0,
        );
    }
  }
  ring.noise(
    (t, side) => 0.42 + 0.16 * ring.sway(2, side * 0.8)(t),
    () => {
      const [a, b] = [filter('band', 480, 0.5), filter('low', 1400)];
      return x => b(a(x));
    },
  );
  for (const [at, pitch] of [
    [3.1, 1318],
    [3.24, 1568],
    [11.6, 1046],
  ] as const)
    ring.event(at, 0.5, -0.5, t => rise(t, 0.008) * fall(t, 0.07) * sine(pitch, t) * 0.05);
  ring.room(1.3, 0.6, 0.2, 1900);
  return ring;
}

function greenhouseDrip(): Ring {
  const ring = new Ring(20, 6);
  for (let i = 0; i < 34; i++) {
    const at = ring.rnd(0, 20);
    const pitch = ring.rnd(620, 1500);
    const pan = ring.rnd(-0.9, 0.9);
    drop(ring, at, pitch, ring.rnd(0.12, 0.5), pan);
    if (ring.rnd() < 0.4) drop(ring, at + 0.09, pitch * 1.3, 0.1, pan);
  }
  // Only the drops so far get the echo; the noise, the small drops and the hum that follow stay
  // dry.
  ring.room(1.8, 0.74, 0.4, 3600);
  ring.noise(
    (t, side) => 0.14 + 0.12 * ring.sway(3, side * 1.2)(t) ** 2,
    () => {
      const [a, b] = [filter('band', 1500, 0.5), filter('low', 4200)];
      return x => b(a(x)) * 0.5;
    },
  );
  ring.noise(
    () => 0.3,
    () => {
      const a = filter('low', 150);
      return x => a(x);
    },
  );
  for (let i = 0; i < 150; i++) drop(ring, ring.rnd(0, 20), ring.rnd(900, 2200), ring.rnd(0.004, 0.022), 0.5);
  // 100 and 150 Hz make 2000 and 3000 whole waves in 20 seconds, so the hum closes as well.
  for (const samples of ring.sides)
    for (let i = 0; i < ring.length; i++)
      samples[i]! += 0.025 * (sine(100, i / rate) + 0.5 * sine(150, i / rate));
  return ring;
}

function ferryHorn(): Ring {
  const ring = new Ring(5.6, 7);
  for (const [pitch, level] of [
    [98, 1],
    [123.5, 0.8],
    [147, 0.5],
  ] as const) {
    const blow = horn(pitch, 2.3, 900);
    ring.event(0.02, 2.4, 0, t => blow(t) * level);
    const echo = horn(pitch, 2.3, 380);
    ring.event(0.95, 2.4, 0.6, t => echo(t) * level * 0.22);
  }
  ring.room(2.4, 0.8, 0.34, 1400);
  ring.once(1.2);
  return ring;
}

function foghornBell(): Ring {
  const ring = new Ring(7, 8);
  const far = horn(73.4, 2.6, 420);
  ring.event(1.2, 2.7, -0.5, t => far(t) * 0.55);
  for (const [at, level] of [
    [0.02, 1],
    [1.7, 0.55],
    [2.5, 0.3],
  ] as const)
    ring.event(at, 4, 0.25, t => bell(330, 1.9)(t) * 0.5 * level);
  ring.room(2.2, 0.78, 0.3, 2000);
  ring.once(1.6);
  return ring;
}

function panSizzle(): Ring {
  const ring = new Ring(3.6, 9);
  const level = (t: number) => rise(t, 0.05) * (0.35 * fall(t, 0.25) + 0.4 * fall(t, 1.3));
  ring.noise(level, () => {
    const [a, b] = [filter('high', 2300), filter('low', 8200)];
    return x => b(a(x));
  });
  for (let i = 0; i < 420; i++) {
    // The power crowds the crackles towards the start: a draw of 0.5 lands at 1.06 of the 3.2
    // seconds.
    const at = ring.rnd() ** 1.6 * 3.2;
    crackle(
      ring,
      at + 0.03,
      ring.rnd(1800, 6500),
      ring.rnd() ** 3 * 1.6 * level(at + 0.05),
      ring.rnd(-0.6, 0.6),
    );
  }
  ring.event(0, 0.5, 0, t => bell(510, 0.1)(t) * 0.1);
  ring.room(0.6, 0.4, 0.12);
  ring.once(0.7);
  return ring;
}

function crowdCheer(): Ring {
  const ring = new Ring(4.2, 10);
  for (let i = 0; i < 44; i++) {
    const seconds = ring.rnd(1.1, 2.5);
    const top = ring.rnd(1.2, 1.7);
    const shout = voice(
      ring,
      ring.rnd() < 0.5 ? ring.rnd(170, 260) : ring.rnd(290, 430),
      seconds,
      0.9,
      t => 0.85 + (top - 0.85) * Math.sin(Math.min(1, t / seconds) * Math.PI * 0.8),
    );
    ring.event(ring.rnd(0, 0.65), seconds, ring.rnd(-0.95, 0.95), t => shout(t) * 0.5);
  }
  for (let i = 0; i < 330; i++) {
    const at = 0.35 + ring.rnd() * 3;
    const clap = filter('band', ring.rnd(900, 1900), 1.4);
    // Swells through the first second and fades from 1.8 seconds on; the last claps, near 3.35,
    // still have about a seventh of the level.
    const level = 0.42 * Math.min(1, at) * Math.min(1, (3.6 - at) / 1.8);
    ring.event(at, 0.05, ring.rnd(-0.95, 0.95), t => clap(ring.rnd(-1, 1)) * fall(t, 0.008) * level);
  }
  // With a pitch of 1, sine() takes its second value as a count of waves, which lets the whistle
  // bend; it starts from 1900 Hz.
  ring.event(
    0.8,
    0.7,
    -0.6,
    t => sine(1, 1900 * t + 260 * Math.sin(t * 5) * t) * Math.sin(Math.min(1, t / 0.7) * Math.PI) * 0.035,
  );
  ring.room(1.2, 0.62, 0.24, 3000);
  ring.once(0.9);
  return ring;
}

function alarmSoft(): Ring {
  const ring = new Ring(4.4, 11);
  const chime = (pitch: number) => (t: number) =>
    rise(t, 0.02) *
    fall(t, 0.24) *
    (sine(pitch, t) + 0.22 * sine(pitch * 2, t) + 0.08 * sine(pitch * 3.01, t));
  for (const at of [0.01, 1.01, 2.01]) {
    ring.event(at, 1.2, -0.15, t => chime(659.3)(t) * 0.6);
    ring.event(at + 0.22, 1.2, 0.15, t => chime(523.3)(t) * 0.6);
  }
  ring.room(1.4, 0.6, 0.26, 2600);
  ring.once(0.9);
  return ring;
}

function powerDown(): Ring {
  const ring = new Ring(4.4, 12);
  for (const [k, level, pan] of [
    [1, 1, -0.3],
    [1.505, 0.6, 0.3],
    [2.02, 0.35, 0],
  ] as const) {
    let phase = 0;
    const tone = filter('low', 1400, 1.1);
    // The spin is 1 at first and about 0.37 after 1.35 seconds. With k at 1 the pitch sinks from
    // 214 Hz to about 29; only the part with k shrinks, so all three tones draw towards the same
    // 24.
    ring.event(0.06, 3.2, pan, t => {
      const spin = Math.exp(-((t / 1.35) ** 1.5));
      phase += (24 + 190 * k * spin) / rate;
      return (
        tone(((phase % 1) * 2 - 1) * 0.6 + Math.sin(2 * Math.PI * phase), 70 + 1500 * spin) *
        level *
        Math.min(1, t / 0.05, (3.2 - t) / 0.9)
      );
    });
  }
  ring.noise(
    t => rise(t, 0.05) * fall(t, 0.8) * 0.35,
    () => {
      const a = filter('band', 900, 0.6);
      return (x, t) => a(x, 160 + 1500 * fall(t, 0.7));
    },
  );
  for (const [at, pitch] of [
    [0.01, 150],
    [2.75, 92],
  ] as const)
    ring.event(
      at,
      0.4,
      0.1,
      t => rise(t, 0.002) * fall(t, 0.05) * (sine(pitch, t) + 0.3 * ring.rnd(-1, 1) * fall(t, 0.01)) * 1.3,
    );
  ring.room(1.7, 0.7, 0.24, 1500);
  ring.once(0.9);
  return ring;
}

/**
 * The keys become file names. The values are functions, so that a sound is computed only when it
 * is wanted.
 */
export const loops = {
  'fog-sea': fogSea,
  'stove-room': stoveRoom,
  'night-market': nightMarket,
  'tram-rain': tramRain,
  'station-hum': stationHum,
  'greenhouse-drip': greenhouseDrip,
};

/**
 * Each of these ends with ring.once() and is written louder than the loops, at -23 against -30
 * decibels unless its peak sets the limit.
 */
export const singles = {
  'ferry-horn': ferryHorn,
  'foghorn-bell': foghornBell,
  'pan-sizzle': panSizzle,
  'crowd-cheer': crowdCheer,
  'alarm-soft': alarmSoft,
  'power-down': powerDown,
};
