/*
 * Keeps what the room knows of its people in step with the server's events. A handler typically
 * updates the shared people object first, then files players in the audience lists or adjusts the
 * video, and raises a named event once the new state can be read. Where the known players may be
 * out of date, it asks for the participants anew. Changes to whether this player is on air go
 * through setOnAir, which the reconnection handler uses too.
 */
import type { RoomListeners } from '../../../contracts/live/room-events';
import { sameId } from '../../core/data/same-id';
import { raise } from '../../core/raise';
import { Toast } from '../../core/ui/toast';
import type { Room } from '../room/room';
import { flyEmoji } from './fly-emoji';
import { settleHostQuestion } from './request-events';

/** Keeps a sentence that begins with a person's name running from left to right. */
const LEFT_TO_RIGHT = '\u200e';

const HOST_ROLES = { auto: 'auto_host', manual: 'manual_host' };

/** The player has become a broadcaster, or is none any longer. */
export function setOnAir(room: Room, canBroadcast: boolean) {
  room.people.canBroadcast = canBroadcast;
  room.video.setBroadcaster(canBroadcast);
  room.largeVideo.enableLargeVideoSwitch(canBroadcast);
  // A host gets neither of these two roles in the log; newHost logs that change itself.
  if (!room.people.host)
    room.logEvent('multiplayer_change_role', { role: canBroadcast ? 'broadcaster' : 'audience' });
}

/** The microphone would pick it up. */
function stopStorySound({ partners }: Room) {
  const sound = partners.Views.story?.renderer.mainScene?.sound;
  const [first] = sound?.playing ?? [];
  if (first) sound?.stopByKey(first.key);
}

/**
 * Works in one direction only: it mutes when the host demands it, but lifting the demand leaves
 * the microphone as it is.
 */
function obeyMute(room: Room) {
  if (room.people.isMutedByHost && !room.video.isAudioMuted()) room.video.muteAudio(true);
}

/** Who comes and goes, who hosts, who is seen and heard. */
export function peopleEvents(room: Room): Partial<RoomListeners> {
  // Taken once for all handlers, so these objects must be changed in place and not replaced on the
  // room.
  const { audience, people } = room;
  return {
    someoneConnectedToRoom(arrival) {
      const { profile, totalAppCount = people.totalAppCount, totalWebCount = people.totalWebCount } = arrival;
      const { playerId } = profile;
      // Must be compared before the counts are stored. An arrival without a web count falls back
      // to the current one: with 3 guests it compares 3 with 3 and nothing has changed.
      const hasWebChanged = totalWebCount !== people.totalWebCount;
      Object.assign(people, { totalAppCount, totalWebCount });
      const isOnWeb = profile.audienceType === 'webGuest';
      // A host who is already in the table is only filed anew as a broadcaster, not added a second
      // time.
      if (!isOnWeb && sameId(playerId, people.hostId) && people.findPlayer(playerId)) {
        profile.canBroadcast = true;
        people.updateUserAudienceType(profile);
      } else if (!isOnWeb) {
        people._addPlayer(profile);
        audience.addUserToAudienceList(profile);
      }
      if (isOnWeb || hasWebChanged) audience.fileWebGuests();
      room.competition.addUsers([profile]);
      raise('multiplayermanager_playerchange');
      // The table and lists are up to date by now; only the toast is skipped. A player who drops
      // out and returns is announced once.
      if (arrival.isWebGuest || people.isSelf(playerId) || people.announcedJoins.has(playerId)) return;
      people.announcedJoins.add(playerId);
      void Toast.show({
        title: `${LEFT_TO_RIGHT}${profile.username} joined the room!`,
        image: profile.avatarUrl,
        dismissible: true,
      });
    },

    leaving(departure) {
      if (departure.isWebGuest) {
        // A departure that was never counted leaves 0 at 0, not at -1.
        people.totalWebCount = Math.max(0, people.totalWebCount - 1);
        audience.fileWebGuests();
      } else {
        people.removePlayer(departure.playerId);
      }
      room.competition.removeUserByPlayerId(departure.playerId);
      room.callbacks.makeCall('playerLeftWaitingRoom');
      raise('multiplayermanager_playerchange');
    },

    playerLeftRoom: () => raise('multiplayermanager_playerLeft'),

    newHost({ playerId, silent, method, playthroughData }) {
      if (people.playerCount === 0) return;
      // An empty id means that nobody has taken over, so an open question about the host stays
      // open.
      if (playerId) settleHostQuestion();
      // Both are needed further down, after hostId has been overwritten: for the toast, the old
      // host's large video and the log.
      const { hostId: oldHostId, host: wasHost } = people;
      people.hostId = playerId.toLowerCase();
      obeyMute(room);
      // Read after hostId is set and before the player table is emptied below.
      const { hostName } = people;
      room.callbacks.makeCall('newHost', people.hostId, hostName);
      raise('multiplayermanager_playerchange');
      if (!silent && hostName !== null && people.hostId !== oldHostId)
        void Toast.show({
          title: `${LEFT_TO_RIGHT}${hostName} is the new host!`,
          body: people.findPlayer(oldHostId) ? '' : 'The previous host has left the session.',
        });
      room.video.setLargeVideo(oldHostId ?? '', false);
      room.largeVideo.enableLargeVideoSwitch(people.canBroadcast, true);
      if (hostName !== null && room.multiplayerId) {
        // Patrons and followers are the host's: the lists are built anew around the new one.
        people.playerMap.clear();
        audience.clearAudienceLists();
        // Clearing the lists took the web guests' entry along, and they are known here only by
        // their number.
        if (people.totalWebCount > 0) audience.fileWebGuests();
        people.askForParticipants();
      }
      if (people.host) {
        room.partners.Managers.choiceMemoryManager.playthroughData = playthroughData;
        // With the method 'auto' this logs 'auto_host'; without a method it logs 'host'.
        room.logEvent('multiplayer_change_role', { role: (method && HOST_ROLES[method]) ?? 'host' });
      } else if (wasHost) {
        room.logEvent('multiplayer_change_role', { role: 'broadcaster' });
      }
    },

    changeBroadcastersSet({ broadcasters }) {
      // The list of participants that is on its way may be older than this.
      if (broadcasters.some(id => !people.findPlayer(id))) people.askForParticipants();
      for (const player of people.players) {
        // The ids of the list are compared as they arrive, so they match only in lower case.
        player.canBroadcast = broadcasters.includes(player.playerId.toLowerCase());
        // Refiles only those whose place is out of date: a player filed as 'broadcaster' who is no
        // longer listed gives false against true and moves.
        if (player.canBroadcast !== (player.audienceType === 'broadcaster'))
          people.updateUserAudienceType(player);
      }
      const canBroadcast = broadcasters.some(id => people.isSelf(id));
      if (canBroadcast !== people.canBroadcast) {
        if (canBroadcast && room.playing) stopStorySound(room);
        // An empty list in this branch means that this player was on air until now, so the large
        // video is switched off before setOnAir ends the broadcast.
        if (broadcasters.length === 0) {
          room.video.setLargeVideo(people.hostId ?? '', false, undefined, true);
          room.largeVideo.forceToggle(false);
        }
        setOnAir(room, canBroadcast);
      }
      // Raised even when this player's own role stays the same, since others may have changed
      // theirs.
      raise('multiplayermanager_isbroadcasterchange');
    },

    refreshPermissions({ playerId, cameraPermission }) {
      const player = people.findPlayer(playerId);
      if (player) player.cameraPermission = cameraPermission;
      if (people.host) raise('refresh_camera_permissions');
    },

    setLargeVideo({ playerId, largeVideo, videoConfig }) {
      room.video.setLargeVideo(playerId, largeVideo === 1, videoConfig);
    },

    setMuteAll({ muted = false }) {
      people.allAreMuted = muted;
      obeyMute(room);
      raise('multiplayermanager_mutechange');
    },

    muteChange({ muted }) {
      // The message carries the whole list, so whoever is missing from it is no longer muted
      // individually.
      people.hostMuted = new Set(muted.map(id => id.toLowerCase()));
      obeyMute(room);
      raise('multiplayermanager_mutechange');
    },

    update_audience_list({ playerId, isFollowing }) {
      const player = people.findPlayer(playerId);
      if (player) player.isFollower = Boolean(isFollowing);
      people.updateUserAudienceType(player);
    },

    emoji_v2(emoji) {
      if (emoji?.key) flyEmoji(room, emoji.key);
    },

    cheer(cheer) {
      const player = people.findPlayer(cheer.player.playerId);
      // Only a player's first cheer moves them to the patrons; the event below follows each cheer,
      // even from somebody unknown here.
      if (player && !player.isPatron) {
        player.isPatron = true;
        people.updateUserAudienceType(player);
      }
      raise('multiplayer_cheered', cheer);
    },

    roomCheeringHeartsCollected(hearts) {
      people.roomCheeringHeartsCollected = hearts;
      raise('multiplayer_room_cheering_hearts_collected');
    },
  };
}
