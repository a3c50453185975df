/*
 * Decides who sees a group channel and what they may do there, and keeps how far each user has
 * read. Membership follows from the channel's type and the user's role, so it needs no stored
 * list. Capabilities are worked out on each call from the role and the channel's settings.
 */
import type { Capability, ChannelData, ChatUser } from '../../contracts/hosted-chat';
import { type State, table } from '../plumbing/state';
import { isStaff } from './people';

/** A group channel. Everybody is a member of a "public" one; any other is for moderators and administrators. */
export interface GroupChannel {
  data: ChannelData;
  /** Only the staff posts; everybody may react and answer in threads. */
  isAnnouncements?: boolean;
  allowsUploads?: boolean;
  forbidsLinks?: boolean;
}

/** The hosted service and our own server each keep the time up to which a user has read. */
interface Reading {
  channelId: string;
  userId: string;
  lastRead: number;
  badgeTime: number;
}

/**
 * Kept under the bare id, such as "general"; cidOf puts the type in front, as in "public:general".
 */
export const channelsOf = table<GroupChannel>('chat-channels');
export const readingsOf = table<Reading>('chat-readings', { indexes: [['channelId', 'lastRead']] });

export const cidOf = ({ type, id }: { type: string; id: string }) => `${type}:${id}`;

export const isMember = ({ data }: GroupChannel, user: ChatUser) =>
  data.type === 'public' || isStaff(user.role);

export const channelsOfUser = (state: State, user: ChatUser) =>
  channelsOf(state)
    .find()
    .filter(channel => isMember(channel, user));

export function readingOf(state: State, channelId: string, userId: string, since = 0) {
  const key = `${channelId} ${userId}`;
  const readings = readingsOf(state);
  // The start time matters only when the record is first made; later calls return the stored one
  // and ignore it.
  return readings.get(key) ?? readings.set(key, { channelId, userId, lastRead: since, badgeTime: since });
}

/**
 * Any falsy condition adds nothing, so a missing flag or a cooldown of 0 grants no capability.
 */
const when = (isGranted: unknown, ...capabilities: Capability[]) => (isGranted ? capabilities : []);

export function groupCapabilities(channel: GroupChannel, { role }: ChatUser): Capability[] {
  // Comes before the roles are looked at, so a disabled channel is read-only for the staff too.
  if (channel.data.disabled) return ['read-events'];
  const staff = isStaff(role);
  return [
    ...when(true, 'read-events', 'search-messages', 'typing-events', 'send-reaction', 'flag-message'),
    ...when(true, 'mute-channel', 'update-own-message', 'delete-own-message'),
    ...when(channel.data.replies !== false, 'send-reply'),
    ...when(staff || !channel.isAnnouncements, 'send-message', 'quote-message', 'send-typing-events'),
    ...when(role !== 'user' || !channel.forbidsLinks, 'send-links'),
    ...when(channel.allowsUploads, 'upload-file'),
    ...when(channel.data.cooldown, 'slow-mode'),
    ...when(staff, 'pin-message', 'delete-any-message', 'ban-channel-members', 'skip-slow-mode'),
    ...when(role === 'admin', 'update-any-message'),
  ];
}

export const roomCapabilities = ({ role }: ChatUser): Capability[] => [
  'send-message',
  'send-typing-events',
  'mute-channel',
  ...when(role !== 'user', 'send-links'),
];
