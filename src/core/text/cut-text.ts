/** The text's first `limit` string units, or fewer where the cut would split an emoji or an accented letter. */
export function cutText(text: string, limit: number): string {
  if (text.length <= limit) return text;
  return text.slice(0, new Intl.Segmenter().segment(text).containing(limit)?.index ?? limit);
}
