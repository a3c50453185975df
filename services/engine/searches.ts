import { z } from 'zod';
import type { BookTemplate, CatalogueQueriesApi } from '../../contracts/engine/catalogue';
import type { BookRecord } from '../../contracts/story-content';
import type { LibraryBook } from '../../library/compiler/load-library';
import { tagGroups } from '../../library/tags';
import { parse, text } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import { bookOf, sampleLibrary } from '../sample-library';

const searchQuery = z
  .object({
    search: text(),
    /** A parameter that comes once is no list. */
    tags: z.union([text(), z.array(text())]),
    story: text(),
    authorId: text(),
    offset: text(),
    limit: text(),
  })
  .partial();
type Query = z.output<typeof searchQuery>;

const queryOf = (call: Call) => parse(searchQuery, call.query);
const idsOf = (books: LibraryBook[]) => books.map(({ record }) => record.id);
const authorsOf = ({ author, coAuthors }: BookRecord) => [author, ...coAuthors].map(({ id }) => id);

/** Whether every word stands somewhere in the text. */
const matches = (text: string, { search = '' }: Query) =>
  search
    .toLowerCase()
    .split(/\s+/)
    .every(word => text.toLowerCase().includes(word));

/** A limit of 0 is none. */
function page<Item>(items: Item[], { offset, limit }: Query) {
  const start = Number(offset) || 0;
  return items.slice(start, Number(limit) ? start + Number(limit) : undefined);
}

/** Nobody owes the author anything for a spin-off. */
export const toTemplate = ({ record }: LibraryBook): BookTemplate => ({
  ...record,
  spinOffRevenue: false,
  spinOffRevenueShare: 0,
  exclusiveAccess: false,
  users: [{ id: record.author.id, story_role: 'author' }],
});

/** Finds books. No sample book is steamy, so the filter for those changes nothing. */
export const searches: Handlers<CatalogueQueriesApi> = {
  'GET /v1/searchByStoryTitle': call => {
    const query = queryOf(call);
    return {
      uuids: page(idsOf(sampleLibrary().filter(({ record }) => matches(record.title, query))), query),
    };
  },

  'GET /v1/searchByEpisodeTitle': call => {
    const query = queryOf(call);
    const found = sampleLibrary().flatMap(({ record, episodes }) => {
      const ids = episodes.filter(({ entry }) => matches(entry.title, query)).map(({ entry }) => entry.id);
      // Variants of one episode count once.
      return [...new Set(ids)].map(episodeUuid => ({ storyUuid: record.id, episodeUuid }));
    });
    return { uuids: page(found, query) };
  },

  'GET /v1/getStoryIdsByTags': call => {
    const tags = [queryOf(call).tags ?? []].flat();
    return idsOf(sampleLibrary().filter(({ record }) => tags.some(tag => record.tags.includes(tag))));
  },

  'GET /v1/getGroupedBookTags': () => ({ tagGroups }),

  'GET /v1/getStoryIdsByAuthorId': call => {
    const authorId = Number(queryOf(call).authorId);
    return idsOf(sampleLibrary().filter(({ record }) => authorsOf(record).includes(authorId)));
  },

  'GET /v1/getAuthorStoryIds': call => {
    const authors = authorsOf(bookOf(queryOf(call).story).record);
    return idsOf(sampleLibrary().filter(({ record }) => authorsOf(record).some(id => authors.includes(id))));
  },

  // Nobody has written from a sample template yet.
  'GET /v1/getContestEntryIds': call => {
    const { id, isPrompt } = bookOf(queryOf(call).story).record;
    return { results: [], ...(isPrompt && { promptBook: { uuid: id, templateId: id } }) };
  },

  'GET /v1/books/:book/prompt': ({ params }) => {
    bookOf(params.book);
    return { promptBook: null, hasPrompt: false, nsfw: false };
  },

  'GET /v2/getStoriesByTags': call => {
    const query = queryOf(call);
    const tags = [query.tags ?? []].flat();
    const found = sampleLibrary().filter(
      ({ record }) => tags.every(tag => record.tags.includes(tag)) && matches(record.title, query),
    );
    return { success: true, results: page(idsOf(found), query), totalCount: found.length };
  },

  'GET /v2/getPromptsForUser': call => {
    const query = queryOf(call);
    const found = sampleLibrary().filter(({ record }) => record.isPrompt && matches(record.title, query));
    return { results: page(found.map(toTemplate), query), totalCount: found.length };
  },
};
