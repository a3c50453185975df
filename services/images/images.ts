import type { StaticCatalogueApi } from '../../contracts/engine/catalogue';
import { libraryFiles } from '../library-files';
import { type Handlers, type Service, service } from '../plumbing/framework';
import { bookOf, episodeOf, sampleLibrary } from '../sample-library';

const catalogue: Handlers<StaticCatalogueApi> = {
  'GET /v1/single/:book': ({ params }) => bookOf(params.book).record,
  'GET /v1/getStoryInfo/:book': ({ params }) => bookOf(params.book).info,
  'GET /v1/getEpisodeList/:book': ({ params }) => bookOf(params.book).episodes.map(({ entry }) => entry),
  'GET /v1/getCharacters/:book': ({ params }) => bookOf(params.book).characters,
  'GET /v1/getStoryVariables/:book': ({ params }) => bookOf(params.book).blueprint,
  'GET /v1/getEpisodeInfo/:episode': ({ params }) => episodeOf(params.episode).info,
  'GET /v1/getEpisodeContent/:episode': ({ params }) => episodeOf(params.episode).content,
  'GET /v1/hiderevenuesplit.json': () => [],
};

const covers = { 'GET /covers/*': libraryFiles('scenery', 'covers') };

/** The story engine's host for pictures and published records. A feature adds its family of handlers. */
export function images(): Service {
  // A library with faults stops the start.
  sampleLibrary();
  return service('/images', catalogue, covers);
}
