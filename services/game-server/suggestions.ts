/*
 * Puts together the starting suggestions for a reader: up to three stories, then one creator, then
 * at most one live stream. Stories come from the sample library, while counts, players and events
 * come from the state of the running server. The creator is the author of the first story, and
 * without a player for that author the list ends after the stories. The handler numbers the items
 * last, once their order is settled.
 */
import type { ContentApi, SuggestedItem } from '../../contracts/game-server/content';
import { tagGroups } from '../../library/tags';
import { type Covered, getStoryImagePath } from '../../src/core/pictures/covers';
import { bookOf } from '../catalogue';
import { isSteamy } from '../engine/searches';
import { attendanceOf, eventsOf } from '../events/events';
import type { Call, Handlers } from '../plumbing/framework';
import { sampleLibrary } from '../sample-library';
import { playerIdOfAuthor, playerOf, playersOf } from './players';
import { favoritesOf, followsOf } from './preferences';

const SUGGESTED_BOOKS = 3;
const TAGS = Object.values(tagGroups).flatMap(({ tags }) => tags);

function suggest({ state, address }: Call): Omit<SuggestedItem, 'id'>[] {
  const books = sampleLibrary()
    .map(({ record }) => record)
    .filter(record => !isSteamy(record));
  // An author without a player gives undefined, which the callers take as a missing portrait or a
  // reason to stop.
  const playerOfAuthor = (authorId: number) => playersOf(state).get(playerIdOfAuthor(state, authorId) ?? '');
  // The leading slash is dropped because the address part already ends in one: "/a.png" becomes
  // "…/images/a.png".
  const coverOf = (book: Covered) => `${address}/images/${getStoryImagePath(book)?.replace(/^\//, '')}`;
  // A count of 0 is still sent, but with show_count false.
  const counted = (count_value: number) => ({ count_value, show_count: count_value > 0 });

  // Steamy books were removed before this cut, so they do not use up any of the three places.
  const stories = books.slice(0, SUGGESTED_BOOKS).map(book => ({
    title: book.title,
    description: TAGS.find(({ title }) => title === book.tags[0])?.label ?? '',
    image: coverOf(book),
    owner: { name: book.author.name, image: playerOfAuthor(book.author.id)?.avatarUrl },
    content: {
      type: 'story' as const,
      id: book.id,
      count_type: 'bookmark' as const,
      ...counted(favoritesOf(state).count({ bookId: book.id })),
    },
  }));

  // Without the sample community the authors have no players.
  const author = books[0]?.author;
  const player = author && playerOfAuthor(author.id);
  // This also leaves out the stream, even when a pinned event is coming up.
  if (!author || !player) return stories;
  const followers = counted(followsOf(state).count({ creatorId: author.id }));
  const creator = {
    title: author.name,
    description: 'Meet a creator',
    image: player.avatarUrl,
    content: {
      type: 'creator' as const,
      id: player.playerId,
      count_type: 'followers' as const,
      ...followers,
    },
    extra: { shared_creator_id: author.id, shared_user_name: author.name },
  };

  // The order by start and the filter both come before the cut, so what remains is the earliest
  // pinned event that has not started. Cutting first would lose it behind an earlier event that is
  // not pinned.
  const streams = eventsOf(state)
    .find({ start: { above: state.now() } }, { orderBy: 'start' })
    .filter(({ pinned }) => pinned)
    .slice(0, 1)
    .map(({ eventId, eventTitle, storyId, playerId }) => {
      const host = playersOf(state).get(playerId);
      return {
        title: eventTitle,
        description: 'Live stream',
        image: coverOf(bookOf(state, storyId).record),
        owner: { name: host?.name, image: host?.avatarUrl },
        content: {
          type: 'stream' as const,
          id: eventId,
          count_type: 'attendees' as const,
          ...counted(attendanceOf(state).count({ eventId })),
        },
      };
    });
  return [...stories, creator, ...streams];
}

/** What a new reader picks from. */
export const suggestions = {
  '/getSuggestedContent': call => {
    playerOf(call);
    // Ids are places in this one answer, from 1. With three stories, the creator is 4 and the
    // stream 5.
    return suggest(call).map((item, index) => ({ ...item, id: index + 1 }));
  },
} satisfies Handlers<ContentApi>;
