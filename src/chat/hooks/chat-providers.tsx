/*
 * Puts one mount's store and callbacks into the contexts that `useChatStore` and `useCallbacks`
 * read; outside it, both hooks return the contexts' empty defaults.
 */
import type { ReactNode } from 'react';
import type { ChatStore } from '../api/chat-store';
import { CallbacksContext, type ChatCallbacks, StoreContext } from './contexts';

interface ChatProvidersProps {
  store: ChatStore;
  callbacks: ChatCallbacks;
  children: ReactNode;
}

/** What one mount shares among its components. */
export const ChatProviders = ({ store, callbacks, children }: ChatProvidersProps) => (
  <StoreContext value={store}>
    <CallbacksContext value={callbacks}>{children}</CallbacksContext>
  </StoreContext>
);
