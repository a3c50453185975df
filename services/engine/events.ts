import type { EngineApi } from '../../contracts/engine/engine-api';
import type { Handlers } from '../plumbing/framework';

/** Events that the maker runs; the sample world has none. */
export const engineEvents: Pick<Handlers<EngineApi>, 'GET /v1/getEvents'> = {
  'GET /v1/getEvents': () => ({ success: true, events: [] }),
};
