/*
 * Resolves a link to a message or channel once the client has a user. The result goes two ways:
 * the store receives what to show, and the caller receives the channel, and the message if there
 * is one, as `found`. On the way the opening is reported through `useOpenReport`. Each search
 * checks `isStale` after a wait, so a link that has since changed can't overwrite the newer one.
 */
import { useEffect, useState } from 'react';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { writeToLog } from '../api/utilities';
import type { Channel } from '../client/channel';
import type { ChatClient } from '../client/chat-client';
import { useChatStore } from './contexts';
import { useOpenReport } from './use-open-report';

/**
 * The channel is only looked up here: the query neither watches it nor asks for its state or
 * presence.
 */
const LOOK_ONLY = { watch: false, presence: false, state: false, limit: 1 };

const log = (text: string) => writeToLog(`[CT] useSearchAndShowMessage ${text}`);

/** Finds the message, or else the channel, that a link names, and asks the store to show it. */
export function useSearchAndShowMessage(client?: ChatClient, messageId?: string, channelId?: string) {
  const store = useChatStore();
  const report = useOpenReport();
  const [found, setFound] = useState<{ channel?: Channel; message?: ChatMessage }>({});

  useEffect(() => {
    if (!client?.user) return;
    // Limits the message search to channels that the user belongs to.
    const members = { $in: [client.user.id] };
    let isStale = false;

    const searchByMessage = async (id: string) => {
      const [result] = (await client.ask('search', { id, channels: { members } })).results;
      if (isStale) return;
      if (!result) return log('searchByMessage: no messages found');
      const { message } = result;
      if (!message?.channel) return log('searchByMessage: no message or channel');
      report.opened(message.channel.id);
      // The search result names the channel, but the unread count and last message that
      // `readMessages` needs come from this query.
      const [channel] = await client.queryChannels({
        filters: { id: message.channel.id },
        options: LOOK_ONLY,
      });
      if (isStale) return;
      if (channel) {
        report.readMessages(channel);
        setFound({ channel, message });
      }
      // Runs even when the channel query came back empty, because the search result already says
      // enough to show the message.
      store.set({
        messageToShow: { id: message.id, parentId: message.parent_id },
        channelToShow: message.channel,
      });
    };

    const searchByChannel = async (id: string) => {
      // The id must match, and besides that the channel must be public, a livestream, or one with
      // the user among its members.
      const filters = { $or: [{ type: { $in: ['public', 'livestream'] } }, { members }], id };
      const [channel] = await client.queryChannels({ filters, options: LOOK_ONLY });
      if (isStale) return;
      if (!channel) return log('searchByChannel: no channels found');
      report.opened(channel.id);
      report.readMessages(channel);
      // Clears a message left from an earlier link, which would otherwise stay requested beside
      // this channel.
      store.set({ messageToShow: undefined, channelToShow: { id: channel.id, type: channel.type } });
      setFound({ channel });
    };

    const failure = (what: string) => (error: unknown) =>
      isStale || console.error(`Error while searching ${what}`, error);
    // When a link names both, the message wins and `channelId` isn't used, even if the message
    // isn't found.
    if (messageId) searchByMessage(messageId).catch(failure('message'));
    else if (channelId) searchByChannel(channelId).catch(failure('channel'));
    return () => {
      isStale = true;
    };
  }, [client, messageId, channelId, store, report]);

  return found;
}
