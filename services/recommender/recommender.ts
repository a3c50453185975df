/*
 * Keeps which books a player has seen, started, completed or reported, and orders the catalogue by
 * it. Reads and writes first resolve the player to an owner, which is the main player once one is
 * associated, so linked players share one history. The marking endpoints add to that history; the
 * feed and the filters read it. A second service lists the whole catalogue without regard to a
 * player.
 */
import { z } from 'zod';
import type { MasterListApi, RecommenderApi } from '../../contracts/recommender';
import { bookOf, catalogue } from '../catalogue';
import { isSteamy } from '../engine/searches';
import { mainPlayerIdOf } from '../game-server/players';
import { checked, count, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal, serve } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

type Mark = 'seen' | 'started' | 'completed' | 'reported';
type History = Partial<Record<Mark, string[]>>;

/** By player; players of one account share their main player's. */
const historiesOf = table<History>('recommender-histories');
const mainPlayersOf = table<string>('recommender-main-players');

/**
 * Follows one link and no more, so the player it points to has to own its history itself.
 */
const ownerOf = (state: State, playerId: string) =>
  mainPlayersOf(state).get(playerId.toLowerCase()) ?? playerId.toLowerCase();

const historyOf = (state: State, playerId: string) => historiesOf(state).get(ownerOf(state, playerId)) ?? {};

/** Whether the player has asked not to be shown the book again. */
export const hasReported = (state: State, playerId: string, bookId: string) =>
  historyOf(state, playerId).reported?.includes(bookId) ?? false;

/**
 * The Set drops repeats and keeps the order of first marking: [a, b] with [b, c] added gives [a,
 * b, c]. The other marks are carried over unchanged.
 */
function addMarks(state: State, playerId: string, mark: Mark, bookIds: string[]) {
  const history = historyOf(state, playerId);
  const marked = [...new Set([...(history[mark] ?? []), ...bookIds])];
  historiesOf(state).set(ownerOf(state, playerId), { ...history, [mark]: marked });
}

const aboutBook = { playerId: id, bookUuid: id };

const marking =
  (mark: Mark) =>
  ({ state, body }: Call<{ playerId: string; bookUuid: string }>) => {
    // Stores the id from the book's record rather than the one sent, since the feed compares marks
    // with record ids.
    addMarks(state, body.playerId, mark, [bookOf(state, body.bookUuid).record.id]);
    return {};
  };

const allBooks = (state: State) =>
  catalogue(state).map(({ record }) => ({ book_uuid: record.id, tags: record.tags }));

const feedRequest = {
  playerId: id,
  preferredHashtags: z.array(text()).max(200).optional(),
  filterNsfw: z.boolean(),
};

const recommendations = {
  '/getFeed': checked(feedRequest, ({ state, body: { playerId, preferredHashtags = [], filterNsfw } }) => {
    const history = historyOf(state, playerId);
    const has = (mark: Mark, bookId: string) => history[mark]?.includes(bookId) ?? false;
    // Gives 2 for a completed book, 1 for one just seen, else 0. A book that is started but not
    // seen stays at 0.
    const rank = (bookId: string) => (has('completed', bookId) ? 2 : Number(has('seen', bookId)));
    const matches = (tags: string[]) => tags.filter(tag => preferredHashtags.includes(tag)).length;
    // Rank decides first and matching tags break ties, so an unseen book with no match still comes
    // before a seen one with three. Full ties keep the catalogue's order, as the sort is stable.
    const feed = allBooks(state)
      .filter(book => !has('reported', book.book_uuid) && !(filterNsfw && isSteamy(book)))
      .sort(
        (one, other) =>
          rank(one.book_uuid) - rank(other.book_uuid) || matches(other.tags) - matches(one.tags),
      );
    return { feed, apiVersion: '1', trackingData: { strategy: 'preferred_tags' } };
  }),

  '/setBookSeen': checked(aboutBook, marking('seen')),
  '/setBookStarted': checked(aboutBook, marking('started')),
  '/setBookCompleted': checked({ ...aboutBook, chapter: count }, marking('completed')),
  '/contentFlagging/reportBook': checked(aboutBook, marking('reported')),
  '/contentFlagging/reportBookWithReason': checked({ ...aboutBook, reason: text(1000) }, marking('reported')),

  '/associateMainPlayerId': checked({ playerId: id, mainPlayerId: id.nullish() }, ({ state, body }) => {
    const mainPlayerId = mainPlayerIdOf(state, body.playerId);
    if (!mainPlayerId || mainPlayerId !== body.mainPlayerId?.toLowerCase()) {
      throw new Refusal(403, { message: 'That is not the main player of this account' });
    }
    // Read before the link is set; afterwards this would return the main player's history, and the
    // player's own marks would not be merged.
    const own = historyOf(state, body.playerId);
    // Removes a link from the main player to another one, which would make ownerOf file the shared
    // marks elsewhere.
    mainPlayersOf(state).delete(mainPlayerId);
    mainPlayersOf(state).set(body.playerId.toLowerCase(), mainPlayerId);
    for (const [mark, bookIds] of Object.entries(own)) addMarks(state, mainPlayerId, mark as Mark, bookIds);
    return {};
  }),

  '/getBooksFilters': checked({ playerId: id }, ({ state, body }) => {
    const { started = [], seen = [], completed = [] } = historyOf(state, body.playerId);
    return { started, seen, completed };
  }),
} satisfies Handlers<RecommenderApi>;

const masterList = { 'GET /v1/single/all': ({ state }) => allBooks(state) } satisfies Handlers<MasterListApi>;

export const recommender = [
  serve<RecommenderApi>('/recommender-server/v1')(recommendations),
  serve<MasterListApi>('/recommender')(masterList),
];
