/*
 * Ties the chat store, the active channel and the unread badges together for the channel list, and
 * returns the query parameters the list needs. A channel requested in the store becomes the active
 * one; closing it clears its badge and reports it read. Badges are fetched only while no channel
 * is open, and each fetch first waits for that report.
 */
import { useEffect, useRef } from 'react';
import { Scope } from '../../core/scope';
import { platform } from '../../platform/platform';
import { chatApi } from '../api/chat-api';
import { writeToLog } from '../api/utilities';
import { useCallbacks, useChat, useChatStore } from '../hooks/contexts';
import { useOpenReport } from '../hooks/use-open-report';

const BADGE_DELAY_MS = 2000;

/** Opens the channel that the store asks for, and keeps the app's header and the unread badges current. */
export function useChannelListWrapper() {
  const store = useChatStore();
  const report = useOpenReport();
  const { toggleScreenHeader } = useCallbacks();
  const { client, activeChannel, setActiveChannel } = useChat();
  const { channelToShow, userToken } = store;
  // Holds the read report of the channel closed last. React runs the old effects' cleanups before
  // the new effects, so the badge fetch after closing already finds it here; without the wait, the
  // counts could still include messages just read.
  const leaving = useRef(Promise.resolve());

  useEffect(() => {
    if (!channelToShow) return;
    store.set({ isChannelVisible: true });
    setActiveChannel(client.channel(channelToShow.type, channelToShow.id));
  }, [channelToShow, client, store, setActiveChannel]);

  useEffect(() => {
    toggleScreenHeader?.(!activeChannel);
    if (!activeChannel) return;
    // A channel that was deleted or hidden closes itself, just as the back button would.
    const stop = activeChannel.on(['channel.deleted', 'channel.hidden'], () => {
      store.set({ isChannelVisible: false });
      setActiveChannel(undefined);
    });
    return () => {
      stop();
      // What arrived while the channel was open has been read.
      store.set({ unreadMessages: { ...store.unreadMessages, [activeChannel.id]: 0 } });
      leaving.current = report.markRead(activeChannel.id);
    };
  }, [activeChannel, store, report, setActiveChannel, toggleScreenHeader]);

  // An app in the background may not come back.
  useEffect(
    () => activeChannel && platform.on('pause', () => void report.markRead(activeChannel.id)),
    [activeChannel, report],
  );

  useEffect(() => {
    // Opening a channel ends the scope, and with it the listeners and a fetch still waiting for
    // its delay.
    if (!userToken || activeChannel) return;
    const scope = new Scope();
    const fetchBadges = () =>
      leaving.current
        .then(() => chatApi.fetchUnreadMessages(userToken))
        .then(unreadMessages => store.set({ unreadMessages }))
        .catch(error => writeToLog('Error fetching unread messages', error));
    void fetchBadges();
    // A fetch that is already due will count this message too.
    let isDue = false;
    // Messages at 0, 0.5 and 1.9 seconds cause a single fetch at 2 seconds; one at 2.1 starts a
    // new delay.
    const fetchSoon = () => {
      if (isDue) return;
      isDue = true;
      scope.after(BADGE_DELAY_MS, () => {
        isDue = false;
        void fetchBadges();
      });
    };
    scope.add(client.on(['message.new', 'message.deleted'], fetchSoon));
    scope.add(client.on(['connection.recovered'], fetchBadges));
    return () => scope.end();
  }, [userToken, activeChannel, client, store]);

  return store.channelListParams;
}
