/*
 * Decides which actions a message offers and carries them out against the service. Reactions and
 * pins show at once and are undone on failure, while a deletion waits for the answer. Changes to a
 * message go through the session's apply, which updates the list, the open thread and other copies
 * alike. Apart from reactions, the actions report a failure as a notice.
 */
import type { Capability, ChatMessage, ReactionType } from '../../../contracts/hosted-chat';
import { ChannelCapabilities as Can } from '../api/tables';
import { nameOf } from '../api/utilities';
import type { ChannelSession } from './channel-session';

/** What the user may do with a message. */
export function allowedActions(capabilities: readonly Capability[], isOwn: boolean) {
  const can = (capability: Capability) => capabilities.includes(capability);
  // Somebody with only DeleteOwnMessage gets delete for their own message and not for another's.
  // Flagging and muting are never offered on one's own.
  return {
    delete: can(Can.DeleteAnyMessage) || (isOwn && can(Can.DeleteOwnMessage)),
    edit: can(Can.UpdateAnyMessage) || (isOwn && can(Can.UpdateOwnMessage)),
    flag: !isOwn && can(Can.FlagMessage),
    mute: !isOwn && can(Can.MuteChannel),
    pin: can(Can.PinMessage),
    quote: can(Can.QuoteMessage),
    react: can(Can.SendReaction),
    reply: can(Can.SendReply),
  };
}

/**
 * Turns a rejection into false, so that callers can choose their notice or undo without a try
 * block.
 */
const succeeds = (request: Promise<unknown>) =>
  request.then(
    () => true,
    () => false,
  );

function tell(session: ChannelSession, isDone: boolean, success: string, failure: string) {
  session.addNotification(isDone ? success : failure, isDone ? 'success' : 'error');
}

/** Changes the copy of now, which may be newer than the one that was tapped. */
function change(session: ChannelSession, id: string, edit: (message: ChatMessage) => Partial<ChatMessage>) {
  const { list, thread } = session;
  // The parent of an open thread may lie outside both loaded stretches, so it is looked up last. A
  // message found nowhere is left alone.
  const message =
    list.find(id) ?? thread?.find(id) ?? (thread?.parent?.id === id ? thread.parent : undefined);
  if (message) session.apply({ ...message, ...edit(message) });
}

export const hasReacted = ({ client }: ChannelSession, message: ChatMessage, type: ReactionType) =>
  message.reactions?.[type]?.includes(client.user?.id ?? '') ?? false;

export async function toggleReaction(session: ChannelSession, message: ChatMessage, type: ReactionType) {
  const { client, channel } = session;
  const userId = client.user?.id;
  if (!userId || !channel.can(Can.SendReaction)) return;
  const show = (isOn: boolean) =>
    change(session, message.id, ({ reactions = {} }) => {
      // Taking the user out first prevents a double entry: with "me" and "a" stored, switching on
      // gives "a", "me", and switching off gives "a".
      const others = (reactions[type] ?? []).filter(id => id !== userId);
      return { reactions: { ...reactions, [type]: isOn ? [...others, userId] : others } };
    });
  const isOn = !hasReacted(session, message, type);
  show(isOn);
  // The undo edits the copy of that moment and touches just this user's id, so reactions that
  // others added meanwhile stay.
  if (!(await succeeds(client.ask('setReaction', { id: message.id, type, isOn })))) show(!isOn);
}

export async function togglePin(session: ChannelSession, { id, pinned: wasPinned }: ChatMessage) {
  change(session, id, () => ({ pinned: !wasPinned }));
  if (await succeeds(session.client.ask('setPinned', { id, pinned: !wasPinned }))) return;
  // Puts back the pin alone; an edit that arrived during the request is kept.
  change(session, id, () => ({ pinned: wasPinned }));
  session.addNotification(wasPinned ? 'Error removing message pin' : 'Error pinning message', 'error');
}

export async function flagMessage(session: ChannelSession, { id }: ChatMessage) {
  const { client } = session;
  // For a banned user no request is sent, and the failure notice appears.
  const isDone = !client.user?.banned && (await succeeds(client.ask('flagMessage', { id })));
  tell(session, isDone, 'Message has been successfully flagged', 'Error adding flag');
}

export const isSenderMuted = ({ client }: ChannelSession, { user }: ChatMessage) =>
  client.user?.mutes.includes(user?.id ?? '') ?? false;

export async function toggleMute(session: ChannelSession, message: ChatMessage) {
  const { cid, user } = message;
  // This is the wanted state, the opposite of the present one. The list of mutes isn't changed
  // here: the client replaces its user when an event brings "me".
  const isMuted = !isSenderMuted(session, message);
  const isDone = await succeeds(session.client.ask('setMuted', { cid, userId: user?.id ?? '', isMuted }));
  if (isMuted) tell(session, isDone, `${nameOf(user)} has been muted`, 'Error muting a user ...');
  else tell(session, isDone, `${nameOf(user)} has been unmuted`, 'Error unmuting a user ...');
}

export async function deleteMessage(session: ChannelSession, { id }: ChatMessage) {
  // The change is part of the awaited chain, so the success notice comes after the message has
  // left the lists.
  const deletion = session.client.ask('deleteMessage', { id }).then(({ message }) => session.apply(message));
  tell(session, await succeeds(deletion), 'Message deleted', 'Error deleting message');
}
