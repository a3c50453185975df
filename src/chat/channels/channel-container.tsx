import { type ReactNode, useLayoutEffect, useState } from 'react';
import type { Channel } from '../client/channel';
import { ChannelSession } from '../client/channel-session';
import { SessionContext, useCallbacks, useChatStore } from '../hooks/contexts';

/** Keeps a channel open for its children. Give it the channel's `cid` as its key. */
export function ChannelContainer({ channel, children }: { channel: Channel; children: ReactNode }) {
  const store = useChatStore();
  const { showMessageDialog } = useCallbacks();
  const [session] = useState(() => new ChannelSession(channel, store, showMessageDialog));
  // Before the children's effects, whose jumps wait for the first page.
  useLayoutEffect(() => session.start(), [session]);
  return <SessionContext value={session}>{children}</SessionContext>;
}
