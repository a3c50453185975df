/*
 * Turns a room's present state into analytics events: both loggers describe the episode first, add
 * marks of the room and the player, and pass the result to the partners' `logEvent`.
 */
import type { Room } from './room';

type Values = Record<string, unknown>;

/** The room's episode as analytics know it, from what the catalogue holds now. */
function describeEpisode({ partners, storyId }: Room) {
  const { episodes } = partners;
  const episodeId = storyId === null ? undefined : episodes.getEpisodeId(storyId);
  const metadata = episodeId ? episodes.getFromStoriesById(episodeId) : undefined;
  // With `storyId` 12 and no episode id found, `story_uuid` is 12 and `isInstant` false; with
  // null, `story_uuid` is empty, so a heartbeat reports the key 'unknown' instead.
  return {
    key: metadata?.key ?? 'unknown',
    isInstant: episodeId !== undefined,
    data: { story_uuid: episodeId ?? storyId ?? '', story_revision: metadata?.version ?? '' },
  };
}

export function logRoomEvent(room: Room, name: string, parameters: Values = {}) {
  const { key, isInstant, data } = describeEpisode(room);
  const common = {
    story_key: key,
    player_id: room.partners.user.id,
    multiplayer_room_id: room.getRoomId(),
    instant: isInstant,
    chat_enabled: room.video.joined,
  };
  // The common values are spread last, so a caller's parameter of the same name can't replace
  // them.
  room.partners.Managers.analytics.logEvent(name, { ...parameters, ...common }, data);
}

export function logHeartbeatEvent(room: Room, name: string, details: Values) {
  const { key, data } = describeEpisode(room);
  const guestRole = room.people.canBroadcast ? 'broadcaster' : 'audience';
  const common = {
    multiplayer_room_id: room.getRoomId(),
    episode_uuid: data.story_uuid || key,
    client_time: Date.now(),
    // Reports know the parameter by this spelling.
    current_multipalyer_role: room.people.host ? 'host' : guestRole,
    video_streaming: room.video.broadcastStarted,
  };
  // The details join the episode's data here, which wins where names clash.
  room.partners.Managers.analytics.logEvent(name, common, { ...details, ...data });
}
