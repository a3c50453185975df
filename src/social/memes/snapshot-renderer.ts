/*
 * Paints a meme onto one hidden canvas and encodes the result. A render waits in a queue, sizes
 * the canvas, paints background, avatars, overlay and captions in that order, and is encoded
 * before the next one starts. Canvas and context are shared by the whole module, so drawing
 * outside the queue would mix two memes. Breaking captions into lines needs no turn, because it
 * measures on a context of its own.
 */
import type { MemeAvatar, MemeCaption } from '../../../contracts/game-server/profiles';
import { AvatarModel } from '../../avatar/model/avatar-model';
import { AvatarView } from '../../avatar/views/avatar-view';
import { SNAPSHOT_ASPECT_RATIO } from '../../config/limits';
import { createCanvas, imageInRect } from '../../core/pictures/canvas';
import { loadImage } from '../../core/pictures/images';
import { AsyncFunctionQueue } from '../../core/timing/async-function-queue';
import { breakCaption, captionMetrics, LINE_HEIGHT } from './break-caption';
import { backgroundOf, overlayOf } from './meme-templates';
import type { SnapshotTemplate } from './snapshot-templates';

/** Captions are measured at this width, so that they break alike in the editor and in every picture. */
const MEASURED_WIDTH = 1024;

/**
 * The first letter decides: leading digits, signs and emoji are skipped, so "1. " before a Hebrew
 * word is right to left, but a Latin word before it is not.
 */
const IS_RIGHT_TO_LEFT =
  /^\P{L}*[\p{Script=Hebrew}\p{Script=Arabic}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}]/u;

/**
 * Kept apart from the drawing context, so that measuring for the editor cannot change the font of
 * a render that is under way.
 */
const ruler = createCanvas(0, 0).getContext('2d')!;
const canvas = createCanvas(0, 0);
const context = canvas.getContext('2d')!;
const queue = new AsyncFunctionQueue();

export function linesOf(caption: MemeCaption, content = caption.content) {
  // A caption with no settings of its own gets 64px type and lines of (15/16 - 1/16) * 1024 = 896
  // pixels.
  const { font, width } = captionMetrics(caption, MEASURED_WIDTH);
  ruler.font = font;
  return breakCaption(content, width, text => ruler.measureText(text).width);
}

async function drawAvatar(avatar: MemeAvatar, width: number, height: number) {
  const { x, y, flipX, expression, props, angle = 0 } = avatar;
  // A scale of 1 makes the avatar exactly as tall as the picture.
  const scale = (height / AvatarView.AVATAR_H) * avatar.scale;
  // The steps act on the drawing from last to first: it is shifted by half its width, scaled or
  // mirrored, turned, and then moved into place. So x marks the avatar's centre and y its top, and
  // mirroring does not shift it sideways.
  context.translate(x * width, y * height);
  context.rotate(angle);
  context.scale(flipX ? -scale : scale, scale);
  context.translate(-AvatarView.AVATAR_W / 2, 0);
  await AvatarView.drawFullBodyAvatar(context, new AvatarModel({ ...props, expression }));
  context.resetTransform();
}

function drawCaption(caption: MemeCaption, width: number, height: number) {
  const { size, font, centre } = captionMetrics(caption, width);
  // Rounds up to whole pixels: 0.2 gives 3.2 and so 4. A missing value gives 0, which also clears
  // what the caption before has set.
  const pixels = (value = 0) => Math.ceil(value * 16);
  Object.assign(context, {
    font,
    fillStyle: caption.color,
    textAlign: 'center',
    textBaseline: 'middle',
    // The editor's element finds its direction by itself.
    direction: IS_RIGHT_TO_LEFT.test(caption.content) ? 'rtl' : 'ltr',
    shadowColor: caption.shadowColor ?? '#000000',
    shadowBlur: pixels(caption.shadowBlur),
    shadowOffsetX: pixels(caption.shadowOffsetX),
    shadowOffsetY: pixels(caption.shadowOffsetY),
  });
  const lines = linesOf(caption);
  for (const [index, line] of lines.entries()) {
    // Centres the block of lines on y: two lines stand half a line height above and below it,
    // three at -1, 0 and 1.
    context.fillText(
      line,
      centre,
      caption.y * height + (index - (lines.length - 1) / 2) * size * LINE_HEIGHT,
    );
  }
}

async function draw(meme: SnapshotTemplate, width: number) {
  const height = width / SNAPSHOT_ASPECT_RATIO;
  const cover = async (address: string) =>
    imageInRect(context, await loadImage(address), 0, 0, width, height, true);
  // Setting the size also undoes what a failed render has left.
  canvas.width = Math.floor(width);
  canvas.height = Math.floor(height);
  context.imageSmoothingQuality = 'high';
  await cover(backgroundOf(meme));
  // Awaited one by one, because each avatar sets the shared transform.
  for (const object of meme.objects) if (object.type !== 'text') await drawAvatar(object, width, height);
  const overlay = overlayOf(meme);
  if (overlay) await cover(overlay);
  for (const object of meme.objects) if (object.type === 'text') drawCaption(object, width, height);
}

const toBlob = (type: string, quality: number) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('The picture is empty.'))), type, quality),
  );

/** The meme as a data address, or as a blob. Renders share one canvas and wait their turn. */
function render(meme: SnapshotTemplate, width?: number, type?: string, quality?: number): Promise<string>;
function render(
  meme: SnapshotTemplate,
  width: number,
  type: string,
  quality: number,
  asBlob: true,
): Promise<Blob>;
function render(meme: SnapshotTemplate, width = 256, type = 'image/png', quality = 1, asBlob = false) {
  // Has to run within the queued job, since the next render resizes the canvas and thereby empties
  // it.
  const encode = async () => (asBlob ? toBlob(type, quality) : canvas.toDataURL(type, quality));
  // A failure goes to the caller through `reject`, while the promise that the queue gets still
  // fulfils, so a failed render counts as finished.
  return new Promise<string | Blob>((resolve, reject) =>
    queue.enqueue(() => draw(meme, width).then(encode).then(resolve, reject)),
  );
}

export const SnapshotRenderer = { render };
