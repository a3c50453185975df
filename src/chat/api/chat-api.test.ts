import { expect, it, vi } from 'vitest';
import { chatApi } from './chat-api';

it('asks the group-chat server with cookies, also where it has another origin', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({ config: {} }));
  await chatApi.fetchConfig();
  expect(fetch.mock.lastCall?.[1]?.credentials).toBe('include');
});
