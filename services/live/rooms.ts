import { EventEmitter } from 'node:events';
import type { Server, Socket } from 'socket.io';
import type { Advance, Lobby, Participant, RoomId, VoteEnd } from '../../contracts/live/records';
import type { ResyncedToRoom } from '../../contracts/live/room-events';
import type { StoryAnswer } from '../../contracts/story-content';
import { followsOf } from '../game-server/preferences';
import type { State } from '../plumbing/state';
import { type Identity, type Member, Room, type RoomStory, tell } from './room';

/** What the parts of the server hear of rooms. Listeners may add to the records that they are given. */
interface RoomHooks {
  open: [room: Room, host: Identity];
  /** After the newcomer and the room were told. */
  join: [room: Room, member: Member];
  leave: [room: Room, member: Member];
  /** A member or a spectator arrives: "joining" before they hear where the story stands, "joined" after it. */
  arrive: [room: Room, socket: Socket, phase: 'joining' | 'joined', knownStoryId: number];
  unwatch: [room: Room];
  start: [room: Room];
  /** Before the room hears of it. */
  advance: [room: Room, advance: Advance];
  /** Who is in the room, who hosts, who broadcasts or who is muted may be different now. */
  change: [room: Room];
  end: [room: Room];
  resync: [room: Room, member: Member, answer: ResyncedToRoom, knownStoryId: number | undefined];
  /** A timed room has reached a choice. */
  timedVote: [room: Room, choice: { branch: string; decision: number; answers: StoryAnswer[] }];
  /** Before the room hears of it. */
  voteEnd: [
    room: Room,
    result: VoteEnd,
    votes: { voter: Member; answer: number }[],
    choice: { branch: string; answers: StoryAnswer[] },
  ];
  /** A competition has reached its end; the room's first episode is game 0. */
  winners: [room: Room, winners: Member[], game: number];
  participant: [room: Room, member: Member, record: Participant];
  lobby: [room: Room, record: Lobby];
  /** Somebody asks for a list of rooms; the answer waits for what is put into `waits`. */
  list: [waits: Promise<unknown>[]];
  /** The same for a list of scheduled events. */
  schedule: [waits: Promise<unknown>[]];
}

/** All live rooms. They are kept in memory; only their numbers come from the state. */
export class Rooms extends EventEmitter<RoomHooks> {
  /** Set by the server that speaks for them. */
  io!: Server;
  /** Multiplies the time of a vote and the sample players' pauses; below 1 a rehearsal goes faster. */
  pace = 1;
  private readonly byId = new Map<RoomId, Room>();
  private readonly byPlayer = new Map<string, Room>();

  constructor(private readonly state: State) {
    super();
    this.setMaxListeners(200);
  }

  get all() {
    return [...this.byId.values()];
  }

  get(id: RoomId) {
    return this.byId.get(id);
  }

  /** A player is in one room at most. */
  of(playerId: string) {
    return this.byPlayer.get(playerId);
  }

  open(story: RoomStory, host: Identity): Room {
    const { state, io } = this;
    const room = new Room(state.nextId('room'), story, state.timestamp(), io, state);
    room.hostId = host.playerId;
    this.byId.set(room.id, room);
    this.emit('open', room, host);
    return room;
  }

  /** Gives a player a place, or a member a new connection. */
  seat(room: Room, member: Member, socket: Socket) {
    this.unwatch(socket);
    member.keepPlace?.();
    if (member.socket && member.socket !== socket) {
      tell(member, 'socket_error', { message: 'The player has joined from somewhere else' });
      member.socket.leave(room.channel);
    }
    member.socket = socket;
    socket.join(room.channel);
    room.former.delete(member.playerId);
    room.members.set(member.playerId, member);
    this.byPlayer.set(member.playerId, room);
  }

  /** A connection watches one room at most. */
  watch(room: Room, socket: Socket, player: Identity) {
    this.unwatch(socket);
    room.spectators.set(socket, player);
    socket.join(room.channel);
  }

  /** Tells whether that connection was watching. */
  unwatch(socket: Socket) {
    const room = this.all.find(({ spectators }) => spectators.has(socket));
    if (!room) return false;
    room.spectators.delete(socket);
    socket.leave(room.channel);
    this.emit('unwatch', room);
    return true;
  }

  /** An empty room ends. */
  remove(room: Room, member: Member) {
    this.unseat(room, member);
    room.former.set(member.playerId, member);
    if (room.members.size === 0) return this.end(room);
    room.emit('leaving', { playerId: member.playerId, isWebGuest: false });
    if (member.playerId === room.hostId) {
      if (room.largeVideo) room.setLargeVideo(false);
      room.hostId = '';
    }
    if (member.canBroadcast) room.announceBroadcasters();
    member.canBroadcast = false;
    this.emit('leave', room, member);
    this.emit('change', room);
  }

  /**
   * Takes an account out of the rooms that it is in or watches, but for the phone that goes by `keptId`. Another one
   * that still has it on comes back as whoever it is by now.
   */
  signOut(norvanId: string, keptId?: string) {
    const isMeant = (one: Identity) => one.norvanId === norvanId && one.playerId !== keptId;
    for (const room of this.all) {
      for (const [socket, watcher] of room.spectators) if (isMeant(watcher)) socket.conn.close();
      for (const member of [...room.members.values()]) {
        if (!isMeant(member)) continue;
        const { socket } = member;
        this.remove(room, member);
        socket?.conn.close();
      }
    }
  }

  end(room: Room) {
    for (const member of room.members.values()) this.unseat(room, member);
    room.spectators.clear();
    this.io.socketsLeave(room.channel);
    this.byId.delete(room.id);
    this.emit('end', room);
    this.emit('change', room);
  }

  /** A member as the others see them. */
  describe(room: Room, member: Member): Participant {
    const { playerId, norvanId, username, avatarUrl, canBroadcast, cameraPermission, isCreator } = member;
    const record: Participant = {
      playerId,
      norvanId,
      username,
      avatarUrl,
      canBroadcast,
      cameraPermission,
      isAuthor: member.authorId === room.story.book.record.author.id,
      isCreator,
      isChatModerator: member.isChatModerator,
      isPatron: false,
      isFollower: followsOf(this.state).has(`${member.mainPlayerId} ${room.host?.authorId}`),
      isPlayer: false,
      audienceType: 'guest',
    };
    this.emit('participant', room, member, record);
    if (record.isFollower) record.audienceType = 'follower';
    if (record.isPatron) record.audienceType = 'patron';
    if (canBroadcast) record.audienceType = 'broadcaster';
    return record;
  }

  participants(room: Room): Participant[] {
    return [...room.members.values()].map(member => {
      const host = member.playerId === room.hostId;
      return { ...this.describe(room, member), host, largeVideo: host ? room.videoSize.largeVideo : 0 };
    });
  }

  private unseat(room: Room, member: Member) {
    member.keepPlace?.();
    member.socket?.leave(room.channel);
    member.socket = undefined;
    room.members.delete(member.playerId);
    this.byPlayer.delete(member.playerId);
  }
}
