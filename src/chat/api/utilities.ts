import type { ChatConfig } from '../../../contracts/group-chat';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { IS_LOCAL } from '../../config/environments';
import { SHORT_LINK_PREFIXES } from '../../config/short-links';
import type { Message } from '../client/message-window';
import { ChatMessageDeliveryCode, ChatUserRole } from './tables';

const RANKS: ChatUserRole[] = [ChatUserRole.Admin, ChatUserRole.Moderator, ChatUserRole.Creator];

export const getChatRoleName = ({ role, channel_role }: { role?: string; channel_role?: string }) =>
  RANKS.find(rank => rank === role) ??
  RANKS.find(rank => rank === channel_role) ??
  ChatUserRole.ChannelMember;

export const nameOf = (user?: { id: string; name?: string }) => user?.name || user?.id || '';

/** Fills the first placeholder of each parameter. A function gives the value, so that "$&" in it stays text. */
export const replaceKeysInString = (text: string, { codeParams = {} }: Pick<ChatMessage, 'codeParams'>) =>
  Object.entries(codeParams).reduce(
    (filled, [key, value]) => filled.replace(`{${key}}`, () => String(value ?? key)),
    text,
  );

/** What to tell the user of an error reply or a failed send; nothing for any other message. */
export function getCodeTextFromMessage(
  message: Partial<Message>,
  codeMessages: ChatConfig['codeMessages'] = {},
) {
  const textOf = (code = '') => (Object.hasOwn(codeMessages, code) ? codeMessages[code] : undefined);
  const fallback = textOf(ChatMessageDeliveryCode.Default) || 'General error occurred';
  if (message.type === 'error')
    return replaceKeysInString(textOf(message.code) || message.text || fallback, message);
  if (!message.error) return undefined;
  const banText = message.user?.banned && textOf(ChatMessageDeliveryCode.BannedUserForbidden);
  return replaceKeysInString(banText || message.error.reason || fallback, message);
}

export const isCommandSuccessful = (code = '') => /command.*success/s.test(code);

export function splitMessageCid(cid?: string) {
  const [channelType, channelId] = cid ? cid.split(':') : [];
  return { channelType, channelId };
}

export const getReadMessageData = (message: ChatMessage, unreadCount: number) => ({
  channel_id: message.channel?.id ?? message.cid.split(':').at(-1),
  message_id: message.id,
  read_messages_count: String(unreadCount),
  thread_id: message.parent_id,
  is_reply: String(Boolean(message.quoted_message)),
  sent_with_mention: String(Boolean(message.mentioned_users?.length)),
});

/** Call it in the tap itself, also with a text that is still on its way: Safari refuses to copy any later. */
export async function copyTextToClipboard(text: string | Promise<string>) {
  const { clipboard } = navigator;
  if (typeof text === 'string' || !('ClipboardItem' in window)) return clipboard.writeText(await text);
  const type = 'text/plain';
  return clipboard.write([new ClipboardItem({ [type]: text.then(link => new Blob([link], { type })) })]);
}

/** Whether this is one of the app's own short links, and nothing more. */
export function isBranchLinkUrl(address: string, prefixes = SHORT_LINK_PREFIXES) {
  const [, place] = /^https?:\/\/(.+\/)[a-z\d]+$/i.exec(address) ?? [];
  const prefix = place?.toLowerCase() ?? '';
  return prefixes.includes(IS_LOCAL ? prefix.replace(/^[a-z\d-]+\.(?=localhost[:/])/, '') : prefix);
}

export const writeToLog = (...values: unknown[]) =>
  console.log('%c[CT][ChatSystem]', 'color: pink', ...values);
