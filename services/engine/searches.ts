/*
 * Answers the catalogue's searches by title, episode title, tag, author and prompt. Searches start
 * from `booksFor`, which applies the reader's own filter, narrow that list further, and then
 * reduce it to ids or templates. Where a search is paged, `page` comes last, so that offsets count
 * matches and not books of the library. Lookups of one named book go through `bookOf` instead and
 * ignore the filter.
 */
import { z } from 'zod';
import type { BookTemplate, CatalogueQueriesApi } from '../../contracts/engine/catalogue';
import { nameKey } from '../../contracts/game-server/player-name';
import type { BookRecord } from '../../contracts/story-content';
import type { LibraryBook } from '../../library/compiler/load-library';
import { tagGroups } from '../../library/tags';
import { bookOf, catalogue } from '../catalogue';
import { parse, text } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import { TEMPLATE_TERMS } from './authoring/documents';

/**
 * Every parameter may be missing, and numbers arrive as text; the handlers convert them where they
 * use them.
 */
const searchQuery = z
  .object({
    search: text(),
    /** A parameter that comes once is no list. */
    tags: z.union([text(), z.array(text())]),
    story: text(),
    authorId: text(),
    offset: text(),
    limit: text(),
    filterNsfw: text(),
  })
  .partial();
type Query = z.output<typeof searchQuery>;

const queryOf = (call: Call) => parse(searchQuery, call.query);
/**
 * Gathered once, when the module loads, from the tags marked `nsfw` in whichever group they stand.
 */
const STEAMY_TAGS = Object.values(tagGroups).flatMap(({ tags }) =>
  tags.filter(({ nsfw }) => nsfw).map(({ title }) => title),
);

export const isSteamy = ({ tags }: { tags: string[] }) => tags.some(tag => STEAMY_TAGS.includes(tag));

/** The library without what this reader hides. */
function booksFor(call: Call) {
  // Only the exact text "true" hides books; a missing parameter or another value shows them all.
  const isFiltered = queryOf(call).filterNsfw === 'true';
  return catalogue(call.state).filter(({ record }) => !(isFiltered && isSteamy(record)));
}

const idsOf = (books: LibraryBook[]) => books.map(({ record }) => record.id);
const authorsOf = ({ author, coAuthors }: BookRecord) => [author, ...coAuthors].map(({ id }) => id);

/** Whether every word stands somewhere in the text, also where a keyboard has other apostrophes than the cover. */
const matches = (text: string, { search = '' }: Query) =>
  nameKey(search)
    .split(' ')
    .every(word => nameKey(text).includes(word));

/** A limit of 0 is none. */
function page<Item>(items: Item[], { offset, limit }: Query) {
  // A missing or unreadable offset becomes NaN and then 0. Offset "20" with limit "10" gives
  // `slice(20, 30)`; without a limit the slice runs to the end.
  const start = Number(offset) || 0;
  return items.slice(start, Number(limit) ? start + Number(limit) : undefined);
}

/**
 * Exclusive access depends on `exclusiveTo` being there, not on its length: an empty list still
 * counts as exclusive, with the author as the one user. The spread makes a new object, so the
 * added fields don't end up on the library's record.
 */
export const toTemplate = ({ record, royalty, exclusiveTo }: LibraryBook): BookTemplate => ({
  ...record,
  spinOffRevenue: royalty > 0,
  spinOffRevenueShare: royalty,
  exclusiveAccess: exclusiveTo !== undefined,
  users: [
    { id: record.author.id, story_role: 'author' },
    ...(exclusiveTo ?? []).map(id => ({ id, story_role: 'exclusive-access' })),
  ],
  permissionModifiers: { prompt: { requireLegal: record.promptRequireLegal ? [TEMPLATE_TERMS.uuid] : [] } },
});

/** Finds books. */
export const searches = {
  'GET /v1/searchByStoryTitle': call => {
    const query = queryOf(call);
    return {
      uuids: page(idsOf(booksFor(call).filter(({ record }) => matches(record.title, query))), query),
    };
  },

  'GET /v1/searchByEpisodeTitle': call => {
    const query = queryOf(call);
    const found = booksFor(call).flatMap(({ record, episodes }) => {
      // A book gives one result for each matching episode id and none without a match, so the
      // paging below counts episodes.
      const ids = episodes.filter(({ entry }) => matches(entry.title, query)).map(({ entry }) => entry.id);
      // Variants of one episode count once.
      return [...new Set(ids)].map(episodeUuid => ({ storyUuid: record.id, episodeUuid }));
    });
    return { uuids: page(found, query) };
  },

  'GET /v1/getStoryIdsByTags': call => {
    // One tag "a" and a list ["a"] both become ["a"]. One shared tag is enough here, and no tags
    // at all find nothing.
    const tags = [queryOf(call).tags ?? []].flat();
    return idsOf(booksFor(call).filter(({ record }) => tags.some(tag => record.tags.includes(tag))));
  },

  'GET /v1/getGroupedBookTags': () => ({ tagGroups }),

  'GET /v1/getStoryIdsByAuthorId': call => {
    // A missing or unreadable id becomes NaN, which equals no author's id, so the list comes out
    // empty.
    const authorId = Number(queryOf(call).authorId);
    return idsOf(booksFor(call).filter(({ record }) => authorsOf(record).includes(authorId)));
  },

  'GET /v1/getAuthorStoryIds': call => {
    // The story named here is among the results too, as it shares its own authors, unless the
    // reader's filter hides it.
    const authors = authorsOf(bookOf(call.state, queryOf(call).story).record);
    return idsOf(booksFor(call).filter(({ record }) => authorsOf(record).some(id => authors.includes(id))));
  },

  'GET /v1/getContestEntryIds': call => {
    const { record, spinOffOf } = bookOf(call.state, queryOf(call).story);
    // A prompt stands for itself, another book for the prompt it was spun off from. A book that is
    // neither has no contest and gets an empty list.
    const uuid = record.isPrompt ? record.id : spinOffOf;
    if (!uuid) return { results: [] };
    return {
      results: idsOf(booksFor(call).filter(book => book.spinOffOf === uuid)),
      promptBook: { uuid, templateId: uuid },
    };
  },

  'GET /v1/books/:book/prompt': ({ state, params }) => {
    const { record, spinOffOf } = bookOf(state, params.book);
    // The prompt is judged by its own tags, so its `nsfw` can differ from the book's.
    const promptBook = spinOffOf
      ? { uuid: spinOffOf, nsfw: isSteamy(bookOf(state, spinOffOf).record) }
      : null;
    return { promptBook, hasPrompt: promptBook !== null, nsfw: isSteamy(record) };
  },

  'GET /v2/getStoriesByTags': call => {
    const query = queryOf(call);
    // Here a book needs all the tags. With none given, `every` holds for each book and the title
    // alone decides.
    const tags = [query.tags ?? []].flat();
    const found = booksFor(call).filter(
      ({ record }) => tags.every(tag => record.tags.includes(tag)) && matches(record.title, query),
    );
    // The total is taken before paging: 25 matches with offset 20 and limit 10 give 5 results and
    // a `totalCount` of 25.
    return { success: true, results: page(idsOf(found), query), totalCount: found.length };
  },

  'GET /v2/getPromptsForUser': call => {
    const query = queryOf(call);
    // A book of several episodes can’t be rewritten on the phone.
    const found = booksFor(call).filter(
      ({ record, episodes }) => record.isPrompt && episodes.length < 2 && matches(record.title, query),
    );
    return { results: page(found.map(toTemplate), query), totalCount: found.length };
  },
} satisfies Handlers<CatalogueQueriesApi>;
