/** What the hosted chat service may grant a user in a channel. */
export type Capability =
  | 'ban-channel-members'
  | 'connect-events'
  | 'create-call'
  | 'delete-any-message'
  | 'delete-channel'
  | 'delete-own-message'
  | 'flag-message'
  | 'freeze-channel'
  | 'join-call'
  | 'join-channel'
  | 'leave-channel'
  | 'mute-channel'
  | 'pin-message'
  | 'quote-message'
  | 'read-events'
  | 'search-messages'
  | 'send-custom-events'
  | 'send-links'
  | 'send-message'
  | 'send-reaction'
  | 'send-reply'
  | 'send-typing-events'
  | 'set-channel-cooldown'
  | 'skip-slow-mode'
  | 'slow-mode'
  | 'typing-events'
  | 'update-any-message'
  | 'update-channel'
  | 'update-channel-members'
  | 'update-own-message'
  | 'upload-file';

export interface ChatUser {
  id: string;
  name?: string;
  image?: string;
  role?: string;
  online?: boolean;
  banned?: boolean;
}

export interface OwnUser extends ChatUser {
  /** The ids of those whom this user has muted. */
  mutes: string[];
}

export interface ChannelMember {
  user: ChatUser;
  role?: string;
  channel_role?: string;
}

export interface Attachment {
  type: 'image';
  image_url: string;
}

export const REACTION_TYPES = ['love', 'like', 'wow', 'wave', 'haha', 'fire'] as const;
export type ReactionType = (typeof REACTION_TYPES)[number];
/** Pictures of a message. */
export const MOST_ATTACHMENTS = 4;

export interface ChatMessage {
  id: string;
  /** The channel's type and id, with a colon between them. */
  cid: string;
  type: 'regular' | 'error' | 'system' | 'ephemeral' | 'deleted';
  text: string;
  user?: ChatUser;
  created_at: string;
  deleted_at?: string;
  parent_id?: string;
  reply_count?: number;
  quoted_message?: ChatMessage;
  mentioned_users?: ChatUser[];
  attachments?: Attachment[];
  pinned?: boolean;
  /** Who has reacted, by the reaction's type. */
  reactions?: Partial<Record<ReactionType, string[]>>;
  /** Of the type "error": why the message was refused, or what a command did. */
  code?: string;
  codeParams?: Record<string, string | number | null | undefined>;
  /** Only in the answer of a search. */
  channel?: { id: string; type: string };
}

/** The sender chooses the id, so that a repeated send makes no second message. */
export interface NewMessage {
  id: string;
  text: string;
  parent_id?: string;
  quoted_message_id?: string;
  mentioned_users?: string[];
  attachments?: Attachment[];
}

export interface ChannelData {
  id: string;
  type: string;
  created_at: string;
  name?: string;
  subtitle?: string;
  description?: string;
  image?: string;
  group?: string;
  channel_list_position?: number;
  hide_members_count?: boolean;
  member_count?: number;
  disabled?: boolean;
  /** Slow mode: the seconds between two messages of one user. */
  cooldown?: number;
  /** False switches threads off. */
  replies?: boolean;
}

export interface ReadState {
  user: ChatUser;
  last_read: string;
}

/** A channel as one user sees it. */
export interface ChannelSnapshot {
  channel: ChannelData;
  own_capabilities: Capability[];
  /** Named only for a channel of two. */
  members?: ChannelMember[];
  last_message?: ChatMessage;
  unread_count: number;
  /** The user's own, and those of the latest readers. */
  read: ReadState[];
  /** Seconds until slow mode lets the user write again. */
  cooldown_remaining: number;
}

export type Condition = string | boolean | { $in?: string[]; $ne?: string };

export interface ChannelFilter {
  $and?: ChannelFilter[];
  $or?: ChannelFilter[];
  id?: Condition;
  type?: Condition;
  disabled?: Condition;
  members?: Condition;
}

export interface ChannelQuery {
  filters: ChannelFilter;
  sort?: Partial<Record<'channel_list_position' | 'created_at', 1 | -1>>[];
  options?: { state?: boolean; watch?: boolean; presence?: boolean; limit?: number; offset?: number };
}

/** Without a message's id: the newest page, or the one that ends `offset` messages before the newest. */
export interface PageQuery {
  limit: number;
  parent_id?: string;
  offset?: number;
  id_lt?: string;
  id_gt?: string;
  id_gte?: string;
  id_around?: string;
}

/** Oldest first, without deleted messages. */
export interface MessagePage {
  messages: ChatMessage[];
  hasOlder: boolean;
  hasNewer: boolean;
  /** Of a thread's page. */
  parent?: ChatMessage;
}

type Operation<Request, Answer = unknown> = { request: Request; answer: Answer };
type InChannel = { cid: string };
type OfMessage = { id: string };
type WithMessage = { message: ChatMessage };

/** The operations of the hosted chat service. */
export interface HostedChatApi {
  queryChannels: Operation<ChannelQuery, { channels: ChannelSnapshot[] }>;
  watch: Operation<InChannel, ChannelSnapshot>;
  stopWatching: Operation<InChannel>;
  markRead: Operation<InChannel>;
  queryMessages: Operation<InChannel & PageQuery, MessagePage>;
  /** Finds a message by its id, in the channels that pass the filter. */
  search: Operation<OfMessage & { channels: ChannelFilter }, { results: Partial<WithMessage>[] }>;
  /** Those who are online, or those whose name holds a text. */
  queryMembers: Operation<InChannel & { name?: string }, { members: ChannelMember[] }>;
  queryUsers: Operation<{ role: string }, { users: ChatUser[] }>;
  sendMessage: Operation<InChannel & { message: NewMessage }, WithMessage>;
  updateMessage: Operation<OfMessage & Pick<NewMessage, 'text' | 'mentioned_users'>, WithMessage>;
  deleteMessage: Operation<OfMessage, WithMessage>;
  setPinned: Operation<OfMessage & { pinned: boolean }, WithMessage>;
  setReaction: Operation<OfMessage & { type: ReactionType; isOn: boolean }, WithMessage>;
  flagMessage: Operation<OfMessage>;
  setMuted: Operation<InChannel & { userId: string; isMuted: boolean }>;
  /** The picture is a data address. */
  sendImage: Operation<InChannel & { picture: string }, { file: string }>;
  setTyping: Operation<InChannel & { isTyping: boolean }>;
}

export type ChatEventType =
  | 'connection.ok'
  | 'connection.changed'
  | 'connection.recovered'
  | 'message.new'
  | 'message.updated'
  | 'message.deleted'
  | 'message.read'
  | 'typing.start'
  | 'typing.stop'
  | 'user.updated'
  | 'user.presence.changed'
  | 'user.watching.start'
  | 'user.watching.stop'
  | 'channel.updated'
  | 'channel.truncated'
  | 'channel.deleted'
  | 'channel.hidden'
  | 'channel.visible'
  | 'notification.message_new'
  | 'notification.added_to_channel'
  | 'notification.removed_from_channel'
  | 'notification.mutes_updated';

export interface ChatEvent {
  type: ChatEventType;
  cid?: string;
  message?: ChatMessage;
  user?: ChatUser;
  /** The receiver's own record, when it is new. */
  me?: OwnUser;
  channel?: ChannelData;
  online?: boolean;
  created_at?: string;
}
