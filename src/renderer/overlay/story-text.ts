import { escapeText, sanitize, setMarkup } from '../../core/markup';

const hasMarkup = /[<&]/;
/** A tag that is no formatting of a story. */
const otherTag = /<(?!c=|\/?(?:c|font|span|i|b|strong|u|br)\b[^<>]*>)/gi;
/** The form in which prepared texts carry a writer's colour. */
const colouredSpan = /<span style=['"]color:\s*([^'";]+)['"]>(.*?)<\/span>/gis;

/**
 * Writes story text into an element: colour, italic, bold, underline and line breaks show as formatting,
 * any other tag as it was typed. Raw text shows as typed altogether.
 */
export function setStoryText(element: Element, text: string, isRaw = false) {
  if (isRaw || !hasMarkup.test(text)) {
    element.textContent = text;
    return;
  }
  const coloured = text.replace(colouredSpan, (_span, colour: string, inner: string) => {
    return `<font color="${escapeText(colour.trim())}">${inner}</font>`;
  });
  setMarkup(element, sanitize('story', coloured.replace(otherTag, '&lt;')));
}
