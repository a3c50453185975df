import { escapeText, sanitize, setMarkup } from '../../core/markup';

const hasMarkup = /[<&]/;
/**
 * The formatting of a story, and every other "<". Colours come in the writers' own form and in the one that
 * prepared texts carry; what follows a ";" is dropped.
 */
const tags =
  /<(?:(?:c=|span style=['"]color:\s*)([^;'"<>]*)[^<>]*|(\/(?:c|span))|\/?(?:i|b|strong|u)|br\s*\/?)>|</gi;

/**
 * Writes story text into an element: colour, italic, bold, underline and line breaks show as formatting,
 * any other tag as it was typed. Raw text shows as typed altogether.
 */
export function setStoryText(element: Element, text: string, isRaw = false) {
  if (isRaw || !hasMarkup.test(text)) {
    element.textContent = text;
    return;
  }
  const formatted = text.replace(tags, (tag, colour?: string, colourEnd?: string) => {
    if (tag === '<') return '&lt;';
    if (colour !== undefined) return `<font color="${escapeText(colour)}">`;
    return colourEnd ? '</font>' : tag;
  });
  setMarkup(element, sanitize('story', formatted));
  for (const coloured of element.querySelectorAll('font')) {
    // The sheet applies it: a colour that no browser knows changes nothing.
    coloured.style.setProperty('--colour', coloured.color);
    coloured.removeAttribute('color');
  }
}
