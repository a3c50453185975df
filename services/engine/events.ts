import type { EngineEvent } from '../../contracts/engine/accounts';
import type { EngineApi } from '../../contracts/engine/engine-api';
import type { EventCounterApi } from '../../contracts/event-counter';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';

/** `imageUrl` is kept as a path, since the stand-in answers under several addresses. */
export const engineEventsOf = table<EngineEvent>('engine-events');

/** Events that the maker runs, ended ones included: the app picks the running ones. */
export const engineEvents = {
  'GET /v1/getEvents': ({ state, address }) => ({
    success: true,
    events: engineEventsOf(state)
      .find()
      .map(event => ({ ...event, imageUrl: address + event.imageUrl })),
  }),

  'GET /v1/events/:event': ({ state, address, params }) => {
    const event = engineEventsOf(state).get(params.event ?? '');
    if (!event) throw new Refusal(404, { message: 'No such event' });
    return { ...event, imageUrl: address + event.imageUrl };
  },
} satisfies Handlers<EngineApi>;

/** The app only reads this counter, and nothing here raises it. */
export const eventCounter = {
  'GET /v1/ctaEventCounter/:event': () => ({ count: 0 }),
} satisfies Handlers<EventCounterApi>;
