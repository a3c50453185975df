/*
 * Builds the table of hashtags, sorted into named groups, when the module loads. Each group is
 * written as short rows of title, label and picture, which `group` turns into full tags. It
 * numbers them, ranks them by their place in the row list and completes the picture's address.
 */
import type { BookTag, BookTagGroup } from '../contracts/engine/catalogue';

/**
 * Runs on through all groups, while `priority` starts again at 1 in each: Genre gets the ids 1 to
 * 8, LoveInterest 9 to 12. A tag put in the middle therefore shifts the ids of those after it.
 */
let lastId = 0;

/** A picture is the name of a background, or an address. */
const group = (...tags: [title: string, label: string, picture: string][]): BookTagGroup => ({
  tags: tags.map(
    ([title, label, picture], index): BookTag => ({
      id: ++lastId,
      title,
      label,
      priority: index + 1,
      nsfw: title === 'steamy',
      image: picture.startsWith('/') ? picture : `/assets/prod/backgrounds/${picture}.jpg`,
    }),
  ),
});

/**
 * The leading slash matters: it makes `group` keep the address as it is.
 */
const cover = (book: string) => `/images/covers/${book}-square-small.jpg`;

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
  LoveInterest: group(
    ['rivals', 'Rivals to lovers', cover('saffron')],
    ['slowburn', 'Slow burn', cover('call')],
    ['friendship', 'Friendship first', cover('tide')],
    ['steamy', 'Steamy', cover('steam')],
  ),
  Protagonist: group(
    ['you', 'You', 'bedroom_03'],
    ['newcomer', 'Newcomer', 'marrow_ferry'],
    ['cook', 'Cook', 'saffron_stall'],
    ['engineer', 'Engineer', 'dark_airlock'],
  ),
  ArtStyle: group(['painted', 'Painted', 'marrow_lamp'], ['lanterns', 'Lantern light', 'saffron_banquet']),
  Setting: group(['fog', 'Fog', 'marrow_cave'], ['space', 'Space', 'dark_bridge']),
};
