/*
 * Carries out the commands by which a room is run: roles and cameras, muting, the large video,
 * removing a player and ending the room. Handlers check the sender's right, change the room or the
 * member, and then send the new state to the room; several also raise the "change" event for other
 * parts of the server. Removal and shutdown are open to certain members besides the host.
 */
import { z } from 'zod';
import { block, otherPlayer } from '../game-server/blocks';
import { count } from '../plumbing/checks';
import { keepOut } from './admission';
import { fromHost, fromMember, guestOf, type LivePart, playerId, refuse, requireHost } from './commands';
import { type Member, type Room, tell } from './room';

const ROLE = { audience: 0, broadcaster: 1, competitor: 2 };
const CAMERA = { disabled: 0, enabled: 1, requested: 2 } as const;

/** What the host decides: who is seen and heard, who must go, and when the room ends. */
export const hostControls = (({ rooms, state }) => {
  function setCamera(room: Room, member: Member, cameraPermission: Member['cameraPermission']) {
    member.cameraPermission = cameraPermission;
    room.emit('refreshPermissions', { playerId: member.playerId, cameraPermission });
  }

  return {
    commands: {
      changeRole: fromMember({ otherPlayerId: playerId, role: z.literal([0, 1, 2]) }, call => {
        const { room, body } = call;
        // Who competes is not for the players to say.
        if (body.role === ROLE.competitor) return;
        // Role 2 has returned above, so a member who asks for it gets no refusal and no effect;
        // the other two roles need the host.
        requireHost(room, call.playerId);
        const guest = guestOf(room, body.otherPlayerId);
        const canBroadcast = body.role === ROLE.broadcaster;
        // Only a promotion is checked. Somebody who broadcasts already passes even when all places
        // are taken, and a demotion needs neither camera nor place.
        if (canBroadcast && !guest.canBroadcast) {
          if (guest.cameraPermission !== CAMERA.enabled) throw refuse('The guest has not allowed the camera');
          if (room.broadcasters.length >= room.maxBroadcasters) throw refuse('No place is free');
        }
        guest.canBroadcast = canBroadcast;
        room.announceBroadcasters();
        rooms.emit('change', room);
      }),

      requestVideoPermission: fromHost({ targetPlayerId: playerId }, ({ room, body }) => {
        const guest = guestOf(room, body.targetPlayerId);
        // A camera that is allowed already stays so instead of falling back to "requested"; the
        // question goes out either way.
        if (guest.cameraPermission !== CAMERA.enabled) setCamera(room, guest, CAMERA.requested);
        tell(guest, 'requestPermissions', {
          status: 'request',
          message: 'The host would like to see and hear you. Allow your <b>camera and microphone</b>?',
        });
      }),

      setVideoPermissionStatus: fromMember({ hasCameraPermission: count }, ({ room, member, body }) =>
        setCamera(room, member, body.hasCameraPermission === 1 ? CAMERA.enabled : CAMERA.disabled),
      ),

      hostMutePlayer: fromHost({ targetPlayerId: playerId, mute: z.boolean() }, ({ room, body }) => {
        const guest = guestOf(room, body.targetPlayerId);
        room.muted[body.mute ? 'add' : 'delete'](guest.playerId);
        room.emit('muteChange', { muted: [...room.muted] });
        rooms.emit('change', room);
      }),

      hostSetMuteAll: fromHost({ muted: z.boolean() }, ({ room, body }) => {
        // A flag of its own, apart from the set of muted players: lifting it leaves those muted
        // one by one as they were.
        room.allAreMuted = body.muted;
        room.emit('setMuteAll', body);
        rooms.emit('change', room);
      }),

      setLargeVideo: fromHost({ largeVideo: z.boolean() }, ({ room, body }) =>
        room.setLargeVideo(body.largeVideo),
      ),

      // A profile offers this to the chat's moderators too, and for anybody, in the room or not.
      hostKickPlayer: fromMember({ targetPlayerId: playerId }, ({ room, member, body }) => {
        if (!member.isChatModerator) requireHost(room, member.playerId);
        // A phone that was signed out still goes by the id of a player who stayed with the account.
        const target = room.members.get(body.targetPlayerId)?.mainPlayerId ?? body.targetPlayerId;
        const mainPlayerId = otherPlayer(state, member.mainPlayerId, target);
        // Compared by main id, so the host can't be removed by way of another phone of the same
        // account either.
        if (mainPlayerId === room.host?.mainPlayerId) throw refuse('The host is not removed');
        block(state, member.mainPlayerId, mainPlayerId);
        keepOut(room, { mainPlayerId });
        // They may be here with several phones, and watch from other windows.
        for (const [socket, watcher] of room.spectators)
          if (watcher.mainPlayerId === mainPlayerId) rooms.unwatch(socket);
        // A copy, since members are removed while it is walked.
        for (const guest of [...room.members.values()]) {
          if (guest.mainPlayerId !== mainPlayerId) continue;
          // Sent before the removal, while the guest is still in the room to hear it.
          room.emit('kicked', { player: guest.playerId });
          rooms.remove(room, guest);
        }
      }),

      multiplayerShutDown: fromMember({}, ({ room, member }) => {
        if (!member.isTrusted) requireHost(room, member.playerId);
        const who = member === room.host ? 'The host' : 'A moderator';
        room.emit('shutDown', { message: `${who} has ended this livestream.` });
        rooms.end(room);
      }),
    },
  };
}) satisfies LivePart;
