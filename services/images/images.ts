import type { StaticCatalogueApi } from '../../contracts/engine/catalogue';
import { bookOf, episodeOf } from '../catalogue';
import { libraryFiles } from '../library-files';
import { storedPictures } from '../pictures';
import { type Call, type Handlers, type Service, serve } from '../plumbing/framework';
import { sampleLibrary } from '../sample-library';

const catalogue = {
  'GET /v1/single/:book': ({ state, params }) => bookOf(state, params.book).record,
  'GET /v1/getStoryInfo/:book': ({ state, params }) => bookOf(state, params.book).info,
  'GET /v1/getEpisodeList/:book': ({ state, params }) =>
    bookOf(state, params.book).episodes.map(({ entry }) => entry),
  'GET /v1/getCharacters/:book': ({ state, params }) => bookOf(state, params.book).characters,
  'GET /v1/getStoryVariables/:book': ({ state, params }) => bookOf(state, params.book).blueprint,
  'GET /v1/getEpisodeInfo/:episode': ({ state, params }) => episodeOf(state, params.episode).info,
  'GET /v1/getEpisodeContent/:episode': ({ state, params }) => episodeOf(state, params.episode).content,
  'GET /v1/hiderevenuesplit.json': () => [],
} satisfies Handlers<StaticCatalogueApi>;

const coverFiles = libraryFiles('scenery', 'covers');

const covers = {
  'GET /uploads/:picture': storedPictures['GET /:picture'],
  'GET /covers/*': (call: Call) => {
    // Drafts and books that were kept before these covers became WebPs name JPEGs.
    const file = call.params['*']?.replace(/(-portrait-(small|medium))\.jpg$/, '$1.webp') ?? '';
    return coverFiles({ ...call, params: { '*': file } });
  },
};

/** The story engine's host for pictures and published records. A feature adds its family of handlers. */
export function images(): Service {
  // A library with faults stops the start.
  sampleLibrary();
  return serve<StaticCatalogueApi>('/images')(catalogue, covers);
}
