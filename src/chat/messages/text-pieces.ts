import { find } from 'linkifyjs';

export interface TextPiece {
  kind: 'text' | 'link' | 'mention';
  text: string;
  /** Its place in the whole text. */
  start: number;
  href?: string;
}

/** The link finder also knows "file:" and "ftp:". */
const SAFE_LINK = /^(https?:\/\/|mailto:)/i;

/** Cuts a message's text into links, mentions of the given names, and plain text. */
export function textPieces(text: string, names: readonly string[] = []): TextPiece[] {
  const marked: TextPiece[] = find(text, { defaultProtocol: 'https' })
    .filter(({ href }) => SAFE_LINK.test(href))
    .map(({ value, start, href }) => ({ kind: 'link', text: value, start, href }));
  for (const mention of names.map(name => `@${name}`))
    for (let start = text.indexOf(mention); start >= 0; start = text.indexOf(mention, start + 1))
      marked.push({ kind: 'mention', text: mention, start });
  marked.sort((one, other) => one.start - other.start || other.text.length - one.text.length);

  const pieces: TextPiece[] = [];
  let done = 0;
  const plainUpTo = (end: number) =>
    end > done && pieces.push({ kind: 'text', text: text.slice(done, end), start: done });
  for (const piece of marked) {
    if (piece.start < done) continue;
    plainUpTo(piece.start);
    pieces.push(piece);
    done = piece.start + piece.text.length;
  }
  plainUpTo(text.length);
  return pieces;
}
