/*
 * Draws the parts that a message row is put together from: the text with its links and mentions, a
 * quoted message, the pictures and the delivery mark. Text is cut by `textPieces` first, and each
 * piece then becomes a bold name, a link or a plain string. Clicks on links and pictures don't
 * navigate by themselves but go through the chat's callback or `openBrowserLink`. The wording for
 * deleted messages and reply counts is exported, so that rows and thread heads use the same.
 */
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useMemo } from 'react';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { withoutGaps } from '../../core/text/without-gaps';
import { isBranchLinkUrl, nameOf } from '../api/utilities';
import type { Message } from '../client/message-window';
import { useCallbacks, useSession } from '../hooks/contexts';
import { ChatIcon } from '../icons';
import { openBrowserLink } from '../screens/chat-links';
import { textPieces } from './text-pieces';

export const DELETED_TEXT = 'This message was deleted...';
const READERS_NAMED = 5;

export const repliesText = (count: number) => (count === 1 ? '1 reply' : `${count} replies`);

export function MessageText({ message: { text, mentioned_users } }: { message: ChatMessage }) {
  const { openBranchLink } = useCallbacks();
  const pieces = useMemo(
    () => textPieces(withoutGaps(text), mentioned_users?.map(nameOf)),
    [text, mentioned_users],
  );
  const follow = (event: MouseEvent, href: string) => {
    // Without this the anchor's own `href` and `target` would open the address a second time.
    event.preventDefault();
    (openBranchLink && isBranchLinkUrl(href) ? openBranchLink : openBrowserLink)(href);
  };
  return (
    <p className="chat-message__text" dir="auto">
      {pieces.map(({ kind, text, start, href }) => {
        if (kind === 'mention')
          return (
            <b key={start} dir="auto">
              {text}
            </b>
          );
        // Plain strings need no key in React. Links and mentions use their start, which is unique
        // because pieces never overlap.
        if (!href) return text;
        return (
          <a
            key={start}
            href={href}
            target="_blank"
            rel="noopener noreferrer"
            draggable={false}
            onClick={event => follow(event, href)}
          >
            {text}
          </a>
        );
      })}
    </p>
  );
}

/**
 * Deletion wins over any text that is still there, and a message without text is described as a
 * picture.
 */
export const Quote = ({ message: { user, text, deleted_at } }: { message: ChatMessage }) => (
  <span className="chat-quote">
    <b dir="auto">{nameOf(user)}</b>
    <span className="line-clamp-2" dir="auto">
      {deleted_at ? DELETED_TEXT : text || 'A picture'}
    </span>
  </span>
);

/** Each picture has a frame of a fixed size, so that its arrival moves nothing. */
export const Attachments = ({ message }: { message: ChatMessage }) =>
  [...new Set(message.attachments?.map(({ image_url }) => image_url))].map(address => (
    <button
      key={address}
      type="button"
      className="chat-message__picture"
      onClick={() => openBrowserLink(new URL(address, location.href).href)}
    >
      <img src={address} alt={`Sent by ${nameOf(message.user)}`} decoding="async" draggable={false} />
    </button>
  ));

function readByText(names: string[]) {
  // With seven names this is 2, which gives five names "and 2 more". With five or fewer it is zero
  // or below, and all are named.
  const more = names.length - READERS_NAMED;
  return new Intl.ListFormat('en-US').format(
    more > 0 ? [...names.slice(0, READERS_NAMED), `${more} more`] : names,
  );
}

/** The delivery mark of an own message. Who has read it shows only under the pointer. */
export const MessageStatus = observer(
  ({ message, isLastReceived }: { message: Message; isLastReceived: boolean }) => {
    const { channel, client } = useSession();
    const isSending = message.status === 'sending';
    // A message on its way shows its mark wherever it stands; of the others, only the last
    // received one does.
    if (!isSending && !isLastReceived) return null;
    // The user's own read state is left out, or the user would count as a reader of their own
    // message.
    const readers = channel.read
      .filter(({ user, last_read }) => user.id !== client.user?.id && last_read >= message.created_at)
      .map(({ user }) => nameOf(user));
    const isRead = !isSending && readers.length > 0;
    const tip = isSending ? 'Sending...' : isRead ? readByText(readers) : 'Delivered';
    return (
      <span className="chat-message__status" role="img" aria-label={tip} data-tip={tip}>
        {isSending ? (
          <span className="spinner" />
        ) : (
          !isRead && <ChatIcon name="check" width={14} height={14} />
        )}
      </span>
    );
  },
);
