import { EventEmitter } from 'node:events';
import type { Server, Socket } from 'socket.io';
import { z } from 'zod';
import type {
  Capability,
  ChannelData,
  ChatEvent,
  ChatMessage,
  ChatUser,
  HostedChatApi,
} from '../../contracts/hosted-chat';
import type { Room } from '../live/room';
import type { Rooms } from '../live/rooms';
import { Allowance } from '../plumbing/allowance';
import { parse } from '../plumbing/checks';
import { Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import {
  channelsOf,
  channelsOfUser,
  cidOf,
  type GroupChannel,
  groupCapabilities,
  isMember,
  readingOf,
  roomCapabilities,
} from './channels';
import { newestPosts, postsOf } from './messages';
import { chattersOf, chatUser, ownUser } from './people';

/** The channel of a room: it is kept in memory, and ends with the room. */
export interface RoomChannel {
  lines: ChatMessage[];
  silenced: Set<string>;
}

/** A channel that the asking user may see: either a group's or a room's. */
export interface Place {
  cid: string;
  data: ChannelData;
  capabilities: Capability[];
  group?: GroupChannel;
  room?: Room;
}

/** The user is the one of the handshake's token, whatever a payload says. Sample people have no socket. */
export interface Asker {
  chat: Chat;
  state: State;
  user: ChatUser;
  socket?: Socket;
}

type Operation<Answer = unknown> = (asker: Asker, payload: unknown) => Answer;
export type Operations = { [Name in keyof HostedChatApi]?: Operation<HostedChatApi[Name]['answer']> };

export const operation =
  <Shape extends z.ZodRawShape, Answer>(
    shape: Shape,
    run: (asker: Asker, body: z.output<z.ZodObject<Shape>>) => Answer,
  ): Operation<Answer> =>
  (asker, payload) =>
    run(asker, parse(z.object(shape), payload));

export function requireCapability({ capabilities }: Place, capability: Capability) {
  if (!capabilities.includes(capability)) throw new Refusal(403, { message: 'You may not do that here' });
}

/** So many messages of each channel wait for a newcomer. */
const UNREAD_AT_FIRST = 6;

/** The hosted chat service: who is connected, what they may see, and the events that reach them. */
export class Chat extends EventEmitter<{ post: [message: ChatMessage, channel: GroupChannel] }> {
  /** Both are set by the server that speaks for it. */
  io!: Server;
  operations: Operations = {};
  /** Online without a connection. */
  readonly regulars = new Set<string>();
  readonly writes = new Allowance(20_000);
  private readonly roomChannels = new WeakMap<Room, RoomChannel>();

  constructor(
    private readonly state: State,
    private readonly rooms: Rooms,
  ) {
    super();
  }

  /** Runs an operation in a user's name; a refusal throws. */
  act<Name extends keyof HostedChatApi>(
    userId: string,
    name: Name,
    payload: HostedChatApi[Name]['request'],
    socket?: Socket,
  ): HostedChatApi[Name]['answer'] {
    const { state } = this;
    const run = Object.hasOwn(this.operations, name) ? (this.operations[name] as Operation) : undefined;
    if (!run) throw new Refusal(404, { message: 'There is no such operation' });
    return state.transaction(() =>
      run({ chat: this, state, user: chatUser(state, userId), socket }, payload),
    ) as HostedChatApi[Name]['answer'];
  }

  /** Makes a player a member of their channels. */
  welcome(id: string) {
    const { state } = this;
    if (!chattersOf(state).has(id)) chattersOf(state).set(id, { id, joinedAt: state.now(), mutes: [] });
    for (const { data } of channelsOfUser(state, chatUser(state, id)))
      readingOf(state, data.id, id, newestPosts(state, cidOf(data), 1, UNREAD_AT_FIRST)[0]?.time);
  }

  isOnline(id: string) {
    return this.regulars.has(id) || this.io.sockets.adapter.rooms.has(`user ${id}`);
  }

  placesOf(user: ChatUser): Place[] {
    const rooms = this.rooms.all.filter(room =>
      [...room.members.values()].some(one => one.norvanId === user.id),
    );
    return [
      ...channelsOfUser(this.state, user).map(group => this.groupPlace(group, user)),
      ...rooms.map(room => {
        const data = { type: 'livestream', id: room.channel, created_at: room.startDate, replies: false };
        return { cid: cidOf(data), data, capabilities: roomCapabilities(user), room };
      }),
    ];
  }

  /** A channel that the user may not see doesn't exist for them. */
  place(user: ChatUser, cid: string): Place {
    const group = channelsOf(this.state).get(cid.split(':')[1] ?? '');
    const places = group && isMember(group, user) ? [this.groupPlace(group, user)] : this.placesOf(user);
    const place = places.find(one => one.cid === cid);
    if (!place) throw new Refusal(404, { message: 'There is no such channel' });
    return place;
  }

  /** A group message that still stands, with its channel. */
  post(user: ChatUser, id: string) {
    const post = postsOf(this.state).get(id);
    if (!post || post.deletedAt) throw new Refusal(404, { message: 'There is no such message' });
    return { post, place: this.place(user, post.cid) };
  }

  /** Breaks a user's connections, such as when their tokens have become void. Whoever may still connect comes back. */
  disconnect(id: string) {
    this.state.afterCommit(() => {
      // A phone that Socket.IO itself sends away doesn't try again.
      for (const socket of this.io.sockets.sockets.values()) if (socket.data === id) socket.conn.close();
    });
  }

  channelOfRoom(room: Room): RoomChannel {
    const channel = this.roomChannels.get(room) ?? { lines: [], silenced: new Set() };
    this.roomChannels.set(room, channel);
    return channel;
  }

  /** To those who watch the channel. */
  tellChannel(cid: string, event: ChatEvent) {
    this.state.afterCommit(() => this.io.to(cid).emit('event', { ...event, cid }));
  }

  tellUser(id: string, event: ChatEvent) {
    this.state.afterCommit(() => this.io.to(`user ${id}`).emit('event', event));
  }

  /** After a ban, or its end. */
  tellOwnRecord(id: string) {
    this.tellUser(id, { type: 'user.updated', me: ownUser(this.state, id) });
  }

  private groupPlace(group: GroupChannel, user: ChatUser): Place {
    return { cid: cidOf(group.data), data: group.data, capabilities: groupCapabilities(group, user), group };
  }
}
