/*
 * Runs `fetchJson` against a local server whose path picks the answer: none, a 404, plain text, or
 * the requested URL as JSON. Failures are told apart by their status.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { fetchJson } from './fetch-json';

const server = createServer(({ url = '' }, response) => {
  if (url.startsWith('/slow')) return;
  if (url.startsWith('/missing')) response.statusCode = 404;
  response.end(url.startsWith('/text') ? 'no JSON' : JSON.stringify({ url }));
});
let host = '';

beforeAll(async () => {
  // Port 0 lets the system choose a free port, which is read back below.
  await new Promise<void>(resolve => server.listen(0, resolve));
  host = `http://localhost:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  // The requests to `/slow` are never answered, and `close` alone would wait for their
  // connections.
  server.closeAllConnections();
  server.close();
});

test('only JSON with a 2xx status counts', async () => {
  expect(await fetchJson(`${host}/a?b=1`, { stamp: true })).toEqual({
    url: expect.stringMatching(/^\/a\?b=1&t=\d+$/),
  });
  await expect(fetchJson(`${host}/missing`)).rejects.toMatchObject({ status: 404 });
  await expect(fetchJson(`${host}/text`)).rejects.toMatchObject({ status: 200 });
});

test('a request ends in time, or when its caller gives up', async () => {
  await expect(fetchJson(`${host}/slow`, { timeout: 20 })).rejects.toMatchObject({ status: 0 });
  const given = new AbortController();
  // The expectation is attached before the abort, so the rejection never goes unhandled.
  const answer = expect(fetchJson(`${host}/slow`, { signal: given.signal })).rejects.toMatchObject({
    status: 0,
  });
  given.abort();
  await answer;
});
