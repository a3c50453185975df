import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

export type EventParameter = string | number | boolean | null | undefined;

/**
 * The query of an event for the analytics server, signed over the sorted parameters: each key directly
 * followed by its value, an absent value as the empty text.
 */
export function signedEventQuery(parameters: Record<string, EventParameter>): string {
  const texts = Object.entries(parameters).map(([key, value]) => [key, String(value ?? '')] as const);
  const signed = [...texts]
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .flat()
    .join('');
  const sig = bytesToHex(md5(utf8ToBytes(signed)));
  return new URLSearchParams([...texts.map(([key, value]) => [key, value]), ['sig', sig]]).toString();
}
