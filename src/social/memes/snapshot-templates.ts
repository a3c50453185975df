/*
 * Describes the ready-made memes as plain data. Small builders turn short lists of arguments into
 * avatars, captions and whole templates, and one function puts the list together for a given app
 * name, with new records at each call. Positions are fractions of the picture, so a template fits
 * any width. Avatars are drawn below the overlay and captions above it, wherever they stand in the
 * list; the order matters only within each kind.
 */
import type { MemeAvatar, MemeCaption, MemeRecord } from '../../../contracts/game-server/profiles';
import { IS_LOCAL } from '../../config/environments';

export type SnapshotTemplate = MemeRecord;

/**
 * Takes the type first, so that both characters share one builder. For example, (0.355, 0.115,
 * 1.61) puts the centre at 35.5% of the width and the top at 11.5% of the height, and makes the
 * figure 1.61 pictures tall, so its lower part lies outside the frame.
 */
const avatar =
  (type: MemeAvatar['type']) =>
  (x: number, y: number, scale: number, expression: string, flipX = false): MemeAvatar => ({
    type,
    x,
    y,
    scale,
    flipX,
    expression,
  });
const player = avatar('avatar_player');
const other = avatar('avatar_other');
const FLIPPED = true;

/**
 * Here y is the middle of the caption's block of lines, not its top. Without `more`, the caption
 * metrics supply the side margins, a size of 1 and a weight of 700.
 */
const text = (y: number, color: string, content: string, more: Partial<MemeCaption> = {}): MemeCaption => ({
  type: 'text',
  y,
  color,
  content,
  ...more,
});
/**
 * Left and right are fractions of the width, and a font size of 1 is a sixteenth of it. With 0.24,
 * 0.64 and 0.54, a picture 1024 pixels wide gets lines of 409.6 pixels and type of 34.56.
 */
const set = (left: number, right: number, fontSize: number, fontWeight: number, maxLength: number) => ({
  left,
  right,
  fontSize,
  fontWeight,
  maxLength,
});
/**
 * One offset serves both directions, so the shadow falls to the lower right. The artboard reads
 * these numbers as rem, the renderer as multiples of 16 pixels.
 */
const shadow = (offset: number, shadowBlur: number) => ({
  shadowOffsetX: offset,
  shadowOffsetY: offset,
  shadowBlur,
  shadowColor: 'black',
});

/**
 * The id is also the stem of the picture names: "vs" leads to "vs_icon", "vs_back" and "vs_front",
 * so renaming a template means renaming its pictures. A third argument replaces the background
 * alone.
 */
const template = (id: string, objects: MemeRecord['objects'], backgroundImage = `${id}_back`) => ({
  id,
  previewImage: `${id}_icon`,
  backgroundImage,
  foregroundImage: `${id}_front`,
  objects,
});

/** The templates, with the app's name in their captions. */
export const createTemplates = (appName: string): readonly SnapshotTemplate[] => [
  template(
    'sixftdistancing',
    [
      player(0.355, 0.115, 1.61, 'shock'),
      other(0.905, 0.45, 0.145, 'smile', FLIPPED),
      text(0.18, 'black', 'Is this 6 feet?', set(0.44, 0.93, 1.18, 900, 20)),
    ],
    'snow_mountains',
  ),
  template(
    'kitchenroadtrip',
    [
      player(0.73, 0, 1, 'happy', FLIPPED),
      other(0.28, 0, 1, 'smile'),
      text(0.59, 'white', 'Road trip to the kitchen?', set(0, 1, 1, 900, 35)),
    ],
    'bedroom_03',
  ),
  template('fancygroceries', [player(0.5, 0, 1, 'neutral', FLIPPED)], 'convenience_store'),
  template('toiletpaper', [
    player(0.215, 0.11, 0.89, 'rage'),
    text(
      0.125,
      'black',
      'Hey baby, I have a very large supply of toilet paper... :) wanna quarantine with me?',
      set(0.24, 0.64, 0.54, 400, 100),
    ),
    text(0.52, 'black', 'SOCIAL. DISTANCING.', set(0.35, 0.68, 0.8, 900, 30)),
  ]),
  template('quarantinefriendly', [player(0.35, 0, 1.25, 'smile')]),
  template('airport', [
    player(0.215, 0.11, 0.89, 'smile'),
    text(
      0.125,
      'black',
      'We have to ask you to self-quarantine for at least 2 weeks because you had traveled outside the country recently...',
      set(0.22, 0.65, 0.54, 400, 120),
    ),
    text(
      0.45,
      'black',
      `Phew! Now I can find out what happens next in ${IS_LOCAL ? 'Saffron After Midnight' : 'my story'}!`,
      set(0.26, 0.62, 0.54, 400, 80),
    ),
    text(0.69, 'black', "OMG I'm on episode 5! NO SPOILERS!", set(0.4, 0.72, 0.7, 400, 50)),
  ]),
  template('women_vs_cat', [
    other(0.28, -0.12, 1.33, 'rage'),
    text(0.18, 'white', 'Video games cause violence!', set(0.7, 1, 0.9, 400, 40)),
    text(0.8, 'white', `Me playing ${appName}`, set(0, 0.45, 0.9, 400, 40)),
  ]),
  template('quillmoorboss', [
    player(0.495, 0, 1, 'thinking'),
    text(0.053, 'white', 'BOSS OF MARROW', { ...set(0, 1, 1.5, 900, 26), ...shadow(0.2, 0.4) }),
    text(0.88, 'white', 'DEAL WITH IT', { ...set(0, 1, 2.5, 900, 14), ...shadow(0.3, 0.6) }),
  ]),
  template('leavinghome', [
    player(0.6, 0.1, 1, 'happy'),
    text(0.92, 'white', 'Me after starting a new story LOL'),
  ]),
  template('curiositytrait', [player(0.48, 0.07, 1, 'smile', FLIPPED)]),
  template('thatsallfolks', [player(0.54, 0.15, 1.25, 'delight')]),
  template('vs', [other(0.25, 0, 1, 'disgust'), player(0.75, 0, 1, 'disgust', FLIPPED)]),
  template('yuno', [
    player(0.56, -0.18, 2.5, 'rage'),
    text(0.875, 'black', `Y U NO DOWNLOAD ${appName.toUpperCase()}!?`),
  ]),
];
