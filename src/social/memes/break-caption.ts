import type { MemeCaption } from '../../../contracts/game-server/profiles';

type Measure = (text: string) => number;

export const LINE_HEIGHT = 1.25;
export const CAPTION_FONT = 'Oswald, sans-serif';

/** Where a caption stands and how large its type is, in a picture of this width. */
export function captionMetrics(caption: MemeCaption, pictureWidth: number) {
  const { left = 1 / 16, right = 15 / 16, fontSize = 1, fontWeight = 700 } = caption;
  const size = (pictureWidth / 16) * fontSize;
  return {
    size,
    font: `${fontWeight} ${size}px ${CAPTION_FONT}`,
    centre: ((left + right) / 2) * pictureWidth,
    width: (right - left) * pictureWidth,
  };
}

function cutWord(word: string, width: number, measure: Measure) {
  const pieces = [''];
  for (const character of word) {
    const piece = pieces.at(-1)!;
    if (piece && measure(piece + character) > width) pieces.push(character);
    else pieces[pieces.length - 1] += character;
  }
  return pieces;
}

/** Fills lines word by word; a word that is wider than a line is cut. */
export function breakCaption(text: string, width: number, measure: Measure): string[] {
  const lines: string[] = [];
  for (const word of text.split(/\s/).flatMap(word => cutWord(word, width, measure))) {
    const line = lines.at(-1);
    const fits = line !== undefined && measure(line) + measure(' ') + measure(word) < width;
    if (fits) lines[lines.length - 1] = `${line} ${word}`;
    else lines.push(word);
  }
  return lines;
}
