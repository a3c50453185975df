import type { RoomListeners } from '../../../contracts/live/room-events';
import { app } from '../../app/registry';
import { sameId } from '../../core/data/same-id';
import { Toast } from '../../core/ui/toast';
import type { MultiplayerManager } from '../multiplayer-manager';
import { raise } from '../room/room-callbacks';
import { flyEmoji } from './fly-emoji';
import { settleHostQuestion } from './request-events';

const HOST_ROLES = { auto: 'auto_host', manual: 'manual_host' };

/** The player has become a broadcaster, or is none any longer. */
export function takeOwnRole(
  room: MultiplayerManager,
  canBroadcast: boolean,
  isAudioMuted: boolean,
  isVideoMuted: boolean,
) {
  room.canBroadcast = canBroadcast;
  room.video.setBroadcaster(canBroadcast, isAudioMuted, isVideoMuted);
  room.enableLargeVideoSwitch(canBroadcast);
  if (!room.host)
    room.logEvent('multiplayer_change_role', { role: canBroadcast ? 'broadcaster' : 'audience' });
}

/** The microphone would pick it up. */
function stopStorySound() {
  const sound = app.Views.story?.renderer.mainScene?.sound;
  const [first] = sound?.playing ?? [];
  if (first) sound?.stopByKey(first.key);
}

function obeyMute(room: MultiplayerManager) {
  if (room.isMutedByHost && !room.video.isAudioMuted()) room.video.muteAudio(true);
}

/** Who comes and goes, who hosts, who is seen and heard. */
export const peopleEvents = (room: MultiplayerManager): Partial<RoomListeners> => ({
  someoneConnectedToRoom(arrival) {
    const { profile, totalAppCount = room.totalAppCount, totalWebCount = room.totalWebCount } = arrival;
    const { playerId } = profile;
    const hasWebChanged = totalWebCount !== room.totalWebCount;
    Object.assign(room, { totalAppCount, totalWebCount });
    const isOnWeb = profile.audienceType === 'webGuest';
    if (!isOnWeb && sameId(playerId, room.hostId) && room.findPlayer(playerId)) {
      profile.canBroadcast = true;
      room.updateUserAudienceType(profile);
    } else if (!isOnWeb) {
      room._addPlayer(profile);
      room.addUserToAudienceList(profile);
    }
    if (isOnWeb || hasWebChanged) room.fileWebGuests();
    app.Managers.competitiveModeManager.addUsers([profile]);
    room.makeCall('someoneConnectedToRoom', playerId);
    raise('multiplayermanager_playerchange');
    if (arrival.isWebGuest || room.isSelf(playerId) || room.announcedJoins.has(playerId)) return;
    room.announcedJoins.add(playerId);
    void Toast.show({
      title: `${profile.username} joined the room!`,
      image: profile.avatarUrl,
      dismissible: true,
    });
  },

  leaving(departure) {
    if (departure.isWebGuest) {
      room.totalWebCount = Math.max(0, room.totalWebCount - 1);
      room.fileWebGuests();
    } else {
      room.removePlayer(departure.playerId);
    }
    app.Managers.competitiveModeManager.removeUserByPlayerId(departure.playerId);
    room.makeCall('playerLeftWaitingRoom');
    raise('multiplayermanager_playerchange');
  },

  playerLeftRoom() {
    room.makeCall('playerLeftRoom');
    raise('multiplayermanager_playerLeft');
  },

  newHost({ playerId, silent, method, playthroughData }) {
    if (room.playerCount === 0) return;
    if (playerId) settleHostQuestion();
    const { hostId: oldHostId, host: wasHost } = room;
    room.hostId = playerId.toLowerCase();
    obeyMute(room);
    const { hostName } = room;
    room.makeCall('newHost', room.hostId, hostName);
    raise('multiplayermanager_playerchange');
    if (!silent && hostName !== null && room.hostId !== oldHostId)
      void Toast.show({
        title: `${hostName} is the new host!`,
        body: room.findPlayer(oldHostId) ? '' : 'The previous host has left the session.',
      });
    room.video.setLargeVideo(oldHostId ?? '', false);
    room.enableLargeVideoSwitch(room.canBroadcast, true);
    if (hostName !== null && room.multiplayerId) {
      // Patrons and followers are the host's: the lists are built anew around the new one.
      room.playerMap.clear();
      room.clearAudienceLists();
      if (room.totalWebCount > 0) room.fileWebGuests();
      void room.server.fetchParticipants(room.multiplayerId);
    }
    if (room.host) {
      app.Managers.choiceMemoryManager.playthroughData = playthroughData;
      room.logEvent('multiplayer_change_role', { role: (method && HOST_ROLES[method]) ?? 'host' });
    } else if (wasHost) {
      room.logEvent('multiplayer_change_role', { role: 'broadcaster' });
    }
  },

  changeBroadcastersSet({ broadcasters }) {
    for (const player of room.players) {
      player.canBroadcast = broadcasters.includes(player.playerId.toLowerCase());
      if (player.canBroadcast !== (player.audienceType === 'broadcaster'))
        room.updateUserAudienceType(player);
    }
    const canBroadcast = broadcasters.some(id => room.isSelf(id));
    if (canBroadcast !== room.canBroadcast) {
      const { video } = room;
      // Nobody but the room's first host goes on air without having chosen to.
      const startsMuted = !room.isSelf(room.firstHostId);
      const isAudioMuted = startsMuted || room.isMutedByHost || video.isAudioMuted();
      const isVideoMuted = startsMuted || video.isVideoMuted();
      if (canBroadcast && room.playing) stopStorySound();
      if (broadcasters.length === 0) {
        video.setLargeVideo(room.hostId ?? '', false, undefined, true);
        room.forceToggle(false);
      }
      takeOwnRole(room, canBroadcast, isAudioMuted, isVideoMuted);
    }
    raise('multiplayermanager_isbroadcasterchange');
  },

  refreshPermissions({ playerId, cameraPermission }) {
    const player = room.findPlayer(playerId);
    if (player) player.cameraPermission = cameraPermission;
    if (room.host) raise('refresh_camera_permissions');
  },

  setLargeVideo({ playerId, largeVideo, videoConfig }) {
    room.video.setLargeVideo(playerId, largeVideo === 1, videoConfig);
  },

  setMuteAll({ muted = false }) {
    room.allAreMuted = muted;
    obeyMute(room);
    room.makeCall('setMuteAll', { muted });
    raise('multiplayermanager_mutechange');
  },

  muteChange({ muted }) {
    room.hostMuted = new Set(muted.map(id => id.toLowerCase()));
    obeyMute(room);
    raise('multiplayermanager_mutechange');
  },

  update_audience_list({ playerId, isFollowing }) {
    const player = room.findPlayer(playerId);
    if (player) player.isFollower = Boolean(isFollowing);
    room.updateUserAudienceType(player);
  },

  emoji_v2(emoji) {
    if (emoji?.key) flyEmoji(room, emoji.key);
  },

  cheer(cheer) {
    const player = room.findPlayer(cheer.player.playerId);
    if (player && !player.isPatron) {
      player.isPatron = true;
      room.updateUserAudienceType(player);
    }
    raise('multiplayer_cheered', cheer);
  },

  roomCheeringHeartsCollected(hearts) {
    room.roomCheeringHeartsCollected = hearts;
    raise('multiplayer_room_cheering_hearts_collected');
  },
});
