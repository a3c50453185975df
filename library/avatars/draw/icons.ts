/*
 * Yields one job per closet picture: a path, the part of the drawing to take and the SVG markup.
 * It walks the properties of avatarConfig, puts each item in turn on the same plain model and lets
 * portrait draw it over a gradient ground. As a generator it builds a picture only when the
 * consumer asks for the next one.
 */
import { type Look, portrait } from './compose';
import { avatarConfig } from './wardrobe';

type View = readonly [number, number, number, number];

const VIEWS: Record<string, View> = {
  hairstyle: [275, 120, 260, 260],
  headwearstyle: [275, 100, 270, 270],
  earringstyle: [290, 236, 96, 96],
  eyestyle: [340, 262, 70, 70],
  eyebrowshape: [338, 232, 76, 76],
  noseshape: [376, 274, 72, 72],
  lipcolor: [377, 306, 70, 70],
  facialcomplexion: [320, 230, 170, 170],
  necklacestyle: [320, 370, 170, 170],
  scarfstyle: [290, 360, 230, 230],
  topinnerstyle: [240, 385, 330, 330],
  outfitstyle: [120, 390, 570, 800],
  topouterstyle: [200, 385, 410, 650],
  bottomstyle: [180, 600, 440, 580],
  shoestyle: [310, 990, 216, 206],
  underwearstyle: [210, 420, 390, 420],
  swimwearstyle: [210, 420, 390, 420],
};
/**
 * Serves every property that has no entry of its own in VIEWS.
 */
const HEAD: View = [285, 158, 240, 240];

const TYPES = ['female', 'male'] as const;

const model: Look = {
  skincolor: 'tan1',
  headshape: 'oval',
  hairstyle: 'buzz_darkbrown',
  topinnerstyle: 'simplecamisole_white',
  bottomstyle: 'pants_sand',
  shoestyle: null,
  expression: 'neutral',
};

/**
 * The rectangle reaches 400 beyond the view on each side, so a picture with other proportions than
 * the view still has ground at its edges. The gradient spans the whole rectangle: a view 70 wide
 * shows only about 8 percent of it.
 */
const ground = ([x, y, w, h]: View) =>
  `<linearGradient id="ground" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#c9d3e6"/><stop offset="1" stop-color="#8d9cc0"/></linearGradient>` +
  `<rect x="${x - 400}" y="${y - 400}" width="${w + 800}" height="${h + 800}" fill="url(#ground)"/>`;

/** A square cut-out around a view that may be taller than wide. */
const squared = ([x, y, w, h]: View): View => {
  // The shorter side grows evenly both ways, so the centre stays put: [120, 390, 570, 800] becomes
  // [5, 390, 800, 800].
  const size = Math.max(w, h);
  return [x - (size - w) / 2, y - (size - h) / 2, size, size];
};

/** For each body type a picture of every item of the closet, under the address where the closet looks for it. */
export function* icons() {
  yield {
    path: 'avatar/icon/none.png',
    view: [0, 0, 100, 100] as View,
    markup:
      '<rect width="100" height="100" fill="#c9d3e6"/><circle cx="50" cy="50" r="26" fill="none" stroke="#5d6d92" stroke-width="7"/><path d="M32 68L68 32" stroke="#5d6d92" stroke-width="7"/>',
  };
  for (const [name, property] of Object.entries(avatarConfig.properties)) {
    if (!('values' in property)) continue;
    const view = squared(VIEWS[name] ?? HEAD);
    for (const type of TYPES) {
      for (const { id } of (property.values as Record<string, { id: string }[]>)[type] ?? []) {
        // The item comes last so that it replaces the model's own choice for that property. The
        // lines below then adjust other parts of the look, and must follow the spread or the model
        // would undo them.
        const look: Look = { ...model, type, [name]: id };
        if (name === 'outfitstyle') look.bottomstyle = null;
        if (name === 'shoestyle') look.bottomstyle = 'shorts_sand';
        if (name === 'underwearstyle' || name === 'swimwearstyle')
          look.clothing = name === 'underwearstyle' ? 'underwear' : 'swimwear';
        yield { path: `avatar/icon/${type}/${name}/${id}.jpg`, view, markup: ground(view) + portrait(look) };
      }
    }
  }
}
