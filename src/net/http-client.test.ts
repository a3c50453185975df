/*
 * Checks that `HttpClient.send` stops at its time limit when the transport settles only on abort.
 * The 10 ms cover all three tries together, so one send is all there is.
 */
import { expect, test, vi } from 'vitest';
import type { WireRequest } from '../platform/ports/http-port';
import { HttpClient, type HttpRequest } from './http-client';

// With a signal of its own, the request runs on a combined one; the limit must end both kinds.
test.each<[string, HttpRequest]>([
  ['a request', {}],
  ['one that can be cancelled', { signal: new AbortController().signal }],
])('%s is given up when the server hangs, not sent again', async (_, request) => {
  const transport = vi.fn(
    ({ signal }: WireRequest) =>
      new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason))),
  );
  const asked = new HttpClient({ transport }).send('http://engine', { ...request, timeout: 10, tries: 3 });
  await expect(asked).rejects.toMatchObject({ status: 0, errorCode: 'no_answer' });
  expect(transport).toHaveBeenCalledOnce();
});
