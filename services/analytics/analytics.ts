import { createHash } from 'node:crypto';
import { type Call, Refusal } from '../plumbing/framework';

/** The digest that belongs to an event's parameters. */
const signatureOf = (event: Call['query']) => {
  const text = Object.keys(event)
    .filter(key => key !== 'sig')
    .sort()
    .map(key => key + event[key])
    .join('');
  return createHash('md5').update(text).digest('hex');
};

/** Refuses every event whose signature doesn't fit. The log of requests shows them all. */
export const analytics = {
  'GET /event': ({ query }: Call) => {
    if (query.sig !== signatureOf(query)) throw new Refusal(400, { error: 'The signature does not fit.' });
    return {};
  },
};

/** Takes what the app reports of its failures; the log of requests shows it, too. */
export const errorReports = { 'POST /reports': () => ({}) };
