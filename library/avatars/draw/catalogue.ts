/*
 * Expands the tables of styles, colours and states into single pictures, each with a path, a frame
 * to crop to and a function that makes its markup. The main generator loops over body types and
 * tables itself and hands tables of one common shape, a draw function with its colours, to two
 * smaller generators. Drawing mostly waits until a picture's function is called; hair and headwear
 * are drawn while the list is made, since only the result tells which parts exist. The paths
 * double as keys: composing a look finds pictures by them, so a changed path must be changed in
 * the wardrobe's layers too.
 */
import { EARRINGS, GLASSES, HEADWEAR, lull, NECKLACES, SCARVES } from './accessories';
import {
  BEARDS,
  BLUSHES,
  beard,
  blush,
  COMPLEXIONS,
  complexion,
  MOUSTACHES,
  SKIN_FAMILIES,
  stubble,
  upperBeard,
} from './beards';
import { type BodyType, body, dusk, FIGURES, type Figure, groundShadow, hand } from './body';
import { BOTTOMS, SHOES } from './bottoms';
import { COAT_BACKS, COATS } from './coats';
import {
  BROW_COLOURS,
  BROW_STATES,
  BROWS,
  type BrowColour,
  type BrowState,
  type BrowStyle,
  EYES,
  type EyeState,
  type EyeStyle,
  eyebrows,
  eyes,
  GAZES,
  IRIS,
  type Iris,
  NOSES,
  type NoseStyle,
  nose,
} from './features';
import type { Tone } from './geometry';
import { HAIR_COLOURS, HAIRSTYLES, type HairStyle, hair } from './hair';
import { HEADS, type HeadShape, head } from './head';
import { LIPS, type LipColour, MOUTHS, type MouthState, mouth } from './mouth';
import { OUTFITS } from './outfits';
import { CLOTH, type ClothColour, SKIN, type Skin } from './palette';
import { TOPS } from './tops';
import { bodyHair, swimwear, underwearBottom, underwearTop } from './underwear';

/** The part of the avatar's canvas that a picture covers: as little as all pictures of its kind need. */
export const FRAMES = {
  whole: [0, 0, 843, 1200],
  ground: [244, 1160, 356, 40],
  dusk: [220, 612, 400, 588],
  body: [250, 340, 330, 860],
  hand: [256, 676, 74, 116],
  head: [312, 180, 180, 202],
  headwear: [306, 90, 212, 260],
  hair: [282, 100, 288, 526],
  trunk: [244, 366, 344, 338],
  hips: [294, 396, 230, 458],
  legs: [272, 580, 272, 580],
  feet: [304, 1000, 240, 196],
  outfit: [224, 366, 378, 780],
  coat: [238, 370, 356, 656],
  eyes: [342, 258, 126, 84],
  brows: [341, 234, 125, 58],
  nose: [386, 277, 45, 65],
  mouth: [374, 325, 71, 49],
  cheeks: [322, 210, 156, 140],
  beard: [322, 261, 160, 140],
  glasses: [325, 265, 148, 64],
  ears: [315, 302, 177, 50],
  forehead: [330, 182, 150, 92],
} as const;

export type Frame = keyof typeof FRAMES;

export interface Picture {
  /** Below the asset folder, without its ending. */
  path: string;
  /**
   * Decides the crop and the size of the picture. Whatever the drawing puts outside its frame is
   * cut off, so a larger shape may need a larger frame.
   */
  frame: Frame;
  /**
   * Called once for the picture file and again whenever a portrait contains the picture, so it
   * must be repeatable.
   */
  draw: () => string;
}

export const TYPES: readonly BodyType[] = ['female', 'male'];
/**
 * Object.keys is typed as plain strings; the cast gives the names back their type. It holds as
 * long as the table has no keys beyond those of its type.
 */
const keys = <Key extends string>(table: Record<Key, unknown>) => Object.keys(table) as Key[];

/**
 * Parameters of type never let draw functions with any parameters fit, those that take a figure
 * and a tone as well as those that take a tone alone.
 */
type Range = Record<string, readonly [draw: (...args: never[]) => unknown, colours: readonly ClothColour[]]>;

/**
 * Builds the same style_colour names that end the paths of garments and trinkets. For the coats
 * the list begins with oilskin_amber, oilskin_teal, coat_green.
 */
export const idsOf = (range: Range) =>
  keys(range).flatMap(style => range[style]![1].map(colour => `${style}_${colour}`));

/**
 * Yields a picture for each body type, style and colour, because clothes follow the figure. The
 * coats have 12 pairs of style and colour and so give 24 pictures, such as
 * avatar/full/female/coat/oilskin_amber.
 */
function* garments(
  folder: string,
  frame: Frame,
  range: Record<string, readonly [(f: Figure, tone: Tone) => string, readonly ClothColour[]]>,
): Generator<Picture> {
  for (const type of TYPES)
    for (const [style, [draw, colours]] of Object.entries(range))
      for (const colour of colours)
        yield {
          path: `avatar/full/${type}/${folder}/${style}_${colour}`,
          frame,
          // The loop variables are constants of their own round, so each function keeps its type
          // and colour although it runs long after the loop has moved on.
          draw: () => draw(FIGURES[type], CLOTH[colour]),
        };
}

/**
 * Has no body type in the path and no figure in the drawing: one picture serves both types.
 */
function* trinkets(
  folder: string,
  frame: Frame,
  range: Record<string, readonly [(tone: Tone) => string, readonly ClothColour[]]>,
): Generator<Picture> {
  for (const [style, [draw, colours]] of Object.entries(range))
    for (const colour of colours)
      yield {
        path: `avatar/full/${folder}/${style}_${colour}`,
        frame,
        draw: () => draw(CLOTH[colour]),
      };
}

/** Every picture of the art, in no particular order. */
export function* pictures(): Generator<Picture> {
  const full = 'avatar/full';
  for (const type of TYPES) {
    // Parts of the head take this flag, while parts of the body and clothes take the figure with
    // its measures.
    const male = type === 'male';
    const figure = FIGURES[type];
    for (const skin of keys<Skin>(SKIN)) {
      yield { path: `${full}/${type}/body/${skin}`, frame: 'body', draw: () => body(type, skin) };
      yield { path: `${full}/${type}/hand/${skin}`, frame: 'hand', draw: () => hand(figure, skin) };
      for (const shape of keys<HeadShape>(HEADS))
        yield {
          path: `${full}/${type}/head/${shape}_${skin}`,
          frame: 'head',
          draw: () => head(shape, skin, male),
        };
    }
    for (const style of keys<EyeStyle>(EYES))
      for (const iris of keys<Iris>(IRIS))
        for (const state of keys<EyeState>(GAZES))
          yield {
            path: `${full}/${type}/eyes/${style}_${iris}_${state}`,
            frame: 'eyes',
            // The largest table of the face: 5 styles, 6 irises and 14 states make 420 pictures
            // for each body type. One more state adds 60 in all.
            draw: () => eyes(style, iris, state, male),
          };
    for (const style of keys<BrowStyle>(BROWS))
      for (const colour of BROW_COLOURS)
        for (const state of keys<BrowState>(BROW_STATES))
          yield {
            path: `${full}/${type}/eyebrows/${style}_${colour}_${state}`,
            frame: 'brows',
            draw: () => eyebrows(style, colour, state, male),
          };
    for (const colour of keys<LipColour>(LIPS))
      for (const state of keys<MouthState>(MOUTHS))
        yield {
          path: `${full}/${type}/mouth/${colour}_${state}`,
          frame: 'mouth',
          draw: () => mouth(colour, state, male),
        };
    for (const style of keys<NoseStyle>(NOSES))
      for (const skin of keys<Skin>(SKIN))
        yield {
          path: `${full}/${type}/nose/${style}_${skin}`,
          frame: 'nose',
          draw: () => nose(style, skin, male),
        };
    for (const colour of ['black', 'white'] as const) {
      // The top piece exists for the female type alone, so a male look finds no picture under that
      // path and the layer is left out.
      if (!male)
        yield {
          path: `${full}/${type}/underwear/basic_${colour}_top`,
          frame: 'trunk',
          draw: () => underwearTop(figure, CLOTH[colour]),
        };
      yield {
        path: `${full}/${type}/underwear/basic_${colour}`,
        frame: 'hips',
        draw: () => underwearBottom(figure, CLOTH[colour]),
      };
    }
    for (const colour of ['black', 'coral'] as const)
      yield {
        path: `${full}/${type}/swimwear/fancy_${colour}`,
        frame: 'hips',
        draw: () => swimwear(figure, CLOTH[colour]),
      };
    // Colours come from the coat of the same name, so front and lining always come in the same
    // choice. A name in COAT_BACKS that COATS lacks would throw here. Jacket and apron have no
    // lining and yield nothing.
    for (const [style, draw] of Object.entries(COAT_BACKS))
      for (const colour of COATS[style as keyof typeof COATS][1])
        yield {
          path: `${full}/${type}/coat/${style}_${colour}_back`,
          frame: 'coat',
          draw: () => draw(figure, CLOTH[colour]),
        };
  }
  yield { path: `${full}/light/ground`, frame: 'ground', draw: groundShadow };
  yield { path: `${full}/light/dusk`, frame: 'dusk', draw: dusk };
  yield { path: `${full}/male/bodyhair/light`, frame: 'trunk', draw: bodyHair };
  yield* garments('top', 'trunk', TOPS);
  yield* garments('bottom', 'legs', BOTTOMS);
  yield* garments('shoes', 'feet', SHOES);
  yield* garments('outfit', 'outfit', OUTFITS);
  yield* garments('coat', 'coat', COATS);
  yield* garments('necklace', 'trunk', NECKLACES);
  yield* garments('scarf', 'trunk', SCARVES);
  yield* trinkets('glasses', 'glasses', GLASSES);
  yield* trinkets('earrings', 'ears', EARRINGS);
  for (const style of keys<HairStyle>(HAIRSTYLES))
    for (const tint of HAIR_COLOURS) {
      // Drawn at once and not on demand, since a style without hair behind the head has no back
      // and must not get a picture. The two functions below just hand out the finished markup.
      const { front, back } = hair(style, tint);
      yield { path: `${full}/hair/${style}_${tint}_front`, frame: 'hair', draw: () => front };
      if (back) yield { path: `${full}/hair/${style}_${tint}_back`, frame: 'hair', draw: () => back };
    }
  for (const tint of HAIR_COLOURS) {
    // Beards use the brow colours, which have no silverstreak; taupe takes its place, while the
    // path keeps the hair's own tint. The cast silences the compiler, so any other hair tint must
    // be a brow colour as well.
    const colour = (tint === 'silverstreak' ? 'taupe' : tint) as BrowColour;
    for (const style of keys<keyof typeof BEARDS>(BEARDS))
      yield {
        path: `${full}/facialhair/lower_${style}_${tint}`,
        frame: 'beard',
        draw: () => beard(style, colour),
      };
    for (const style of keys<keyof typeof MOUSTACHES>(MOUSTACHES))
      yield {
        path: `${full}/facialhair/upper_${style}_${tint}`,
        frame: 'beard',
        draw: () => upperBeard(style, colour),
      };
  }
  yield { path: `${full}/facialhair/stubble_shadow`, frame: 'beard', draw: stubble };
  for (const style of keys<keyof typeof COMPLEXIONS>(COMPLEXIONS))
    yield { path: `${full}/face/${style}`, frame: 'cheeks', draw: () => complexion(style) };
  for (const state of Object.keys(BLUSHES))
    for (const family of SKIN_FAMILIES)
      yield { path: `${full}/blush/${state}_${family}`, frame: 'cheeks', draw: () => blush(state, family) };
  for (const [style, [draw, colours]] of Object.entries(HEADWEAR))
    for (const colour of colours) {
      // One call gives up to three pictures. The front always exists; back and shadow are listed
      // only if the style returns them, and the shadow has the smaller frame of the forehead.
      const { front, back, shadow } = draw(CLOTH[colour]);
      const path = `${full}/headwear/${style}_${colour}`;
      yield { path: `${path}_front`, frame: 'headwear', draw: () => front };
      if (back) yield { path: `${path}_back`, frame: 'headwear', draw: () => back };
      if (shadow) yield { path: `${path}_shadow`, frame: 'forehead', draw: () => shadow };
    }
  const moods = {
    lull: ['#9fe4d8', '#2c8088'],
    lull_warm: ['#ffd9a0', '#d0617c'],
    lull_alarm: ['#ffb39a', '#a12c45'],
    lull_dim: ['#8f9fc4', '#2a2350'],
  } as const;
  // These fill the whole canvas and lie outside avatar/full. A look of type custom shows such a
  // picture alone, without layers.
  for (const [name, [light, colour]] of Object.entries(moods))
    yield { path: `avatar/custom/${name}`, frame: 'whole', draw: () => lull(light, colour) };
}
