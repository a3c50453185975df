/*
 * Holds two hooks that act on a message list without drawing anything. One moves the list to a
 * particular message when it opens or a link asks for it; the other switches the store's
 * `channelLayout` between hidden and small as messages come and stop.
 */
import { useEffect } from 'react';
import { Scope } from '../../core/scope';
import { ChatChannelLayout } from '../api/tables';
import { useChatStore, useSession } from '../hooks/contexts';

const FADE_MS = 5000;
const SETTLE_MS = 600;

/** Jumps to the message that a link asks for, or else, once, to the first unread one. */
export function useJumps(isThread: boolean) {
  const store = useChatStore();
  const session = useSession();
  // A thread's list leaves the link's target alone, so that just the channel's list acts on it.
  const wanted = isThread ? undefined : store.messageToShow;

  useEffect(() => {
    if (!wanted) return;
    // The request is cleared after success and failure alike, but only if it is still the same
    // one, so a newer request made meanwhile survives.
    session
      .jumpToMessage(wanted.id, wanted.parentId)
      .then(
        () => console.log('jumpToMessage success'),
        error => console.error('jumpToMessage error', error),
      )
      .finally(() => store.messageToShow === wanted && store.clearMessageToShow());
  }, [wanted, session, store]);

  useEffect(() => {
    const { client, channel, list } = session;
    const unread = store.getUnreadMessagesByChannelId(channel.id);
    // The target of a link goes first; otherwise both effects would move the same list.
    if (store.messageToShow || !client.user || unread === 0) return;
    const jump = async () => {
      // With 3 unread messages the offset is 2, which skips two and takes the third. That is the
      // first unread one as long as the answer runs from newest to oldest.
      const [message] = (
        await client.ask('queryMessages', { cid: channel.cid, offset: unread - 1, limit: 1 })
      ).messages;
      if (!message) throw new Error('There is no such message');
      await list.jumpToMessage(message.id);
      console.log('[CT][MessageList] jumpToFirstUnreadMessage success', message);
    };
    jump().catch(error => console.error('searchMessages error', error));
  }, [session, store]);
}

/** The small live chat hides after a quiet spell, and comes back with the next message. */
export function useMessageListFadeDebounced(scrollToBottom: () => void) {
  const store = useChatStore();
  const { channel } = useSession();
  const layout = store.channelLayout;

  useEffect(() => {
    const scope = new Scope();
    let stopFading = () => {};
    // Each call cancels the countdown before it: messages at 0 and 3 seconds hide the chat at 8.
    const fadeSoon = () => {
      stopFading();
      stopFading = scope.after(FADE_MS, () => {
        store.set({ channelLayout: ChatChannelLayout.Hidden });
      });
    };
    const onMessage = () => {
      // `layout` is the value from this run of the effect. A message to a hidden chat only brings
      // it back; the changed layout then runs the effect again, and that run starts the countdown.
      if (layout === ChatChannelLayout.Hidden) store.set({ channelLayout: ChatChannelLayout.Small });
      if (layout === ChatChannelLayout.Small) fadeSoon();
    };
    scope.add(channel.on(['message.new'], onMessage));
    if (layout === ChatChannelLayout.Small) {
      fadeSoon();
      scope.after(SETTLE_MS, scrollToBottom);
    }
    return () => scope.end();
  }, [layout, channel, store, scrollToBottom]);
}
