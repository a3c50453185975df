/** Draws the meme templates' backgrounds, overlays and previews: `npx tsx scripts/draw-meme-scenes.ts`. */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import type { MemeAvatar, MemeCaption } from '../contracts/game-server/profiles';
import { paintCharacter } from '../library/avatars/draw/paint-character';
import { type Sheet, Studio } from '../library/avatars/draw/studio';
import { MEME_SCENES } from '../library/scenery/memes/scenes';
import { Painter, type Place } from '../library/scenery/painter';
import { lookOf } from '../services/community/looks';
import { regulars } from '../services/community/people';
import { breakCaption, captionMetrics, LINE_HEIGHT } from '../src/social/memes/break-caption';
import { createTemplates } from '../src/social/memes/snapshot-templates';

const FOLDER = 'public/assets/img/scene';
/**
 * A 3:4 sheet; `save` keeps that ratio, so a width of 360 gives a height of 480.
 */
const [WIDTH, HEIGHT] = [900, 1200];
const CAST = Object.values(regulars);

const image = (address: string) =>
  `<image width="${WIDTH}" height="${HEIGHT}" preserveAspectRatio="xMidYMid slice" href="${address}"/>`;
const inline = (type: string, bytes: Buffer) => image(`data:${type};base64,${bytes.toString('base64')}`);

/**
 * The seed goes into a new painter for each drawing, so a background and an overlay of one
 * template don't share a painter's state.
 */
function paint(place: Place, seed: number) {
  const painter = new Painter(seed, WIDTH, HEIGHT);
  return painter.svg(place(painter));
}

/**
 * The sheet is 843 wide and starts at -421, so its middle lies on x = 0 and a negative scale
 * mirrors the figure in place. `x` and `y` are fractions of the scene: x = 0.5 puts the middle at
 * 450, while `y` sets the top edge.
 */
const posed = ({ x, y, scale, flipX }: MemeAvatar, address: string) =>
  `<image x="-421" width="843" height="1200" href="${address}"
    transform="translate(${x * WIDTH} ${y * HEIGHT}) scale(${flipX ? -scale : scale} ${scale})"/>`;

/** A preview is too small for a guessed letter width to matter. */
function lettered(caption: MemeCaption) {
  const { size, font, centre, width } = captionMetrics(caption, WIDTH);
  // Estimates a width without a browser: "Ab" at size 50 counts as (0.7 + 0.48) * 50 = 59.
  const measure = (text: string) =>
    [...text].reduce((sum, letter) => sum + (/[A-Z]/.test(letter) ? 0.7 : 0.48), 0) * size;
  return breakCaption(caption.content, width, measure).map((line, index, lines) => {
    // Centres the block of lines on `caption.y`: three lines lie -1, 0 and 1 line heights from it,
    // a single one exactly on it.
    const y = caption.y * HEIGHT + (index - (lines.length - 1) / 2) * size * LINE_HEIGHT;
    return `<text x="${centre}" y="${y}" fill="${caption.color}" style="font:${font}" text-anchor="middle"
      dominant-baseline="central">${line}</text>`;
  });
}

await mkdir(FOLDER, { recursive: true });
const studio = await Studio.open(2);
await studio.run(createTemplates('Norvan').entries(), async ([index, template], page) => {
  // Writes the file and also returns it as a full-size image, so that the preview is stacked from
  // the very pictures that were saved.
  const save = async (name: string, markup: string, type: Sheet['type'], width: number) => {
    const size = { view: [0, 0, WIDTH, HEIGHT], width, height: (width * 4) / 3 } as const;
    const bytes = await studio.paint(page, { markup, type, quality: 0.82, ...size });
    await writeFile(`${FOLDER}/${name}.${type === 'image/png' ? 'png' : 'jpg'}`, bytes);
    return inline(type, bytes);
  };
  const { id, backgroundImage, foregroundImage, previewImage, objects } = template;
  const { back, front } = MEME_SCENES[id]!;
  // A template without a drawn back takes a finished JPEG from the library, which is still
  // repainted to the sheet's size by `save`.
  const behind = back
    ? paint(back, index)
    : inline('image/jpeg', await readFile(`library/scenery/backgrounds/${backgroundImage}.jpg`));
  // SVG paints in order, so the layers must be added from back to front: background, avatars,
  // overlay, captions.
  const layers = [await save(backgroundImage, behind, 'image/jpeg', WIDTH)];
  for (const [place, object] of objects.entries()) {
    if (object.type === 'text') continue;
    // `place` counts the text objects too, so adding a caption before an avatar changes who is
    // cast.
    const look = { ...lookOf(CAST[(index + place * 5) % CAST.length]!), expression: object.expression };
    layers.push(posed(object, await paintCharacter(page, look)));
  }
  layers.push(await save(foregroundImage, paint(front, index), 'image/png', WIDTH));
  layers.push(...objects.flatMap(object => (object.type === 'text' ? lettered(object) : [])));
  await save(previewImage, layers.join(''), 'image/jpeg', 360);
});
await studio.close();
