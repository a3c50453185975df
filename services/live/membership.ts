/*
 * Seats players in live rooms, lets others watch, and handles coming back and leaving. A join
 * picks or opens a room, seats the player, answers that socket, tells the room, and then emits
 * events on `rooms` for other parts to act on. A resync uses the same seating, but only in the
 * room it names and only for a present or former member. The member's `socket` ties these paths
 * together: a disconnect counts only if it comes from the socket the member holds at that moment.
 */
import type { Socket } from 'socket.io';
import { z } from 'zod';
import type { ResyncedToRoom } from '../../contracts/live/room-events';
import { runningEventRoom } from '../events/event-rooms';
import { eventOfRoom } from '../events/events';
import { callerOf } from '../game-server/players';
import { streamBansOf } from '../game-server/rights';
import { count } from '../plumbing/checks';
import { Refusal } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import { identify, isKeptOut, isOpenTo, storyToStream } from './admission';
import { type Command, fromAnybody, type LivePart, refuse } from './commands';
import { type Identity, type Member, type Room, tell } from './room';

/** How long a broken connection keeps its place. */
const GRACE = 30_000;

/**
 * True and 1 give 1. False, 0 and any other count give 0, as does a missing value, because
 * Number(undefined) is NaN.
 */
const camera = z
  .union([z.boolean(), count])
  .optional()
  .transform(permission => (Number(permission) === 1 ? 1 : 0));

/** The app ignores an error that says "does not exist", so none of these may. */
const GONE = 'The room has closed';

function tellMutes(room: Room, member: Member) {
  tell(member, 'setMuteAll', { muted: room.allAreMuted });
  // A Set would arrive as an empty object in JSON, so it is spread into an array.
  tell(member, 'muteChange', { muted: [...room.muted] });
}

/** The socket is gone. Its member has left, or keeps the place for a while. */
export function loseSocket(
  { rooms, timers }: ServiceTools,
  socket: Socket,
  id: string,
  isDeliberate: boolean,
) {
  // This comes before the member check, because a spectator's socket belongs to no member and
  // would be passed over by the return below.
  rooms.unwatch(socket);
  const room = rooms.of(id);
  const member = room?.members.get(id);
  // A player who has already connected again holds a newer socket, so the late end of the older
  // one stops here.
  if (!room || member?.socket !== socket) return;
  if (isDeliberate) return rooms.remove(room, member);
  // Cleared before `videoSize` is read, which then reports 0 for a host without a socket.
  // `largeVideo` itself stays on, so a resync can bring the picture back.
  member.socket = undefined;
  if (member === room.host && room.largeVideo) room.emit('setLargeVideo', room.videoSize);
  member.keepPlace = timers.after(GRACE, () => rooms.remove(room, member));
}

/** Joining, leaving and coming back. */
export const membership = (({ rooms, state }) => {
  // The identity comes from the socket's handshake, not from the payload of a command.
  const playerAt = (socket: Socket) => identify(callerOf({ state, uncheckedBody: socket.handshake.auth }));

  function openFor(player: Identity, storyId: number) {
    const story = storyToStream(state, storyId, player);
    if (!story) throw refuse('The player may not stream this episode');
    return rooms.open(story, player);
  }

  // Id 0 asks for any room: first the player's running event room, then the first waiting one for
  // the story, then a new one. Another id names a room.
  function chooseRoom(player: Identity, id: number, storyId: number, newRoom: boolean) {
    if (streamBansOf(state).has(player.mainPlayerId)) throw refuse('The player is banned from streams');
    if (id === 0) {
      const episodeId = storyToStream(state, storyId, player)?.episode.entry.id;
      const own = runningEventRoom(state, rooms, player, storyId, episodeId);
      if (own && !isKeptOut(state, own, player)) return own;
      const isWaiting = (room: Room) =>
        room.storyId === storyId && !room.started && isOpenTo(state, room, player);
      // `newRoom` skips only this search; an event room has been returned by now.
      return (newRoom ? undefined : rooms.all.find(isWaiting)) ?? openFor(player, storyId);
    }
    const room = rooms.get(id);
    // A present member passes before the checks on being kept out and on space, so the 250th of
    // 250 can join again.
    if (room?.members.has(player.playerId)) return room;
    // A missing room and one that keeps the player out give the same answer.
    if (!room || isKeptOut(state, room, player)) throw refuse(GONE, 404);
    // The overflow room runs the story of the full room, whatever `storyId` the app has sent.
    return room.isFull ? openFor(player, room.storyId) : room;
  }

  /** A member who joins again keeps their role. */
  function seat(room: Room, player: Identity, socket: Socket, cameraPermission: 0 | 1): Member {
    const before = rooms.of(player.playerId);
    // A player sits in one room at a time, so the earlier place is given up first.
    if (before && before !== room) rooms.remove(before, before.members.get(player.playerId)!);
    // A known member keeps `canBroadcast`, while the identity and camera are overwritten. A
    // newcomer may broadcast only if `hostId` is already theirs.
    const known = room.members.get(player.playerId) ?? { canBroadcast: player.playerId === room.hostId };
    const member = Object.assign(known, player, { cameraPermission });
    rooms.seat(room, member, socket);
    return member;
  }

  // Called after `seat`, so the total includes the newcomer.
  function announce(room: Room, member: Member) {
    const counts = { totalAppCount: room.members.size, totalWebCount: 0 };
    room.emit('someoneConnectedToRoom', {
      profile: rooms.describe(room, member),
      ...counts,
      isWebGuest: false,
    });
  }

  const describeRoom = (room: Room) => ({
    multiplayerId: room.id,
    timed: room.timed,
    max: room.max,
    maxBroadcasters: room.maxBroadcasters,
    ...room.shares,
    liveChatUrl: room.channel,
  });

  /** A spectator takes no place, and nobody in the room hears of them. */
  function watch(player: Identity, socket: Socket, id: number, storyId: number) {
    const room = rooms.get(id);
    if (!room || isKeptOut(state, room, player)) throw refuse(GONE, 404);
    const own = rooms.of(player.playerId)?.members.get(player.playerId);
    // `leave` treats a watching socket as a spectator's and removes no member, so one socket may
    // not be both.
    if (own?.socket === socket) throw refuse('The player is in a room', 409);
    rooms.watch(room, socket, player);
    const rights = { overflow: false, canBroadcast: false, host: false, audienceType: 'guest' } as const;
    tell({ socket }, 'connectedToRoom', { ...describeRoom(room), ...rights });
    tell({ socket }, 'participants', { participants: rooms.participants(room) });
    // 'joining' goes out before the story's start is told and 'joined' after it. Members get the
    // same order in `join`.
    rooms.emit('arrive', room, socket, 'joining', storyId);
    if (room.started) tell({ socket }, 'multiplayerStarted', { ...room.progress, ...room.shares });
    rooms.emit('arrive', room, socket, 'joined', storyId);
  }

  const join = fromAnybody(
    {
      multiplayerId: count,
      storyId: count,
      newRoom: z.boolean().default(false),
      hasCameraPermission: camera,
      isSpectatorOnly: z.boolean().nullish(),
    },
    ({ socket, body: { multiplayerId, storyId, newRoom, hasCameraPermission, isSpectatorOnly } }) => {
      const player = playerAt(socket);
      if (isSpectatorOnly) return watch(player, socket, multiplayerId, storyId);
      const room = chooseRoom(player, multiplayerId, storyId, newRoom);
      // The host of an event is back among the guests who have waited, and nobody has taken over yet.
      const isFree = !room.host && !room.members.has(player.playerId);
      // This has to precede `seat`, which derives a newcomer's right to broadcast from `hostId`.
      if (isFree && eventOfRoom(state, room)?.creatorId === player.authorId) room.hostId = player.playerId;
      // An app that was only in the background joins again, too.
      const isSeated = room.members.get(player.playerId)?.socket === socket;
      // `isSeated` is read before this call, since seating ties the member to this socket.
      const member = seat(room, player, socket, hasCameraPermission);
      // A host whose app has started anew begins with the switch off, and the camera too.
      if (member === room.host && room.largeVideo && !isSeated) room.setLargeVideo(false);
      // `overflow` is true when the app asked for room 12 and got room 15, but false when it asked
      // for 0.
      tell(member, 'connectedToRoom', {
        ...describeRoom(room),
        overflow: multiplayerId !== 0 && multiplayerId !== room.id,
        canBroadcast: member.canBroadcast,
        host: member === room.host,
        isTrusted: member.isTrusted,
        audienceType: rooms.describe(room, member).audienceType,
      });
      tellMutes(room, member);
      announce(room, member);
      rooms.emit('arrive', room, socket, 'joining', storyId);
      if (room.started) {
        tell(member, 'multiplayerStarted', { ...room.progress, ...room.shares });
        // The app takes a start for the end of a mute-all.
        if (room.allAreMuted) tellMutes(room, member);
      }
      rooms.emit('arrive', room, socket, 'joined', storyId);
      // 'arrive' is emitted for spectators too, 'join' for members only.
      rooms.emit('join', room, member);
      rooms.emit('change', room);
    },
  );

  // A failed join is told to the app as an event and then thrown on. Only a refusal passes on its
  // own message; other errors get a general text.
  const joinOrTell: Command = (sender, payload) => {
    try {
      join(sender, payload);
    } catch (error) {
      const message = error instanceof Refusal ? (error.body as { message?: string }).message : undefined;
      tell(sender, 'socket_error', { message: message ?? 'The join has failed' });
      throw error;
    }
  };

  const standing = { multiplayerId: count, storyId: count.optional(), hasCameraPermission: camera };
  // Never picks or opens another room. If the player may not return, the answer carries status 404
  // and nothing is thrown.
  const resync = fromAnybody(standing, call => {
    const { socket, playerId, body } = call;
    const player = playerAt(socket);
    const room = rooms.get(body.multiplayerId);
    // Read before `seat`, after which everybody would count as a member.
    const isMember = room?.members.has(playerId);
    // Whoever was away for too long comes back as one of the audience.
    const mayReturn = room?.former.has(playerId) && !rooms.of(playerId) && !room.isFull;
    // A present member needs no further check. A former one must sit in no room, find space and
    // not be kept out.
    if (!room || !(isMember || (mayReturn && !isKeptOut(state, room, player))))
      return tell(call, 'resyncedToRoom', { statusData: { status: 404, errorCode: 'session_ended' } });

    const member = seat(room, player, socket, body.hasCameraPermission);
    const answer: ResyncedToRoom = {
      statusData: { status: 200 },
      progressData: {
        active: 1,
        started: room.started ? 1 : 0,
        leaderboardActive: room.leaderboardActive ? 1 : 0,
        ...room.progress,
      },
      profile: rooms.describe(room, member),
      participants: rooms.participants(room),
    };
    // Listeners receive the answer before it is sent, so they can still add to it.
    rooms.emit('resync', room, member, answer, body.storyId);
    tell(member, 'resyncedToRoom', answer);
    tellMutes(room, member);
    tell(member, 'reconnectedToRoom', { canBroadcast: member.canBroadcast });
    // With the host's socket back, `videoSize` may change for the whole room; another member's
    // return changes it for nobody else.
    if (member === room.host) room.emit('setLargeVideo', room.videoSize);
    else tell(member, 'setLargeVideo', room.videoSize);
    // Someone back within the grace period was never removed, so the room is not told of a
    // newcomer.
    if (!isMember) announce(room, member);
    room.emit('someoneReconnectedToRoom', { playerId });
    if (!isMember) rooms.emit('join', room, member);
    rooms.emit('change', room);
  });

  const leave = fromAnybody({ multiplayerId: count }, call => {
    const { socket, playerId, body } = call;
    const room = rooms.get(body.multiplayerId);
    // If this socket was watching, no member is looked up, and a place held through another socket
    // stays.
    const member = rooms.unwatch(socket) ? undefined : room?.members.get(playerId);
    // A window that the player has moved on from must not take them out of the room.
    const isOutdated = (member?.socket?.handshake.issued ?? 0) > socket.handshake.issued;
    if (room) socket.leave(room.channel);
    // A leave from a socket issued at 1000 is ignored if the member's present socket was issued at
    // 2000. A member without a socket counts as 0 and is removed.
    if (room && member && !isOutdated) rooms.remove(room, member);
    tell(call, 'disconnectedFromRoom', body);
  });

  return { commands: { join: joinOrTell, resync, rejoin: resync, leave } };
}) satisfies LivePart;
