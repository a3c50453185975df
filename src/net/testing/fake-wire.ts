/*
 * Replaces the network beneath a real HttpClient with scripted answers, so that a test runs the
 * client's own code. Each request is recorded before its answer is picked, so even one that ends
 * in 'no connection' shows up in `requests`.
 */
import type { HttpPort, WireReply, WireRequest } from '../../platform/ports/http-port';
import { HttpClient, type SessionKeeper } from '../http-client';

/**
 * Anything that doesn't open with a brace is read as a form: 'a=1&b=x' gives { a: '1', b: 'x' }.
 */
const read = (text: string) =>
  text.startsWith('{') ? JSON.parse(text) : Object.fromEntries(new URLSearchParams(text));

type Answer =
  { status?: number; body?: unknown; text?: string; headers?: WireReply['headers'] } | 'no connection';

/** A server at the other end of the wire for tests: gives the next answer, then the last one again. */
export function fakeWire(...answers: Answer[]) {
  const requests: (Omit<WireRequest, 'body'> & { body: Record<string, unknown> })[] = [];
  const transport: HttpPort = async request => {
    requests.push({ ...request, body: typeof request.body === 'string' ? read(request.body) : request.body });
    // With no answers at all, the empty object becomes a 200 whose text is '{}'.
    const answer = (answers.length > 1 ? answers.shift() : answers[0]) ?? {};
    if (answer === 'no connection') throw new TypeError('Failed to fetch');
    const { status = 200, body = {}, text = JSON.stringify(body), headers = {} } = answer;
    return { status, text, headers: { 'content-type': 'application/json', ...headers } };
  };
  return {
    requests,
    // Changes the array in place, because the transport reads this same one.
    answer: (...next: Answer[]) => answers.splice(0, answers.length, ...next),
    client: (session?: SessionKeeper) => new HttpClient({ transport, session }),
  };
}
