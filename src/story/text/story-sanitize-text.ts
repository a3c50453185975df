import { escapeText, sanitize } from '../../core/markup';

const TAGS = /<c=([^;>]*)[^>]*>|<\/c>|<\/?(?:[ibu]|strong)>|<br>/g;
const UNCLOSED_COLOUR = /<(?=c=)/g;
/** Private characters that hold the places of the tags; writers have no use for them. */
const PLACES = /\uE000(\d+)\uE001/g;
const PRIVATE = /[\uE000\uE001]/g;

function written(tag: string, colour: string | undefined) {
  if (colour !== undefined) return `<span style='color:${escapeText(colour)}'>`;
  return tag === '</c>' ? '</span>' : tag.replace('strong', 'b');
}

/** Story text as markup: colour, italic, bold, underline and line breaks stay, everything else becomes plain text. */
export function storySanitizeText<Text extends string | null | undefined>(text: Text): Text | string {
  if (!text) return text;
  const tags: string[] = [];
  const marked = text
    .replace(PRIVATE, '')
    .replace(TAGS, (tag, colour?: string) => `\uE000${tags.push(written(tag, colour)) - 1}\uE001`)
    .replace(UNCLOSED_COLOUR, '&lt;');
  return sanitize('plain', marked).text.replace(PLACES, (_place, index: string) => tags[Number(index)] ?? '');
}
