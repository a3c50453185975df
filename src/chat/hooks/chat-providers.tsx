import type { ReactNode } from 'react';
import type { ChatApi } from '../api/chat-api';
import type { ChatStore } from '../api/chat-store';
import { CallbacksContext, ChatApiContext, type ChatCallbacks, StoreContext } from './contexts';

interface ChatProvidersProps {
  store: ChatStore;
  api: ChatApi;
  callbacks: ChatCallbacks;
  children: ReactNode;
}

/** What one mount shares among its components. */
export const ChatProviders = ({ store, api, callbacks, children }: ChatProvidersProps) => (
  <StoreContext value={store}>
    <ChatApiContext value={api}>
      <CallbacksContext value={callbacks}>{children}</CallbacksContext>
    </ChatApiContext>
  </StoreContext>
);
