import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { getCodeTextFromMessage, isCommandSuccessful } from '../api/utilities';
import type { Channel } from '../client/channel';
import { ChannelSession } from '../client/channel-session';
import { SessionContext, useCallbacks, useChatStore, useSession } from '../hooks/contexts';

/** Tells the reason of each refused message once: in the app's dialog, or else as a notice of the list. */
const MessageFailures = observer(() => {
  const session = useSession();
  const store = useChatStore();
  const { showMessageDialog } = useCallbacks();
  const [failure] = session.failures;
  useEffect(() => {
    if (!failure) return;
    const text = getCodeTextFromMessage(failure, store.chatConfig?.codeMessages) ?? '';
    if (!showMessageDialog)
      session.addNotification(text, isCommandSuccessful(failure.code) ? 'success' : 'error');
    void Promise.allSettled([showMessageDialog?.(text)]).then(() => {
      session.failures = session.failures.filter(other => other !== failure);
    });
  }, [failure, session, store, showMessageDialog]);
  return null;
});

/** Keeps a channel open for its children. Give it the channel's `cid` as its key. */
export function ChannelContainer({ channel, children }: { channel: Channel; children: ReactNode }) {
  const store = useChatStore();
  const [session] = useState(() => new ChannelSession(channel, store));
  // Before the children's effects, whose jumps wait for the first page.
  useLayoutEffect(() => session.start(), [session]);
  return (
    <SessionContext value={session}>
      {children}
      <MessageFailures />
    </SessionContext>
  );
}
