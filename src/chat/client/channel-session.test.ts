/*
 * Sends a quoting reply that the service refuses, then reads the draft back: the text must return
 * under the channel's id, while the quote survives a 429 but not a 404.
 */
import { expect, it, vi } from 'vitest';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { ChatFailure } from '../../platform/ports/chat-port';
import { ChatStore } from '../api/chat-store';
import type { Channel } from './channel';
import { ChannelSession } from './channel-session';

it.each([
  { status: 404, isQuoted: false },
  { status: 429, isQuoted: true },
])('gives a reply back after a refusal with $status, with its quote: $isQuoted', async refusal => {
  // The send registers a pagehide listener on window, and a bare EventTarget is enough for that.
  vi.stubGlobal('window', new EventTarget());
  const ask = () => Promise.reject(new ChatFailure(refusal.status));
  // An id for each status keeps the cases' draft keys apart.
  const id = `refusing-with-${refusal.status}`;
  const channel = { id, cid: `public:${id}`, client: { ask }, data: {} } as unknown as Channel;
  const session = new ChannelSession(channel, new ChatStore(), async () => undefined);
  const quoted = { id: 'question' } as ChatMessage;
  expect(await session.doSendMessageRequest({ text: 'An answer', mentioned: [], quoted })).toBe(false);
  expect(session.store.getEditMessageTextByChannel(id)).toBe('An answer');
  expect(session.getQuoted() !== undefined).toBe(refusal.isQuoted);
});
