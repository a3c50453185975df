import { useCallback, useEffect } from 'react';
import type { KeyboardVisibility } from '../../package/kit/hooks/keyboard-service';
import { getChannelListParams } from '../api/channel-groups';
import { chatApi } from '../api/chat-api';
import { writeToLog } from '../api/utilities';
import type { ChatClient } from '../client/chat-client';
import { useChatStore } from './contexts';

/** What both roots do: fetch the configuration, and keep the list's query. Returns the keyboard's listener. */
export function useChatRoot(client: ChatClient | undefined) {
  const store = useChatStore();

  useEffect(() => {
    chatApi.fetchConfig().then(
      config => {
        store.set({ chatConfig: config });
      },
      error => {
        store.set({ chatConfig: null });
        writeToLog('fetchConfig error', error);
      },
    );
  }, [store]);

  const user = client?.user;
  const visibleTypes = store.chatConfig?.visibleChannelTypes;
  useEffect(() => {
    const params = user && getChannelListParams(user, visibleTypes);
    // A configuration that arrives late mostly changes nothing, and then the list isn't loaded again.
    if (params && JSON.stringify(params) !== JSON.stringify(store.channelListParams))
      store.set({ channelListParams: params });
  }, [store, user, visibleTypes]);

  return useCallback(
    (visibility: KeyboardVisibility) => {
      store.set({ keyboardVisibility: visibility });
    },
    [store],
  );
}
