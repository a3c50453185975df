import type { EpisodeAbTest } from './story-content';

export interface AbTestsApi {
  /** The cohorts of the player whom the engine token names. */
  'GET /user/getTestValues': {
    request: undefined;
    answer: { ok: boolean; error?: string; tests?: EpisodeAbTest[] };
  };
}
