import { app } from '../../app/registry';
import type { Room } from './room';

type Values = Record<string, unknown>;

/** The room's episode as analytics know it, from what the catalogue holds now. */
function describeEpisode({ storyId }: Room) {
  const episodeId = app.Managers.serverGateway.storyLookup.storyIdToEpisodeId.get(String(storyId));
  const metadata = episodeId ? app.episodes.getFromStoriesById(episodeId) : undefined;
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
    player_id: app.user.id,
    multiplayer_room_id: room.getRoomId(),
    instant: isInstant,
    chat_enabled: app.Managers.videoBroadcaster.joined,
  };
  app.Managers.analytics.logEvent(name, { ...parameters, ...common }, data);
}

export function logHearbeatEvent(room: Room, name: string, details: Values) {
  const { key, data } = describeEpisode(room);
  const guestRole = room.people.canBroadcast ? 'broadcaster' : 'audience';
  const common = {
    multiplayer_room_id: room.getRoomId(),
    episode_uuid: data.story_uuid || key,
    client_time: Date.now(),
    // Reports know the parameter by this spelling.
    current_multipalyer_role: room.people.host ? 'host' : guestRole,
    video_streaming: app.Managers.videoBroadcaster.broadcastStarted,
  };
  app.Managers.analytics.logEvent(name, common, { ...details, ...data });
}
