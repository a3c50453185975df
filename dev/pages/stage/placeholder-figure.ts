/*
 * Draws a simple figure on a canvas in place of a composed avatar. The name decides the colours of
 * skin, hair and clothes through pick, and the shapes are the same for everyone, so a name looks
 * alike each time it is drawn.
 */
import type { AvatarResolver } from '../../../src/renderer';

/**
 * The paths below are written in these canvas pixels and aren't scaled: the clothes end at y =
 * 1200, the lower edge. Another size would need other paths.
 */
const WIDTH = 843;
const HEIGHT = 1200;
const SKIN = ['#f0c3a4', '#d99f78', '#a86b4c', '#7a4a36'];
const HAIR = ['#2d2038', '#7a3f2c', '#b98b4e', '#8d8797'];
const CLOTH = ['#2c8088', '#d0617c', '#55785a', '#5d6d92'];

/**
 * Adds up the character codes and takes the remainder by the number of colours. "Kit" gives 75 +
 * 105 + 116 = 296, and 296 % 4 = 0, the first colour. The three palettes are equally long, so one
 * name gets the same index in each; an empty name gets 0.
 */
const pick = (colours: string[], name: string) =>
  colours[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % colours.length] as string;

function shape(context: CanvasRenderingContext2D, colour: string, path: string) {
  context.fillStyle = colour;
  context.fill(new Path2D(path));
}

/** Stands in for the characters that the avatar system draws: one plain figure a name. */
export const placeholderFigures: AvatarResolver = {
  async composeAvatar({ type: name = '' }) {
    const canvas = document.createElement('canvas');
    canvas.width = WIDTH;
    canvas.height = HEIGHT;
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    const skin = pick(SKIN, name);
    const hair = pick(HAIR, name);
    // Later shapes cover earlier ones, so the order matters: the back hair comes first, then neck,
    // clothes and face, and the front hair, eyes and mouth last.
    shape(context, hair, 'M265 300C250 130 330 90 405 90s160 40 145 210l20 190H240Z');
    shape(context, skin, 'M360 380h90v130h-90Z');
    shape(
      context,
      pick(CLOTH, name),
      'M405 480c110 0 215 40 230 150l30 570H145l30-570c15-110 120-150 230-150Z',
    );
    shape(context, skin, 'M345 478c20 50 100 50 120 0l-8 64c-20 26-84 26-104 0Z');
    shape(context, skin, 'M300 250c0-90 45-130 105-130s105 40 105 130-45 170-105 170-105-80-105-170Z');
    shape(
      context,
      hair,
      'M292 270c0-120 50-165 113-165s118 45 113 165c-30-30-60-70-80-100-30 50-90 80-146 100Z',
    );
    shape(
      context,
      '#17132b',
      'M350 270a10 12 0 1 0 20 0 10 12 0 1 0-20 0M440 270a10 12 0 1 0 20 0 10 12 0 1 0-20 0',
    );
    shape(context, '#b0505f', 'M375 350q30 18 60 0q-30 34-60 0Z');
    return canvas;
  },
};
