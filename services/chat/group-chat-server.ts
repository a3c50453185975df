/*
 * Answers the HTTP requests of the group chat: it exchanges a known device for a chat token,
 * serves the display settings, looks up links, and reads and moves the times behind the channel
 * badges. The two badge handlers identify their caller by the bearer token that getToken hands
 * out, so a client has to fetch that first. Badges have their own time in the reading record,
 * beside the last-read time that the markRead operation sets, so clearing a badge leaves the
 * unread counts of the channel snapshots alone.
 */
import { z } from 'zod';
import type { ChatConfig, GroupChatApi } from '../../contracts/group-chat';
import { knownDevice } from '../accounts';
import { linksOf } from '../links/links';
import { checked, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { channelsOfUser, cidOf, readingOf } from './channels';
import type { Chat } from './chat';
import { countUnread } from './messages';
import { chatToken, chatUser, holderOf } from './people';

/**
 * Keys such as slow_mode and too_long are the codes that sendMessage puts on a message of type
 * "error", and the names in braces are those of its codeParams: slow_mode with { seconds: 18 }
 * fills {seconds} with 18. A renamed code or parameter has to change on both sides.
 */
const config = (address: string): Required<ChatConfig> => ({
  visibleChannelTypes: ['public'],
  promo: { image_url: 'banners/list.jpg', redirect_url: `${address}/website/community` },
  channelPromos: [
    {
      channel_types: ['*'],
      channel_ids: ['writers'],
      image_url: 'banners/writers.jpg',
      redirect_url: `${address}/website/writers`,
    },
  ],
  channelGroups: {
    community: { name: 'Community', position: 1 },
    books: { name: 'Book clubs', position: 2 },
    writers: { name: 'Writers', position: 3 },
    staff: { name: 'Staff', position: 4 },
  },
  roles: {
    admin: { title: 'Admin', title_plural: 'Admins', sortIndex: 0 },
    moderator: { title: 'Moderator', title_plural: 'Moderators', sortIndex: 1 },
    approved_creators: { title: 'Creator', title_plural: 'Creators', hideIfEmpty: true, sortIndex: 2 },
    channel_member: { title: 'Reader', title_plural: 'Readers', sortIndex: 3 },
  },
  codeMessages: {
    default: 'Your message could not be sent. Please try again.',
    'banned_user:forbidden': 'A moderator has banned you from the chat.',
    slow_mode: 'Slow mode is on. You can write again in {seconds} seconds.',
    too_long: 'A message can have {limit} characters at most.',
    no_links: 'Links are not allowed here.',
    muted_in_room: 'You have been muted in this session.',
    unknown_command: 'There is no command /{command}.',
    unknown_user: 'Nobody here is called “{user}”.',
    command_mute_success: '{user} has been muted.',
    command_unmute_success: '{user} has been unmuted.',
  },
});

/**
 * A request without the header goes on with an empty token, so that holderOf does the refusing for
 * both cases. The channels are limited to those of the token's owner.
 */
function bearerOf({ state, headers }: Call<unknown>) {
  const user = chatUser(state, holderOf(state, headers.authorization?.replace(/^Bearer /, '') ?? ''));
  return { user, channels: channelsOfUser(state, user).map(({ data }) => data) };
}

export const groupChatServer = (chat: Chat) =>
  ({
    '/api/getToken': checked({ serverId: text() }, ({ state, body }) => {
      // An unknown device and a device without an account end in the same 401.
      const userId = knownDevice(state, body.serverId)?.accountId;
      if (!userId) throw new Refusal(401, { message: 'There is no such player' });
      chat.welcome(userId);
      return { token: chatToken(state, userId), user: { id: userId } };
    }),

    'GET /api/getConfig': ({ address }) => ({ config: config(address) }),

    'GET /api/user/getUnreadBadges': call => {
      const { state } = call;
      const { user, channels } = bearerOf(call);
      // Counts from badgeTime, not lastRead. Channels with nothing new stay in the answer with a
      // 0.
      const badges = channels.map(channel => [
        channel.id,
        countUnread(state, cidOf(channel), user.id, readingOf(state, channel.id, user.id).badgeTime),
      ]);
      return { data: Object.fromEntries(badges) };
    },

    '/api/user/setChannelLastReadMessageTime': checked(
      { channelId: id, timestamp: z.iso.datetime() },
      call => {
        const { state, body } = call;
        const { user, channels } = bearerOf(call);
        // A room's channel has no badge.
        if (!channels.some(channel => channel.id === body.channelId)) return {};
        // The record is changed in place, with no write-back afterwards.
        const reading = readingOf(state, body.channelId, user.id);
        // The time moves only forward, and a client's clock that runs ahead is cut to the
        // server's, or it would hide messages yet to come. With a badge time of 1000 and a present
        // of 5000, a timestamp of 9000 gives 5000 and one of 400 leaves 1000.
        reading.badgeTime = Math.max(reading.badgeTime, Math.min(Date.parse(body.timestamp), state.now()));
        return {};
      },
    ),

    'GET /api/branch/getLinkData': ({ state, query }) => {
      // Only an address that ends in the link's code matches: ".../l/abc12" gives "abc12", while a
      // trailing slash or a query string prevents the match.
      const link = linksOf(state).get(/\/l\/(\w+)$/.exec(String(query.url))?.[1] ?? '');
      if (!link) throw new Refusal(404, { message: 'No such link' });
      // Later spreads win: metadata replaces a property of the same name, and neither can replace
      // the click flag.
      return {
        data: { data: { ...link.properties, ...link.content.contentMetadata, '+clicked_branch_link': true } },
      };
    },
  }) satisfies Handlers<GroupChatApi>;
