/*
 * Checks the signature of an event query against an MD5 digest that Node computes from a
 * hand-sorted text, with the parameters given out of order.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { signedEventQuery } from './signed-event';

test('signs the parameters in the order of their keys, an absent value as empty text', () => {
  const query = new URLSearchParams(
    signedEventQuery({ screen: 'story', player_id: 'ab12', event: 'x', _a: null }),
  );
  const expected = createHash('md5').update('_aeventxplayer_idab12screenstory').digest('hex');
  expect(query.get('sig')).toBe(expected);
  expect(query.get('_a')).toBe('');
});
