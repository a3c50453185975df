import type { BookTag, BookTagGroup } from '../contracts/engine/catalogue';

const group = (...tags: [title: string, label: string, scene?: string][]): BookTagGroup => ({
  tags: tags.map(
    ([title, label, scene], index): BookTag => ({
      title,
      label,
      priority: index + 1,
      nsfw: false,
      ...(scene && { image: `/assets/prod/backgrounds/${scene}.jpg` }),
    }),
  ),
});

/** The hashtags that books can have. Writers choose some of each group. */
export const tagGroups: Record<string, BookTagGroup> = {
  Genre: group(
    ['mystery', 'Mystery', 'marrow_harbour'],
    ['romance', 'Romance', 'saffron_rooftop'],
    ['comedy', 'Comedy', 'saffron_market'],
    ['scifi', 'Science fiction', 'dark_dome'],
    ['thriller', 'Thriller', 'dark_spine'],
    ['family', 'Family', 'marrow_kitchen'],
    ['slice-of-life', 'Slice of life', 'saffron_flowers'],
    ['uncanny', 'Uncanny', 'marrow_chapel'],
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
