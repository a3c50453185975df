/*
 * Lays the window of one thread over its channel: a header, the list of replies under their parent
 * message, and an input that sends to that parent. The close button and a swipe to the right share
 * the `close` of the sliding layer, which is given `session.closeThread()` to call.
 */
import { observer } from 'mobx-react-lite';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { classNames } from '../../package/kit/utilities/class-names';
import type { MessageWindow } from '../client/message-window';
import { MessageInput } from '../composer/message-input';
import { useChatStore, useSession } from '../hooks/contexts';
import { useSwipe } from '../hooks/use-gestures';
import { useSlidingLayer } from '../hooks/use-layer';
import { IconButton } from '../parts';
import { MessageList } from './message-list';
import { repliesText } from './message-parts';
import { MessageSimple } from './message-rows';

/**
 * Zero or missing replies give `null`, because React would print a bare 0.
 */
const ThreadHead = ({ parent }: { parent: ChatMessage }) => (
  <div className="chat-thread__head">
    <MessageSimple message={parent} isThreadHead />
    {parent.reply_count ? <p className="chat-thread__start">{repliesText(parent.reply_count)}</p> : null}
  </div>
);

/** The replies to one message, over its channel. */
export const Thread = observer(({ thread }: { thread: MessageWindow }) => {
  const session = useSession();
  // The layer and the input get the same flag, so they agree on who handles the focus.
  const focus = useChatStore().willMessageInputFocused;
  const { ref, isVisible, close } = useSlidingLayer(() => session.closeThread(), { leavesFocus: focus });
  // The window passed in must belong to a thread: without a parent, reading `parent.id` below
  // would throw.
  const parent = thread.parent!;
  return (
    <div
      ref={ref}
      className={classNames('group-chat__window chat-thread', isVisible && 'visible')}
      {...useSwipe({ right: close })}
    >
      <header className="group-chat__header">
        <div className="group-chat__header-texts">
          <h2>Thread</h2>
          <p dir="auto">{session.channel.display.title}</p>
        </div>
        <IconButton icon="close" label="Close thread" onClick={close} />
      </header>
      <MessageList list={thread} head={<ThreadHead parent={parent} />} />
      <MessageInput sendKey="enter" parentId={parent.id} focus={focus} />
    </div>
  );
});
