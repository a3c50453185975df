/** A tag of a story's formatting, an escaped character, or text up to the next of them. */
const pieces =
  /<(\/?)(c|span|i|b|strong|u|br)(?:(?:=| style=['"]color:\s*)([^;'"<>]*)[^<>]*)?>|&(lt|gt|amp|nbsp|quot|#39);|[<&]|[^<&]+/g;
const escaped: Record<string, string> = { lt: '<', gt: '>', amp: '&', nbsp: '\u00a0', quot: '"', '#39': "'" };

/** Colour, italic, bold, underline and line breaks become elements; any other tag stays as it was typed. */
function toNodes(text: string): DocumentFragment {
  const content = document.createDocumentFragment();
  const open: { name: string; node: Node }[] = [];
  for (const [piece, slash, tag, colour, character] of text.matchAll(pieces)) {
    const inner = open.at(-1)?.node ?? content;
    // Writers mark a coloured word with "c", prepared texts with "span": nothing else may carry a colour.
    const name = tag === 'c' ? 'span' : tag;
    if (!name || (!slash && (name === 'span') !== (colour !== undefined))) {
      inner.appendChild(new Text(escaped[character ?? ''] ?? piece));
    } else if (slash) {
      const index = open.findLastIndex(element => element.name === name);
      if (index >= 0) open.length = index;
    } else {
      const element = document.createElement(name);
      if (colour !== undefined) {
        element.className = 'coloured';
        // The sheet applies it: what is no colour changes nothing.
        element.style.setProperty('--colour', colour);
      }
      inner.appendChild(element);
      if (name !== 'br') open.push({ name, node: element });
    }
  }
  return content;
}

/** Writes story text into an element. Raw text shows as typed altogether. */
export function setStoryText(element: Element, text: string, isRaw = false) {
  if (isRaw) element.textContent = text;
  else element.replaceChildren(toNodes(text));
}
