/*
 * Answers what players ask about live rooms: the lists of open lobbies, the state of one room, its
 * people, and invitations by push message. Most requests about one room share a lookup that treats
 * a room the caller is kept out of like a closed one. Lists go over all rooms instead and let
 * listeners of the rooms' events take part, once before the rooms are read and again for each
 * lobby.
 */
import { z } from 'zod';
import type { Lobby, RoomEmoji } from '../../contracts/live/records';
import { friendshipStatus } from '../game-server/friendships';
import { callerOf, mainPlayerIdOf } from '../game-server/players';
import { checked, count } from '../plumbing/checks';
import { type Call, Refusal } from '../plumbing/framework';
import { sendPush } from '../push/send-push';
import { identify, isKeptOut, isOpenTo } from './admission';
import { type LivePart, playerId, refuse } from './commands';
import type { Room } from './room';

const ROOM_CAP = 250;
const aboutRoom = { multiplayerId: count };

/** The app has a picture for each of these names; the text stands in for it. */
export const EMOJIS: RoomEmoji[] = Object.entries({
  heartEyes: '😍',
  fire: '🔥',
  sparkly: '🤩',
  thumbsUp: '👍',
  oneHundred: '💯',
  thinking: '🤔',
  crying: '😭',
  scared: '😱',
  tongue: '😛',
  redFlag: '🚩',
  angry: '😠',
  sick: '🤢',
  angel: '😇',
  devil: '😈',
  clown: '🤡',
  pinchedFingers: '🤌',
}).map(([name, emoji]) => ({ name, emoji }));

/** What players ask about rooms, and their invitations. */
export const directory = (({ rooms, state }) => {
  /** To a player who may not enter it, a room is as good as gone. */
  function visibleRoom(call: Call<{ multiplayerId?: number }>) {
    const player = identify(callerOf(call));
    const room = rooms.get(call.body.multiplayerId ?? 0);
    // Whoever is in the room already sees it in any case; the check for being kept out is for the
    // others.
    return room && (room.members.has(player.playerId) || !isKeptOut(state, room, player)) ? room : undefined;
  }

  // Turns an invisible room into a 404 with "session_ended", the same for a room that has closed
  // and for one that the caller is kept out of, so the answer doesn't tell the two apart.
  function existingRoom(call: Call<{ multiplayerId: number }>) {
    const room = visibleRoom(call);
    if (!room) throw new Refusal(404, { errorCode: 'session_ended', message: 'The room has closed' });
    return room;
  }

  // The room must have a host, because three fields come from it. Commas in the broadcasters'
  // names become spaces, since the names are joined by commas: "a,b" and "c" give "a b,c".
  function toLobby(room: Room): Lobby {
    const { book, episode } = room.story;
    const { username, avatarUrl, playerId } = room.host!;
    const lobby: Lobby = {
      id: room.id,
      sessionId: room.id,
      story_id: room.storyId,
      storyUuid: book.record.id,
      episodeUuid: episode.entry.id,
      chapter: episode.entry.chapter,
      started: room.started,
      startDate: room.startDate,
      username,
      avatar_url: avatarUrl,
      player_id: playerId,
      userCount: room.members.size,
      broadcasterCount: room.broadcasters.length,
      broadcasters: room.broadcasters.map(member => member.username.replaceAll(',', ' ')).join(','),
      app_participants: room.members.size,
      web_participants: 0,
    };
    rooms.emit('lobby', room, lobby);
    return lobby;
  }

  async function list(call: Call<unknown>, isWanted: (room: Room) => boolean) {
    const player = identify(callerOf(call));
    const waits: Promise<unknown>[] = [];
    rooms.emit('list', waits);
    // Listeners have pushed their promises during the emit. One that fails doesn't spoil the list,
    // and the rooms are read only after all have settled, so whatever they changed is seen.
    await Promise.allSettled(waits);
    const listed = rooms.all.filter(room => isWanted(room) && isOpenTo(state, room, player));
    return { lobbies: listed.map(toLobby), roomCap: ROOM_CAP };
  }

  return {
    paths: {
      '/getMultiplayerLobbiesForStrip': call => list(call, () => true),
      '/getStoryMultiplayerLobbies': checked({ episodeId: count }, call =>
        list(call, room => room.storyId === call.body.episodeId),
      ),

      '/getMultiplayerStatusV2': checked(aboutRoom, call => {
        const room = existingRoom(call);
        const { started, storyId, members } = room;
        const users = [...members.values()].map(({ username, playerId, avatarUrl }) => ({
          username,
          playerId,
          avatarUrl,
        }));
        // Fullness matters only to somebody who would still have to enter: a member of a full room
        // is told false.
        return { isFull: room.isFull && !members.has(callerOf(call).ownId), started, storyId, users };
      }),
      '/getMultiplayerStartStatus': checked(aboutRoom, call => {
        const { started, storyId } = existingRoom(call);
        return { started, storyId };
      }),
      '/getMultiplayerState': checked(aboutRoom, call => {
        const room = visibleRoom(call);
        return room ? { active: 1, started: room.started, storyId: room.storyId } : { active: 0 };
      }),

      '/getHostData': checked({ multiplayerId: count.optional() }, call => {
        const player = identify(callerOf(call));
        // Without a room id the caller stands in as host, so `hostExists` is false and `isCreator`
        // tells about the caller.
        const host = call.body.multiplayerId ? visibleRoom(call)?.host : player;
        // Main ids are compared, so a host on another phone of the same account isn't somebody
        // else.
        const isOther = host !== undefined && host.mainPlayerId !== player.mainPlayerId;
        return { hostExists: isOther, isCreator: host?.isCreator ?? false };
      }),

      '/getRoomParticipantsV2Web': checked(aboutRoom, call => {
        const room = existingRoom(call);
        // Former members who are now kept out are left out; of the rest at most the last 250 are
        // described.
        const gone = [...room.former.values()].filter(member => !isKeptOut(state, room, member));
        return {
          participants: rooms.participants(room),
          oldParticipants: gone.slice(-ROOM_CAP).map(member => rooms.describe(room, member)),
        };
      }),

      '/getMultiplayerEmojis': call => {
        callerOf(call);
        return EMOJIS;
      },

      '/isFriendInMultiplayerRoom': checked({ friendPlayerId: playerId, storyId: z.number() }, call => {
        callerOf(call);
        const { friendPlayerId: friend, storyId } = call.body;
        const members = rooms.all.flatMap(room =>
          room.storyId === storyId ? [...room.members.values()] : [],
        );
        return { friendInRoom: members.some(one => one.playerId === friend || one.mainPlayerId === friend) };
      }),

      '/inviteToGroup': checked({ ...aboutRoom, friendPlayerId: playerId }, call => {
        const room = existingRoom(call);
        const inviter = room.members.get(callerOf(call).ownId);
        const { friendPlayerId } = call.body;
        if (!inviter) throw refuse('The player is not in that room');
        // The friendship is looked up between main ids, while the push below goes to the id that
        // the caller named.
        const friendId = mainPlayerIdOf(state, friendPlayerId) ?? '';
        if (friendshipStatus(state, inviter.mainPlayerId, friendId) !== 'friends')
          throw refuse('Only friends can be invited');
        const push = {
          title: `${inviter.username} invited you`,
          body: `Read “${room.story.book.record.title}” together, live now.`,
          image: inviter.avatarUrl,
          type: 'multiplayer',
          cta: 'Join',
          action: `gotohash:lobby/${room.id}/${inviter.playerId}`,
        };
        sendPush(state, friendPlayerId, 'live_events', push, `room ${room.id} by ${inviter.mainPlayerId}`);
        return {};
      }),
    },
  };
}) satisfies LivePart;
