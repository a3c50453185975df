/*
 * Serves the JSON files of an episode; the ending of the file name chooses between its whole
 * content, its characters and its ranks.
 */
import type { EpisodeFilesApi } from '../../contracts/engine/catalogue';
import { episodeOf } from '../catalogue';
import { type Handlers, Refusal, type Service, serve } from '../plumbing/framework';

/**
 * The lazy group leaves the ending to the second one: "uuid-ab-characters.json" gives "ab" and
 * "-characters".
 */
const NAME = /^uuid-(.+?)(-characters|-performance-ranks)?\.json$/;

const files = {
  'GET /:file': ({ state, params }) => {
    const [, name, kind] = NAME.exec(params.file ?? '') ?? [];
    const { content, ranks } = episodeOf(state, name);
    if (!kind) return content;
    if (kind === '-characters') return content.characters;
    if (!Object.keys(ranks).length) throw new Refusal(404, { message: 'The episode has no ranks' });
    return ranks;
  },
} satisfies Handlers<EpisodeFilesApi>;

/** The host of the files of published episodes. */
export const episodes: Service = serve<EpisodeFilesApi>('/episodes')(files);
