/*
 * Runs the chat client against real servers held in memory and plays a lost and regained network
 * to it. One EventTarget stands in for the window: the test sends the network events through it,
 * and the chat's events come back on it.
 */
import { onTestFinished, test, vi } from 'vitest';
import { chatToken } from '../../../services/chat/people';
import { startServices } from '../../../services/plumbing/start';
import { wirePlayer } from '../../../services/testing/wire-player';
import { simulatedChat } from './simulated-chat';

test('the chat is back with the network, without a pause', async () => {
  const servers = await startServices({ state: 'memory' });
  onTestFinished(() => servers.stop());
  const { accountId: id } = await wirePlayer(servers, 'reader');
  const page = new EventTarget();
  vi.stubGlobal('window', page);
  vi.stubGlobal('location', new URL(servers.address));
  // No timer of the socket's own runs.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());

  const next = (type: string) => new Promise(resolve => page.addEventListener(type, resolve, { once: true }));
  const chat = await simulatedChat({
    ...{ apiKey: '', user: { id }, token: chatToken(servers.state, id), timeout: 60_000 },
    onEvent: ({ type }) => page.dispatchEvent(new Event(type)),
  });
  onTestFinished(() => chat.close());
  for (const [line, event] of [
    ['offline', 'connection.changed'],
    ['online', 'connection.ok'],
  ] as const) {
    // The wait starts before the network event goes out, since the chat may answer while that
    // event is still being dispatched.
    const heard = next(event);
    page.dispatchEvent(new Event(line));
    await heard;
  }
});
