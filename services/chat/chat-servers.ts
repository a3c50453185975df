/*
 * Builds the chat's services and ties them to the shared chat object. A socket is admitted by its
 * token, and its events then run as operations in that user's name. Listeners file news about
 * group posts and take sockets out of a room's livestream channel when a member leaves or the room
 * ends. The chat has no operations and no socket server until this has run.
 */
import { z } from 'zod';
import type { GroupChatApi } from '../../contracts/group-chat';
import type { ChatEvent, HostedChatApi } from '../../contracts/hosted-chat';
import { MOST_PICTURE_BYTES } from '../../contracts/pictures';
import { libraryFiles } from '../library-files';
import { checked, count, id, parse, text } from '../plumbing/checks';
import { Refusal, type Service, serve, service } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import { channelsOf, cidOf } from './channels';
import type { Operations } from './chat';
import { groupChatServer } from './group-chat-server';
import { fileChatNews } from './news';
import { holderOf, ownUser } from './people';
import { reading } from './reading';
import { writing } from './writing';

export const CHAT_SOCKET_PATH = '/chat/socket.io';

const handshake = z.object({ token: text() });

/** The hosted chat's socket, and our own group-chat server. */
export function chatServers(tools: ServiceTools): Service[] {
  const { chat, rooms, sockets, state, rehearsal } = tools;
  /** Until when a user cannot connect. */
  const outages = new Map<string, number>();
  // Asks whether the user is online instead of being told, so closing one of two connections
  // doesn't report them as gone.
  const tellPresence = (userId: string) => {
    const user = { id: userId, online: chat.isOnline(userId) };
    chat.io.emit('event', { type: 'user.presence.changed', user } satisfies ChatEvent);
  };

  chat.operations = { ...reading, ...writing(rehearsal) } satisfies Required<Operations>;
  chat.io = sockets.attach<string>(CHAT_SOCKET_PATH, {
    // The largest picture as a data address.
    mostBytes: 1.5 * MOST_PICTURE_BYTES,
    admit(auth) {
      const userId = holderOf(state, parse(handshake, auth).token);
      if (Date.now() < (outages.get(userId) ?? 0)) throw new Refusal(503);
      return userId;
    },
    // The user id is the one found at admission, not one from the payload. An operation that
    // returns nothing is still answered, with an empty object.
    onEvent: (socket, userId, name, payload) =>
      chat.act(userId, name as keyof HostedChatApi, payload as never, socket) ?? {},
    onDisconnect: (_, userId) => tellPresence(userId),
  });
  chat.io.on('connection', socket => {
    // Joined before the presence is told, because being online is read from this room.
    void socket.join(`user ${socket.data}`);
    socket.emit('event', { type: 'connection.ok', me: ownUser(state, socket.data) } satisfies ChatEvent);
    tellPresence(socket.data);
  });
  chat.on('post', (message, channel) => fileChatNews(state, message, channel));
  rooms.on('leave', (room, member) =>
    chat.io.in(`user ${member.norvanId}`).socketsLeave(`livestream:${room.channel}`),
  );
  rooms.on('end', room => chat.io.socketsLeave(`livestream:${room.channel}`));

  const rehearse = checked(
    { drop: id.optional(), milliseconds: count.default(0), deleteChannel: id.optional() },
    ({ body: { drop, milliseconds, deleteChannel = '' } }) => {
      if (drop) {
        // Set before the connections break, so that a phone that reconnects at once already gets
        // the 503. With 0 milliseconds it may come straight back.
        outages.set(drop, Date.now() + milliseconds);
        chat.disconnect(drop);
      }
      const channel = channelsOf(state).get(deleteChannel);
      if (channel) chat.tellChannel(cidOf(channel.data), { type: 'channel.deleted' });
      channelsOf(state).delete(deleteChannel);
      return {};
    },
  );

  return [
    serve<GroupChatApi>('/group-chat')(groupChatServer(chat)),
    service('/assets/prod/group-chat', { 'GET /*': libraryFiles('chat') }),
    service('/dev', { '/chat': rehearse }),
  ];
}
