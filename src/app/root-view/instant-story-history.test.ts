/*
 * Checks where a step back leads from a history of three author lists, and from an empty one.
 */
import { expect, test } from 'vitest';
import { InstantStoryHistory } from './instant-story-history';

const byAuthor = (authorName: string) => ({ filter: 'author', episode: 'e', book: 'b', authorName });

test.each([
  ['a story', 'Story', 'none', {}, 'Bo'],
  ['the list of the last author', 'FilteredStories', 'author', { author: 'Bo' }, 'Ada'],
  ['a list that was never left', 'FilteredStories', 'tag', { tag: 'space' }, 'Bo'],
])('from %s a step back leads to the list before it', (_, screen, filter, data, author) => {
  const history = new InstantStoryHistory();
  // From Bo's own list both of Bo's entries are dropped as the current place, which leaves Ada's;
  // another screen or filter stops at the top entry.
  for (const name of ['Ada', 'Bo', 'Bo']) history.push(byAuthor(name));
  expect(history.pop(screen, filter, data)).toMatchObject({ screen: 'filteredstories', authorName: author });
});

test('without lists it leads to the landing screen', () => {
  expect(new InstantStoryHistory().pop('Lobby', 'none').screen).toBe('showcase');
});
