/*
 * Holds the colours of skin, hair and cloth, each as a tone of four steps that the drawing code
 * picks from for light, body, shadow and line. The tables keep their exact keys, and the types at
 * the end are derived from them, so a new row becomes a valid name by itself and a removed one
 * breaks the code that names it.
 */
import type { Tone } from './geometry';

/**
 * All four arguments are plain strings, so a swapped pair still compiles. Keep them in order from
 * lightest to darkest.
 */
const tone = (light: string, base: string, shade: string, deep: string): Tone => ({
  light,
  base,
  shade,
  deep,
});

/**
 * The rows run from the palest base to the darkest. The head uses more than the base: light on the
 * forehead, shade on one side of the face and deep for the fold of the ear.
 */
export const SKIN = {
  light1: tone('#fff0dc', '#f7d5bf', '#e7ad9f', '#bf7378'),
  light2: tone('#ffe4c4', '#efc09f', '#d99680', '#a85f5f'),
  tan1: tone('#fbd3a4', '#dca37b', '#bd7862', '#8a4a4a'),
  tan2: tone('#eebb87', '#bf8159', '#985747', '#6a3338'),
  dark1: tone('#cf9668', '#925d43', '#6e3f38', '#47242c'),
  dark2: tone('#ad7450', '#694236', '#4b2b2c', '#2c1622'),
} satisfies Record<string, Tone>;

export const HAIR = {
  black: tone('#6b6394', '#2b2542', '#1b1630', '#110d22'),
  darkbrown: tone('#a8755a', '#53352f', '#382127', '#25141d'),
  lightbrown: tone('#d8a272', '#8c5a3e', '#643c34', '#45262a'),
  darkblonde: tone('#efc98c', '#b98a54', '#8e623f', '#643f33'),
  lightblonde: tone('#fff2cd', '#eacb8b', '#c79a60', '#976a48'),
  orange: tone('#f9b47c', '#cb6436', '#97402f', '#692732'),
  taupe: tone('#d5cccb', '#93878b', '#6c6270', '#4a4256'),
  white: tone('#fffaf0', '#e0dcdc', '#b3aebd', '#837d96'),
  red: tone('#ee8184', '#a12c45', '#701d3d', '#481232'),
  pink: tone('#ffd0d5', '#ec7f9f', '#bd5184', '#833567'),
  teal: tone('#9be0d0', '#2f8f92', '#1f6275', '#154257'),
  violet: tone('#cdb2ea', '#7d57ab', '#543a84', '#362459'),
} satisfies Record<string, Tone>;

/**
 * Garments compare tones with ===, for instance to choose a trim that stands out, so pass these
 * objects on and do not copy them. Even black is tinted: its base has 47 red, 42 green and 68
 * blue, which leaves room for darker steps.
 */
export const CLOTH = {
  black: tone('#655b84', '#2f2a44', '#1f1a33', '#141026'),
  white: tone('#fffaf0', '#f1e9e0', '#cbc3d0', '#9a90ab'),
  cream: tone('#fff6e2', '#f3dcb9', '#d3ac92', '#a27a74'),
  sand: tone('#f6dcb0', '#cfa678', '#a57a60', '#74504e'),
  brown: tone('#c88f64', '#7d4c3a', '#573132', '#381e29'),
  amber: tone('#ffe1a0', '#efa648', '#c8743c', '#8f4a3a'),
  coral: tone('#ffc0a0', '#e97d60', '#bb504f', '#7f3348'),
  red: tone('#f79a85', '#c73e4c', '#8d2643', '#5a1736'),
  rose: tone('#f6aebb', '#cf6480', '#9b406a', '#672a50'),
  plum: tone('#a884b5', '#65407a', '#46295e', '#2e1a45'),
  mauve: tone('#d3aed2', '#94699a', '#6b4678', '#472c57'),
  navy: tone('#7e88b9', '#34406f', '#232a53', '#171a3a'),
  blue: tone('#c1d6ec', '#7f9fc6', '#5874a3', '#3c4d78'),
  jeans: tone('#a1b6d6', '#55709d', '#3b4d7a', '#283457'),
  denim: tone('#a9bfdc', '#5f7dab', '#435a8a', '#2d3d63'),
  slate: tone('#b5c2d8', '#66769a', '#485577', '#303957'),
  teal: tone('#93d3c8', '#2c8088', '#1c5768', '#123b4b'),
  moss: tone('#b4cba0', '#5f7f57', '#405b4b', '#2a3e3b'),
  green: tone('#9dc59b', '#2f6b57', '#1f4a47', '#143238'),
  pearl: tone('#ffffff', '#f4ece8', '#c9bfd0', '#9a90ab'),
  gold: tone('#fff0b8', '#e5b04e', '#b07a3a', '#7a4c33'),
  silver: tone('#ffffff', '#c9cfdd', '#8f97b1', '#5d6482'),
} satisfies Record<string, Tone>;

/**
 * Single colours, not tones, so they cannot be used where a Tone is expected. PLUM is also a
 * different colour from the base of CLOTH.plum.
 */
export const INK = '#2a1730';
export const PLUM = '#4a2348';

export type Skin = keyof typeof SKIN;
export type HairColour = keyof typeof HAIR;
export type ClothColour = keyof typeof CLOTH;
