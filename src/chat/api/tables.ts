import type { RoleHeading } from '../../../contracts/group-chat';
import type { Capability } from '../../../contracts/hosted-chat';

/** Those that the chat consults; `Capability` names all that the service knows. */
export const ChannelCapabilities = {
  DeleteAnyMessage: 'delete-any-message',
  DeleteOwnMessage: 'delete-own-message',
  FlagMessage: 'flag-message',
  MuteChannel: 'mute-channel',
  PinMessage: 'pin-message',
  QuoteMessage: 'quote-message',
  ReadEvents: 'read-events',
  SendMessage: 'send-message',
  SendReaction: 'send-reaction',
  SendReply: 'send-reply',
  SendTypingEvents: 'send-typing-events',
  SkipSlowMode: 'skip-slow-mode',
  UpdateAnyMessage: 'update-any-message',
  UpdateOwnMessage: 'update-own-message',
  UploadFile: 'upload-file',
} as const satisfies Record<string, Capability>;

export const ChatChannelMode = { Group: 'group', Stream: 'stream' } as const;

export const ChatChannelLayout = {
  FullScreen: 'fullScreen-layout',
  Medium: 'medium-layout',
  Small: 'small-layout',
  Hidden: 'hidden-layout',
  Disabled: 'disabled-layout',
} as const;
export type ChatChannelLayout = (typeof ChatChannelLayout)[keyof typeof ChatChannelLayout];

export const ChatMessageDeliveryCode = {
  BannedUserForbidden: 'banned_user:forbidden',
  Default: 'default',
} as const;

export const ChatUserRole = {
  Admin: 'admin',
  Moderator: 'moderator',
  Creator: 'approved_creators',
  ChannelMember: 'channel_member',
} as const;
export type ChatUserRole = (typeof ChatUserRole)[keyof typeof ChatUserRole];

export const ChannelDataExtended = {
  ChannelListPosition: 'channel_list_position',
  HideMembersCount: 'hide_members_count',
} as const;

export const DEFAULT_CHANNEL_GROUP = 'ungrouped';

/** The member list's sections when the configuration names none. */
export const DEFAULT_ROLES: Record<string, RoleHeading> = {
  admin: { title: 'Admin', title_plural: 'Admins', sortIndex: 0 },
  moderator: { title: 'Moderator', title_plural: 'Moderators', sortIndex: 1 },
  channel_member: { title: 'User', title_plural: 'Users', sortIndex: 2 },
};

/** Pixels of travel, and degrees by which the axes are turned. The page keeps scrolling during a swipe. */
export const swipeConfig = { delta: 50, rotationAngle: 20 };

/** How long a pane takes to slide in or out, as in the style sheets. */
export const SLIDE_MS = 250;
