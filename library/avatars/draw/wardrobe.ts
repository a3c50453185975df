/*
 * Assembles the configuration document for avatars: which image layers lie on top of each other,
 * which properties fill the placeholders in their paths, and which sets of values the clothing and
 * expression overrides put in. The style ids come from the same tables that the drawing modules
 * export, and each id is turned into an entry with label, price and availability. OPTIONS
 * describes the properties in short form and is expanded into the final shape below it. Names tie
 * the parts together: a placeholder in a layer path has to match a property or a field of an
 * override.
 */
import type { AvatarConfig } from '../../../contracts/avatar-config';
import { EARRINGS, GLASSES, HEADWEAR, NECKLACES, SCARVES } from './accessories';
import { BEARDS, COMPLEXIONS, MOUSTACHES } from './beards';
import { BOTTOMS, SHOES } from './bottoms';
import { FRAMES, type Frame, idsOf, TYPES } from './catalogue';
import { COATS } from './coats';
import { BROW_COLOURS, BROWS, EYES, IRIS, NOSES } from './features';
import { HAIR_COLOURS, HAIRSTYLES } from './hair';
import { HEADS } from './head';
import { LIPS } from './mouth';
import { OUTFITS } from './outfits';
import { SKIN } from './palette';
import { TOPS } from './tops';

const full = 'avatar/full';
/**
 * Copies the frame into a new array, so no two layers share a rect with each other or with FRAMES.
 * Names in obscures must be names of other layers, and they change together with them.
 */
const layer = (
  name: string,
  src: string,
  frame: Frame,
  more: { obscures?: string[]; blend?: GlobalCompositeOperation } = {},
) => ({
  name,
  src: `${full}/${src}.webp`,
  rect: [...FRAMES[frame]],
  ...more,
});

/** From the bottom to the top. Clothes need the fields that the override "clothing" gives. */
const layers = [
  layer('ground', 'light/ground', 'ground'),
  layer('hair.back', 'hair/{hairstyle}_back', 'hair'),
  layer('headwear.back', 'headwear/{headwearstyle}_back', 'headwear', { obscures: ['hair.back'] }),
  layer('coat.back', '{type}/{coated}/{topouterstyle}_back', 'coat'),
  layer('body.torso', '{type}/body/{skincolor}', 'body'),
  layer('body.hair', '{type}/bodyhair/{bodyhairstyle}', 'trunk'),
  layer('underwear.bottom', '{type}/{underdressed}/{underwearstyle}', 'hips'),
  layer('underwear.top', '{type}/{underdressed}/{underwearstyle}_top', 'trunk'),
  layer('swimwear', '{type}/{bathing}/{swimwearstyle}', 'hips'),
  layer('shoes', '{type}/{shod}/{shoestyle}', 'feet'),
  layer('bottom', '{type}/{bottomed}/{bottomstyle}', 'legs', { obscures: ['underwear.bottom'] }),
  layer('top', '{type}/{topped}/{topinnerstyle}', 'trunk', { obscures: ['underwear.top', 'body.hair'] }),
  layer('outfit', '{type}/{outfitted}/{outfitstyle}', 'outfit', {
    obscures: ['bottom', 'top', 'underwear.top', 'underwear.bottom', 'body.hair'],
  }),
  layer('necklace', '{type}/{adorned}/{necklacestyle}', 'trunk'),
  layer('coat', '{type}/{coated}/{topouterstyle}', 'coat'),
  layer('scarf', '{type}/{wrapped}/{scarfstyle}', 'trunk', { obscures: ['necklace'] }),
  layer('body.hand', '{type}/hand/{skincolor}', 'hand'),
  layer('dusk', 'light/dusk', 'dusk', { blend: 'source-atop' }),
  layer('head', '{type}/head/{headshape}_{skincolor}', 'head'),
  layer('blush', 'blush/{blushstate}_{skincolorapprox}', 'cheeks', { blend: 'source-atop' }),
  layer('complexion', 'face/{facialcomplexion}', 'cheeks'),
  layer('stubble', 'facialhair/stubble_{stubblestyle}', 'beard', { blend: 'source-atop' }),
  layer('nose', '{type}/nose/{noseshape}_{skincolor}', 'nose'),
  layer('facialhairlower', 'facialhair/lower_{facialhairlowerstyle}_{facialhaircolor}', 'beard'),
  layer('mouth', '{type}/mouth/{lipcolor}_{mouthstate}', 'mouth'),
  layer('facialhairupper', 'facialhair/upper_{facialhairupperstyle}_{facialhaircolor}', 'beard'),
  layer('eyes', '{type}/eyes/{eyestyle}_{eyestate}', 'eyes'),
  layer('eyebrows', '{type}/eyebrows/{eyebrowshape}_{eyebrowcolor}_{eyebrowstate}', 'brows'),
  layer('earrings', 'earrings/{earringstyle}', 'ears'),
  layer('glasses', 'glasses/{glassesstyle}', 'glasses'),
  layer('hair.front', 'hair/{hairstyle}_front', 'hair'),
  // Only headwear that covers the hair throws a shadow of its own.
  layer('headwear.shadow', 'headwear/{headwearstyle}_shadow', 'forehead', { obscures: ['hair.front'] }),
  layer('headwear.front', 'headwear/{headwearstyle}_front', 'headwear'),
];

/**
 * The keys are the placeholders in the paths of the eyes, eyebrows, mouth and blush layers.
 * Expressions without a fourth argument have a blush of null and so name no blush image.
 */
const face = (
  eyestate: string,
  eyebrowstate: string,
  mouthstate: string,
  blushstate: string | null = null,
) => ({
  eyestate,
  eyebrowstate,
  mouthstate,
  blushstate,
});

/** Every expression with its title. */
export const EXPRESSIONS = {
  neutral: ['Neutral', face('open', 'calm', 'calm')],
  smile: ['Smile', face('soft', 'calm', 'smile')],
  happy: ['Happy', face('merry', 'lifted', 'grin', 'warm')],
  delight: ['Delight', face('wide', 'lifted', 'laugh', 'warm')],
  smirk: ['Smirk', face('half', 'oneup', 'smirk')],
  wink: ['Wink', face('wink', 'lifted', 'grin')],
  thinking: ['Thinking', face('aside', 'oneup', 'aside')],
  doubt: ['Doubt', face('level', 'oneup', 'pressed')],
  sad: ['Sad', face('down', 'sad', 'sad')],
  tears: ['Tears', face('wet', 'worried', 'sob', 'flushed')],
  worried: ['Worried', face('anxious', 'worried', 'worried')],
  shy: ['Shy', face('down', 'worried', 'shy', 'deep')],
  tired: ['Tired', face('half', 'sad', 'calm')],
  angry: ['Angry', face('narrow', 'lowered', 'pressed')],
  rage: ['Rage', face('glare', 'furious', 'shout', 'flushed')],
  disgust: ['Disgust', face('level', 'lowered', 'disgust')],
  shock: ['Shock', face('wide', 'high', 'gasp', 'pale')],
} as const;

/** A piece shows while the field in its path names its folder. */
const worn = {
  underdressed: 'underwear',
  bathing: null as string | null,
  shod: 'shoes' as string | null,
  bottomed: 'bottom' as string | null,
  topped: 'top' as string | null,
  outfitted: 'outfit' as string | null,
  adorned: 'necklace' as string | null,
  coated: 'coat' as string | null,
  wrapped: 'scarf' as string | null,
};
/**
 * Takes off all but the underwear: underdressed keeps its folder from worn, and bathing is null
 * there already.
 */
const bare = {
  ...worn,
  shod: null,
  bottomed: null,
  topped: null,
  outfitted: null,
  adorned: null,
  coated: null,
  wrapped: null,
};

/**
 * Each value gives a complete set of fields, not just the changed ones, so switching from one to
 * another leaves nothing behind. Swimwear has to clear underdressed as well, or both pieces would
 * show. The expressions lose their titles here and keep only their states.
 */
const overrides = {
  clothing: {
    defaultValue: 'normal',
    values: {
      normal: worn,
      nooutertop: { ...worn, coated: null, wrapped: null },
      underwear: bare,
      swimwear: { ...bare, underdressed: null, bathing: 'swimwear' },
    },
  },
  expression: {
    defaultValue: 'neutral',
    values: Object.fromEntries(Object.entries(EXPRESSIONS).map(([name, [, state]]) => [name, state])),
  },
};

/**
 * Holds only the words that differ from their id. Words used as the second part of an id stay in
 * lower case, because they end up in the middle of a label.
 */
const WORDS: Record<string, string> = {
  shortcut: 'Short cut',
  sidepart: 'Side part',
  slickback: 'Slicked back',
  darkbrown: 'dark brown',
  lightbrown: 'light brown',
  darkblonde: 'dark blonde',
  lightblonde: 'light blonde',
  orange: 'ginger',
  taupe: 'grey',
  silverstreak: 'silver streak',
  simplecamisole: 'Camisole',
  tshirt: 'T-shirt',
  loudshirt: 'Loud shirt',
  widepants: 'Wide trousers',
  pants: 'Trousers',
  labcoat: 'White coat',
  wellies: 'Rubber boots',
  shades: 'Sunglasses',
  light1: 'Porcelain',
  light2: 'Peach',
  tan1: 'Honey',
  tan2: 'Amber',
  dark1: 'Chestnut',
  dark2: 'Ebony',
  wide1: 'Broad',
  brightred: 'Bright red',
  beautymark: 'Beauty mark',
  mature: 'Lines of age',
  fullbeard: 'Full beard',
  boxedbeard: 'Short beard',
};
const word = (id: string) => WORDS[id] ?? id;
/**
 * Translates each part and capitalises the first letter: wavy_darkbrown becomes "Wavy, dark brown"
 * and light2 becomes "Peach". An empty id would fail at the first letter.
 */
const label = (id: string) => {
  const text = id.split('_').map(word).join(', ');
  return text[0]!.toUpperCase() + text.slice(1);
};

/** What costs coins, by the beginning of its id. */
const PRICES: Record<string, number> = {
  suit: 60,
  kaftan: 80,
  uniform: 60,
  dress: 40,
  coat: 60,
  oilskin: 40,
  shades: 20,
  pearls: 30,
  beads: 20,
  flower: 20,
  headscarf: 30,
  undercut: 30,
  afro: 0,
};
/** Items with a label in the closet, and one that only a reward gives. */
const SPECIALS: Record<string, { specialLabel: string; hidden?: true }> = {
  'outfitstyle:kaftan_amber': { specialLabel: 'New' },
  'glassesstyle:shades_black': { specialLabel: 'Popular' },
  'necklacestyle:beads_teal': { specialLabel: 'New' },
  'headwearstyle:flower_white': { specialLabel: 'Reward', hidden: true },
};
/**
 * Colours that cost extra, for hair only; a teal T-shirt stays free.
 */
const BOLD = new Set(['pink', 'teal', 'violet', 'red']);

interface Option {
  title: string;
  /**
   * Without ids a property gets no list of values.
   */
  ids?: string[];
  /**
   * Either one default for all types or one for each type.
   */
  standard?: string | Record<string, string | null>;
  required?: boolean;
  onHead?: boolean;
  /**
   * Keeps the values in the document but leaves out the mark that makes them customizable.
   */
  hidden?: boolean;
  /**
   * Passed on unchanged as a name; nothing is computed here.
   */
  compute?: string;
}

const value = (property: string, id: string) => {
  const [style = '', colour = ''] = id.split('_');
  // The style's price wins and the colour adds nothing to it: undercut_pink costs 30, not 50. A
  // price of 0 counts as no price, so a hairstyle listed with 0 still costs 20 in a bold colour.
  const price = PRICES[style] || (property === 'hairstyle' && BOLD.has(colour) ? 20 : 0);
  // Items with a price get availability 1, free ones 0. The special fields come last, and an id
  // without any adds nothing. Their key joins property and id, so the same id under another
  // property is not affected.
  return { id, label: label(id), price, availability: price ? 1 : 0, ...SPECIALS[`${property}:${id}`] };
};

/**
 * Lists all colours of one style before the next style, so two styles in three colours give six
 * ids.
 */
const pairs = (styles: object, colours: readonly string[]) =>
  Object.keys(styles).flatMap(style => colours.map(colour => `${style}_${colour}`));

/**
 * The keys are the names used in layer paths, in overrides and in the keys of SPECIALS, so a
 * rename must reach all three. A default has to be one of the ids where there are any: hair and
 * eyes need style and colour together, as in almond_brown. Required properties with ids have a
 * default as well, so there is always something to show.
 */
const OPTIONS: Record<string, Option> = {
  type: { title: 'Body' },
  clothing: { title: 'Clothing' },
  expression: { title: 'Expression' },
  skincolor: { title: 'Skin', ids: Object.keys(SKIN), standard: 'light2', required: true },
  headshape: {
    title: 'Head',
    ids: Object.keys(HEADS),
    standard: { female: 'oval', male: 'square' },
    required: true,
    onHead: true,
  },
  hairstyle: {
    title: 'Hair',
    ids: pairs(HAIRSTYLES, HAIR_COLOURS),
    standard: { female: 'wavy_darkbrown', male: 'crop_darkbrown' },
    onHead: true,
  },
  eyestyle: {
    title: 'Eyes',
    ids: pairs(EYES, Object.keys(IRIS)),
    standard: 'almond_brown',
    required: true,
    onHead: true,
  },
  eyebrowshape: {
    title: 'Eyebrows',
    ids: Object.keys(BROWS),
    standard: 'soft',
    required: true,
    onHead: true,
  },
  noseshape: { title: 'Nose', ids: Object.keys(NOSES), standard: 'straight', required: true, onHead: true },
  lipcolor: { title: 'Lips', ids: Object.keys(LIPS), standard: 'natural', required: true, onHead: true },
  facialcomplexion: { title: 'Complexion', ids: Object.keys(COMPLEXIONS), onHead: true },
  glassesstyle: { title: 'Glasses', ids: idsOf(GLASSES), onHead: true },
  earringstyle: { title: 'Earrings', ids: idsOf(EARRINGS), onHead: true },
  headwearstyle: { title: 'Headwear', ids: idsOf(HEADWEAR), onHead: true },
  topinnerstyle: { title: 'Tops', ids: idsOf(TOPS), standard: 'tshirt_white' },
  bottomstyle: { title: 'Bottoms', ids: idsOf(BOTTOMS), standard: 'pants_jeans' },
  outfitstyle: { title: 'Outfits', ids: idsOf(OUTFITS) },
  topouterstyle: { title: 'Coats', ids: idsOf(COATS) },
  shoestyle: { title: 'Shoes', ids: idsOf(SHOES), standard: 'sneakers_white' },
  scarfstyle: { title: 'Scarves', ids: idsOf(SCARVES) },
  necklacestyle: { title: 'Necklaces', ids: idsOf(NECKLACES) },
  stubblestyle: { title: 'Stubble', ids: ['shadow'], onHead: true },
  facialhairupperstyle: { title: 'Moustache', ids: Object.keys(MOUSTACHES), onHead: true },
  facialhairlowerstyle: { title: 'Beard', ids: Object.keys(BEARDS), onHead: true },
  underwearstyle: {
    title: 'Underwear',
    ids: ['basic_black', 'basic_white'],
    standard: 'basic_white',
    required: true,
  },
  swimwearstyle: {
    title: 'Swimwear',
    ids: ['fancy_black', 'fancy_coral'],
    standard: 'fancy_black',
    required: true,
  },
  bodyhairstyle: { title: 'Body hair', ids: ['light'], hidden: true },
  skincolorapprox: { title: 'Skin family', compute: 'skincolorapprox' },
  haircolor: { title: 'Hair colour', compute: 'haircolor' },
  eyebrowcolor: { title: 'Eyebrow colour', ids: [...BROW_COLOURS], hidden: true, compute: 'eyebrowcolor' },
  facialhaircolor: {
    title: 'Beard colour',
    ids: [...HAIR_COLOURS],
    hidden: true,
    compute: 'facialhaircolor',
  },
  eyestate: { title: 'Eyes now', standard: 'open' },
  eyebrowstate: { title: 'Eyebrows now', standard: 'calm' },
  mouthstate: { title: 'Mouth now', standard: 'calm' },
  blushstate: { title: 'Blush now' },
  headstate: { title: 'Head now' },
};

/**
 * Spreading a false or undefined condition adds no key, so flags appear only when they hold and
 * are never written as false. For example, bodyhairstyle gets values but no isCustomizable, while
 * eyestate gets a default and isConfigurable but no values. Each type receives its own list with
 * the same items, so the lists do not differ between bodies.
 */
const properties = Object.fromEntries(
  Object.entries(OPTIONS).map(([name, { title, ids, standard, required, onHead, hidden, compute }]) => [
    name,
    {
      title,
      ...(required && { isRequired: true }),
      ...(ids && !hidden && { isCustomizable: true }),
      ...(standard && { isConfigurable: true, defaultValue: standard }),
      ...(onHead && { isHeadFeature: true }),
      ...(compute && { compute }),
      ...(ids && { values: Object.fromEntries(TYPES.map(type => [type, ids.map(id => value(name, id))])) }),
    },
  ]),
);

/** The document that the app reads; the server that delivers it puts its own address into `url`. */
export const avatarConfig = {
  url: 'https://assets.norvan.example/prod/',
  size: [FRAMES.whole[2], FRAMES.whole[3]] as [number, number],
  types: [...TYPES],
  layers,
  properties,
  overrides,
} satisfies AvatarConfig;
