import '@fontsource/lato/latin-900.css';
import { getRandomInt } from '../../core/data/random';
import { createCanvas, fillCanvas } from '../../core/pictures/canvas';

const SIZE = 256;

/** The first letters of the first two words, in capitals; what stands in brackets, such as pronouns, is no name. */
export function initialsOf(name: string): string {
  const words = name
    .trim()
    .replace(/^\(|\s\([^)]*\)?/g, '')
    .split(/\s+/);
  const initials = words.slice(0, 2).map(word => [...word][0] ?? '');
  return initials.join('').toUpperCase();
}

/** Any colour but white. */
const randomColour = () => `#${getRandomInt(0, 0xffffff).toString(16).toUpperCase().padStart(6, '0')}`;

/** The lines of a text that may be too wide for the picture, which is then cut between its letters. */
function breakLines(context: CanvasRenderingContext2D, text: string): string[] {
  const lines = [''];
  for (const letter of text) {
    const line = lines.at(-1)!;
    if (line && context.measureText(line + letter).width > SIZE) lines.push(letter);
    else lines[lines.length - 1] = line + letter;
  }
  return lines;
}

/** Draws the initials of a name in white on the colour; a PNG as a data URL. */
export async function generateDefaultProfilePic(text: string, bgColor?: string | null): Promise<string> {
  const initials = initialsOf(text);
  if (!initials) throw new Error('A name without letters has no initials.');
  const fontSize = (SIZE / 16) * (initials.length === 1 ? 10 : 7);
  const font = `900 ${fontSize}px Lato, sans-serif`;
  // Drawing doesn't wait for a typeface that is still on its way.
  await document.fonts.load(font, initials).catch(() => undefined);
  const canvas = createCanvas(SIZE, SIZE);
  const context = canvas.getContext('2d')!;
  context.fillStyle = bgColor || randomColour();
  fillCanvas(context);
  context.font = font;
  context.fillStyle = 'white';
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  const lines = breakLines(context, initials);
  const lineHeight = fontSize * 1.25;
  const top = SIZE / 2 - ((lines.length - 1) * lineHeight) / 2;
  lines.forEach((line, index) => {
    context.fillText(line, SIZE / 2, top + index * lineHeight);
  });
  return canvas.toDataURL('image/png');
}
