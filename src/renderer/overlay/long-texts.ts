import type { TextBubbleAnswer } from '../records';

/** In narrow letters: what the smallest bubble and an answer's three lines are sure to hold. */
const ROOM = { text: 240, answer: 64, line: 32 };

/** A guess from the letters alone, since measuring would cost every step a layout. */
function widthOf(text: string) {
  const count = (pattern: RegExp) => text.match(pattern)?.length ?? 0;
  return text.length + count(/[A-Zmw@%]|[^ -~]/g) + count(/\n|<br>/g) * ROOM.line;
}

export const isLongText = (text: string) => widthOf(text) > ROOM.text;

export const isLongAnswer = ({ text }: TextBubbleAnswer) => widthOf(text) > ROOM.answer;
