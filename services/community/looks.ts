/*
 * Decides what each sample player's avatar looks like and which profile picture stands for them. A
 * look is a flat record from property name to value; it comes from the hand-made table if the
 * author id is listed there, and is otherwise drawn by a chance keyed by the player id. Pictures
 * are files named by author id, and somebody without one is shown with the face of a crowd member.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { LIBRARY_FOLDER } from '../sample-library';
import { chance } from './chance';
import { administrator, crowd, guestCreator, host, moderator, type Person, regulars } from './people';

type Look = Record<string, string>;

/**
 * The order is a contract with the strings below: the first word of a look is its type, the second
 * its skincolor, and so on to topinnerstyle. Moving an entry would shift the meaning of all chosen
 * looks.
 */
const FIELDS = [
  'type',
  'skincolor',
  'headshape',
  'hairstyle',
  'eyestyle',
  'lipcolor',
  'expression',
  'topinnerstyle',
];

/** The values of `FIELDS` in one line, and what else somebody wears. */
const look = (values: string, more: Look = {}): Look => ({
  ...Object.fromEntries(values.split(' ').map((value, index) => [FIELDS[index], value])),
  ...more,
});

/** By author id. */
const CHOSEN: Record<number, Look> = {
  2101: look('female light2 oval wavy_taupe almond_grey plum smile jersey_navy', {
    glassesstyle: 'round_gold',
  }),
  2102: look('male tan1 square curls_darkbrown round_brown natural happy shirt_amber', {
    stubblestyle: 'shadow',
  }),
  2103: look('female dark2 heart buzz_white upturned_brown plum smirk jersey_black', {
    earringstyle: 'drops_gold',
  }),
  [host.authorId]: look('female tan2 heart wavy_red upturned_hazel brightred happy blouse_cream', {
    earringstyle: 'hoops_gold',
  }),
  [guestCreator.authorId]: look('female light1 oval undercut_teal almond_green natural smile tshirt_black', {
    facialcomplexion: 'freckles',
  }),
  [administrator.authorId]: look('female tan1 oval straight_black almond_brown rose smile jersey_cream', {
    headwearstyle: 'headscarf_plum',
  }),
  [moderator.authorId]: look('male light2 round sidepart_orange round_blue natural smile hoodie_slate', {
    facialhairlowerstyle: 'boxedbeard',
    glassesstyle: 'square_black',
  }),
  [regulars.amara.authorId]: look('female dark1 oval afro_black round_brown coral happy tshirt_coral', {
    earringstyle: 'hoops_gold',
  }),
  [regulars.jonas.authorId]: look(
    'male light1 oval crop_darkblonde downturned_blue natural smile jersey_navy',
    { glassesstyle: 'round_black' },
  ),
  [regulars.priya.authorId]: look('female tan2 heart braid_black almond_brown plum wink blouse_rose', {
    earringstyle: 'drops_teal',
  }),
  [regulars.wren.authorId]: look('female light2 round shortcut_pink round_grey natural smirk hoodie_slate'),
  [regulars.mateo.authorId]: look(
    'male tan1 triangle slickback_black almond_hazel natural smirk loudshirt_teal',
    { facialhairupperstyle: 'moustache' },
  ),
  [regulars.hana.authorId]: look('female light2 heart bob_black narrow_brown brightred smile jersey_plum', {
    earringstyle: 'studs_pearl',
  }),
  [regulars.odette.authorId]: look('female light1 oval bun_white downturned_green rose smile blouse_cream', {
    facialcomplexion: 'mature',
    necklacestyle: 'pearls_white',
  }),
  [regulars.kofi.authorId]: look('male dark2 square buzz_black round_brown natural smile shirt_white', {
    facialhairlowerstyle: 'goatee',
  }),
  [regulars.sunny.authorId]: look(
    'female tan1 round ponytail_lightblonde round_hazel coral delight tshirt_teal',
    { headwearstyle: 'flower_coral' },
  ),
  [regulars.ilya.authorId]: look(
    'male light2 triangle crop_darkbrown narrow_grey natural smirk jersey_black',
    { headwearstyle: 'beanie_coral' },
  ),
  [regulars.marisol.authorId]: look(
    'female tan2 oval curls_darkbrown upturned_brown rose happy shirt_amber',
    { facialcomplexion: 'beautymark' },
  ),
  [regulars.ash.authorId]: look('male dark1 heart undercut_violet almond_brown natural smile hoodie_rose', {
    earringstyle: 'studs_gold',
  }),
};

/**
 * Draws a look for somebody who has no chosen one. Type and skin come first because hair, lips,
 * eyes and extras depend on them.
 */
function anyLook({ playerId, pronouns }: Person): Look {
  const { pick, fraction } = chance(`look ${playerId}`);
  // A word that stands twice in the list has two chances to be picked, which is how smile
  // outweighs wink among the expressions.
  const oneOf = (values: string) => pick(values.split(' '));
  // With a share of 0.22, a fraction of 0.1 adds the property and 0.5 adds nothing. A miss returns
  // an empty object, so the spread leaves the key out altogether instead of setting it to an empty
  // value.
  const sometimes = (share: number, name: string, values: string) =>
    fraction() < share ? { [name]: oneOf(values) } : {};
  // The avatar knows two types only. For "they" a further fraction decides between them; for the
  // other pronouns none is drawn.
  const isMale = pronouns === 'he' || (pronouns === 'they' && fraction() < 0.5);
  const skincolor = oneOf('light1 light2 tan1 tan2 dark1 dark2');
  // Matches light1 and light2. The tan and dark tones take the narrower lists of hair and eye
  // colours.
  const isFair = skincolor.startsWith('light');
  // This is the cut alone. The colour is joined to it below with an underscore, as in bob_black.
  const hair = oneOf(
    isMale
      ? 'crop sidepart slickback undercut buzz curls'
      : 'bob straight wavy ponytail bun braid curls afro shortcut',
  );
  // These are the natural colours; a fraction below 0.15 picks from the dyed ones instead. Black
  // stands twice in the second list to make it the more frequent.
  const grown = isFair ? 'black darkbrown lightbrown darkblonde lightblonde orange' : 'black black darkbrown';
  return {
    type: isMale ? 'male' : 'female',
    skincolor,
    headshape: oneOf('heart oval round square triangle'),
    hairstyle: `${hair}_${oneOf(fraction() < 0.15 ? 'red pink teal violet white' : grown)}`,
    eyestyle: `${oneOf('round almond downturned upturned narrow')}_${oneOf(isFair ? 'brown green blue grey' : 'brown hazel')}`,
    noseshape: oneOf('button pointed straight wide1'),
    lipcolor: isMale ? 'natural' : oneOf('natural rose coral brightred plum'),
    expression: oneOf('smile smile smile happy happy smirk wink delight'),
    topinnerstyle: oneOf(
      'tshirt_white tshirt_teal tshirt_coral shirt_blue shirt_moss jersey_cream jersey_plum jersey_navy hoodie_slate hoodie_rose',
    ),
    ...sometimes(0.22, 'glassesstyle', 'round_gold round_black square_black square_plum'),
    ...sometimes(0.15, 'facialcomplexion', 'freckles beautymark'),
    ...sometimes(
      0.12,
      'headwearstyle',
      isMale ? 'beanie_navy beanie_coral' : 'headband_rose flower_white headscarf_teal',
    ),
    ...(isMale
      ? sometimes(0.3, 'facialhairlowerstyle', 'fullbeard boxedbeard goatee')
      : sometimes(0.45, 'earringstyle', 'hoops_gold hoops_silver studs_pearl drops_teal')),
  };
}

/** The properties of somebody's avatar. `scripts/draw-portraits.ts` makes the profile pictures from them. */
export const lookOf = (person: Person): Look => CHOSEN[person.authorId] ?? anyLook(person);

/**
 * The name on disk and the name in the address that pictureOf returns are both the author id with
 * .webp, and have to change together.
 */
export const portraitFile = ({ authorId }: Person) => join(LIBRARY_FOLDER, 'portraits', `${authorId}.webp`);

/** The address of somebody's profile picture. A new book's author borrows one until the portraits are drawn again. */
export function pictureOf(person: Person): string {
  // The disk is asked at each call, so a newly drawn portrait is used from the next call on. The
  // lender is picked by a chance keyed by the player id, not by the book. The lender's own file is
  // not looked up, so portraits of the crowd have to be there.
  const { authorId } = existsSync(portraitFile(person)) ? person : chance(person.playerId).pick(crowd);
  return `/assets/prod/portraits/${authorId}.webp`;
}
