import type { ChatConfig } from '../../../contracts/group-chat';
import type { ChannelFilter, ChannelQuery, ChatUser } from '../../../contracts/hosted-chat';
import { ChannelDataExtended, ChatUserRole, DEFAULT_CHANNEL_GROUP } from './tables';

export const CHANNELS_A_PAGE = 100;

export function getChannelListParams(user: ChatUser, visibleTypes = ['public']): ChannelQuery {
  const notLive: ChannelFilter = { type: { $ne: 'livestream' } };
  const joined = { members: { $in: [user.id] }, disabled: false };
  return {
    filters:
      user.role === ChatUserRole.Admin
        ? { disabled: false, ...notLive }
        : { $and: [{ $or: [joined, { type: { $in: visibleTypes } }] }, notLive] },
    options: { state: true, watch: true, presence: true, limit: CHANNELS_A_PAGE },
    sort: [{ [ChannelDataExtended.ChannelListPosition]: 1 }, { created_at: 1 }],
  };
}

export interface ChannelGroupRecord<Channel> {
  name: string;
  position?: number;
  channels: Channel[];
  hideHeader: boolean;
}

/** Groups are told apart by their names; those without a position come last. */
export function createGroupedAndSortedChannelGroups<Channel extends { data: { group?: string } }>(
  channels: readonly Channel[],
  configured: ChatConfig['channelGroups'] = {},
) {
  const groups = new Map<string, ChannelGroupRecord<Channel>>();
  for (const channel of channels) {
    const key = channel.data.group;
    const entry = key && Object.hasOwn(configured, key) ? configured[key] : undefined;
    const name = entry?.name || key || DEFAULT_CHANNEL_GROUP;
    const hideHeader = name === DEFAULT_CHANNEL_GROUP;
    const group = groups.get(name) ?? { name, position: key ? entry?.position : 0, channels: [], hideHeader };
    group.channels.push(channel);
    groups.set(name, group);
  }
  const place = ({ position }: ChannelGroupRecord<Channel>) => position ?? Number.MAX_SAFE_INTEGER;
  return [...groups.values()].sort((one, other) => place(one) - place(other));
}
