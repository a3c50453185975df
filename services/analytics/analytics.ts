import { createHash } from 'node:crypto';
import { type Call, Refusal } from '../framework';

const KEPT = 5000;

export type ReceivedEvent = Record<string, string>;

/** The digest that belongs to an event's parameters. */
const signatureOf = (event: ReceivedEvent) => {
  const text = Object.keys(event)
    .filter(key => key !== 'sig')
    .sort()
    .map(key => key + event[key])
    .join('');
  return createHash('md5').update(text).digest('hex');
};

/** Receives every event and refuses those whose signature doesn't fit. */
export const analytics = {
  'GET /event': ({ query, state }: Call) => {
    if (query.sig !== signatureOf(query)) throw new Refusal(400, { error: 'The signature does not fit.' });
    const events = state.collection<ReceivedEvent>('events');
    events.set(`${Date.now()}-${events.size}`, query);
    if (events.size > KEPT) events.delete(events.keys().next().value as string);
    return {};
  },
};
