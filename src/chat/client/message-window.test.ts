/*
 * Pages a window back through 900 numbered messages and checks that a refresh leaves its start in
 * place.
 */
import { expect, it, vi } from 'vitest';
import type { ChatMessage, PageQuery } from '../../../contracts/hosted-chat';
import { MessageWindow } from './message-window';

it('keeps the place of somebody who reads far back when the line returns', async () => {
  const all = Array.from({ length: 900 }, (_, place) => ({ id: String(place) }) as ChatMessage);
  const fetchPage = async ({ id_gte, id_lt = String(all.length), limit }: PageQuery) => {
    const start = id_gte ? Number(id_gte) : Number(id_lt) - limit;
    const messages = all.slice(start, start + limit);
    return { messages, hasOlder: start > 0, hasNewer: start + limit < all.length };
  };
  const list = new MessageWindow(fetchPage, { most: 500, hasHistory: true });
  await list.jumpToLatestMessage();
  // From 800–899, four pages reach 400–899, which is the limit of 500; two more shift it to
  // 200–699. A refresh that asked for 600 would be cut to begin at 300.
  for (let page = 0; page < 6; page++) {
    list.loadMore();
    await vi.waitUntil(() => !list.isLoading);
  }
  await list.refresh();
  expect(list.loaded[0]?.id).toBe('200');
});
