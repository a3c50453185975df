import type { EngineEvent } from '../../contracts/engine/accounts';
import type { EngineApi } from '../../contracts/engine/engine-api';
import type { Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';

/** `imageUrl` is kept as a path, since the stand-in answers under several addresses. */
export const engineEventsOf = table<EngineEvent>('engine-events');

/** Events that the maker runs, ended ones included: the app picks the running ones. */
export const engineEvents: Pick<Handlers<EngineApi>, 'GET /v1/getEvents'> = {
  'GET /v1/getEvents': ({ state, address }) => ({
    success: true,
    events: engineEventsOf(state)
      .find()
      .map(event => ({ ...event, imageUrl: address + event.imageUrl })),
  }),
};
