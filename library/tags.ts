import type { BookTag, BookTagGroup } from '../contracts/engine/catalogue';

const group = (...tags: [title: string, label: string][]): BookTagGroup => ({
  tags: tags.map(([title, label], index): BookTag => ({ title, label, priority: index + 1, nsfw: false })),
});

/** The hashtags that books can have. Writers choose some of each group. */
export const tagGroups: Record<string, BookTagGroup> = {
  Genre: group(
    ['mystery', 'Mystery'],
    ['romance', 'Romance'],
    ['comedy', 'Comedy'],
    ['scifi', 'Science fiction'],
    ['thriller', 'Thriller'],
    ['family', 'Family'],
    ['slice-of-life', 'Slice of life'],
    ['uncanny', 'Uncanny'],
  ),
  LoveInterest: {
    tags: [
      ...group(['rivals', 'Rivals to lovers'], ['slowburn', 'Slow burn'], ['friendship', 'Friendship first'])
        .tags,
      { title: 'steamy', label: 'Steamy', priority: 4, nsfw: true },
    ],
  },
  Protagonist: group(['you', 'You'], ['newcomer', 'Newcomer'], ['cook', 'Cook'], ['engineer', 'Engineer']),
  ArtStyle: group(['painted', 'Painted'], ['lanterns', 'Lantern light'], ['fog', 'Fog'], ['space', 'Space']),
};
