/*
 * Reports opened channels and read messages, to the chat API and to the app's analytics callback.
 * The memo keeps the returned object the same between renders, which lets effects such as the one
 * in `useSearchAndShowMessage` depend on it.
 */
import { useMemo } from 'react';
import { chatApi } from '../api/chat-api';
import { getReadMessageData } from '../api/utilities';
import type { Channel } from '../client/channel';
import { useCallbacks, useChatStore } from './contexts';

/** What our own server and the analytics hear when a channel is opened. */
export function useOpenReport() {
  const store = useChatStore();
  const { sendAnalyticsEvent } = useCallbacks();
  return useMemo(() => {
    /** Never fails. */
    const markRead = async (channelId: string) => {
      const token = store.userToken;
      // Without a user token nothing is sent, and a failed request is swallowed, so callers
      // needn't handle errors.
      if (token)
        await chatApi.updateReadMessageTimestamp(token, channelId, new Date()).catch(() => undefined);
    };
    return {
      markRead,
      opened(channelId: string) {
        void markRead(channelId);
        sendAnalyticsEvent?.('chat_opened_channel', {}, { channel_id: channelId });
      },
      readMessages({ lastMessage, unreadCount }: Channel) {
        // A channel without messages, or with an unread count of 0, sends no event.
        if (lastMessage && unreadCount > 0)
          sendAnalyticsEvent?.('chat_read_message', {}, getReadMessageData(lastMessage, unreadCount));
      },
    };
  }, [store, sendAnalyticsEvent]);
}
