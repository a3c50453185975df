import { expect, test, vi } from 'vitest';
import type { WireRequest } from '../platform/ports/http-port';
import { HttpClient } from './http-client';

test('a server that hangs is given up, not asked again', async () => {
  const transport = vi.fn(
    ({ signal }: WireRequest) =>
      new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason))),
  );
  const asked = new HttpClient({ transport }).send('http://engine', { timeout: 10, tries: 3 });
  await expect(asked).rejects.toMatchObject({ status: 0, errorCode: 'no_answer' });
  expect(transport).toHaveBeenCalledOnce();
});
