import { io } from 'socket.io-client';
import type { ChatEvent } from '../../../contracts/hosted-chat';
import { type ChatConnection, ChatFailure, type ChatPort } from '../ports/chat-port';

const RETRY_MS = 2000;

/** The hosted chat as the local servers offer it: Socket.IO, with long polling where no socket opens. */
export const simulatedChat: ChatPort = ({ apiKey, token, renewToken, timeout, onEvent }) =>
  new Promise((resolve, reject) => {
    const socket = io({
      path: '/chat/socket.io',
      auth: { apiKey, token },
      transports: ['websocket', 'polling'],
      tryAllTransports: true,
      forceNew: true,
      reconnectionDelayMax: RETRY_MS,
    });
    // The socket itself notices a lost network only after half a minute, and its return after a pause. It connects again
    // by itself, also without a network where the servers run on the same machine.
    const closing = new AbortController();
    const { signal } = closing;
    window.addEventListener('offline', () => socket.io.engine?.close(), { signal });
    window.addEventListener('online', () => socket.connected || socket.disconnect().connect(), { signal });
    const connection: ChatConnection = {
      async ask(name, request) {
        if (!navigator.onLine && !socket.connected) throw new ChatFailure(0);
        const answer = await socket
          .timeout(timeout)
          .emitWithAck(name as string, request)
          .catch(() => ({ error: { status: 0 } }));
        if (answer.error) throw new ChatFailure(answer.error.status, answer.error.message);
        return answer;
      },
      close() {
        clearTimeout(timer);
        closing.abort();
        socket.off().disconnect();
      },
    };
    const giveUp = () => {
      connection.close();
      reject(new ChatFailure(0));
    };
    let timer = setTimeout(giveUp, timeout);
    let hasConnected = false;

    socket.on('event', (event: ChatEvent) => {
      onEvent(event);
      if (hasConnected) return;
      hasConnected = true;
      clearTimeout(timer);
      resolve(connection);
    });
    socket.on('disconnect', () => onEvent({ type: 'connection.changed', online: false }));
    const renew = async () => {
      const renewed = await renewToken?.().catch(() => undefined);
      if (renewed) socket.auth = { apiKey, token: renewed };
      if (!signal.aborted) socket.connect();
    };
    socket.on('connect_error', ({ message }) => {
      if (!hasConnected) giveUp();
      // Socket.IO stops trying once a server has turned it away.
      else if (!socket.active)
        timer = setTimeout(() => (message.endsWith('401') ? void renew() : socket.connect()), RETRY_MS);
    });
  });
