import type { EpisodeId, EpisodeNumber } from '../story-content';
import type {
  Build,
  LeaderboardReply,
  MultiplayerLobbiesResult,
  ParticipantsReply,
  RoomEmoji,
  RoomId,
} from './records';
import type { RelayedEvents } from './room-events';

interface AboutRoom extends Build {
  multiplayerId: RoomId;
}

/** With an `errorCode` the room can't be joined, and the other fields are missing. */
export interface RoomStartStatus {
  storyId?: EpisodeNumber;
  started?: boolean;
  errorCode?: string;
  message?: string;
}

export interface RoomStatus extends RoomStartStatus {
  isFull?: boolean;
  users?: { username: string; playerId: string; avatarUrl: string }[];
}

export interface RoomActivity {
  /** 1 while the room lives. */
  active: 0 | 1;
  started?: boolean;
  storyId?: EpisodeNumber;
}

interface ReportAnswer {
  /** False when it was reported before. */
  success: boolean;
  typeName: string;
}

export interface CheerRequest extends AboutRoom {
  isDeveloper: boolean;
  cheeredPlayerId: string;
  cheerId: number | string;
  /** The sender chooses it, so that a repeated cheer is paid once. */
  attempt?: string;
  nodeId: string | null;
  branchId: number | null;
  episodeUid: EpisodeId;
  revision: number | string | null;
  platform: string;
  gameState: unknown;
}

/** The live-session server's POST paths, under its version. Each body begins with the `LiveIdentity`. */
export interface LiveApi {
  '/getMultiplayerLobbiesForStrip': { request: Build; answer: MultiplayerLobbiesResult };
  '/getStoryMultiplayerLobbies': {
    request: Build & { episodeId: EpisodeNumber };
    answer: MultiplayerLobbiesResult;
  };
  /** Whom the caller could cheer there: in their own room, and without one, no host exists. */
  '/getHostData': {
    request: Build & { storyId?: EpisodeNumber | string; multiplayerId?: RoomId };
    answer: { hostExists: boolean; isCreator: boolean };
  };
  '/getMultiplayerLeaderboard': { request: AboutRoom; answer: LeaderboardReply };
  '/multiplayerCheer': { request: CheerRequest; answer: { balance: number } };
  '/reportLivestream': {
    request: { multiplayerId: RoomId; hostPlayerId: string | null; reason: string };
    answer: ReportAnswer;
  };
  '/reportLivestreamMessage': {
    request: {
      multiplayerId: RoomId;
      messageId: string;
      message: string;
      reportedNorvanId: string;
      reason: string;
    };
    answer: ReportAnswer;
  };
  '/muteInChatAndDeleteMessages': {
    request: { multiplayerId: RoomId; reportedNorvanId: string; chatChannelId: string };
    answer: unknown;
  };
  '/broadcastToRoomFromClient': {
    request: Build & { room: RoomId; event: keyof RelayedEvents; data: unknown };
    answer: unknown;
  };
  '/streamLog': { request: AboutRoom & { data: unknown }; answer: unknown };
  '/inviteToGroup': {
    request: AboutRoom & { friendPlayerId: string; storyId: EpisodeNumber };
    answer: unknown;
  };
  '/getRoomParticipantsV2Web': { request: AboutRoom; answer: ParticipantsReply };
  '/getMultiplayerEmojis': { request: AboutRoom; answer: RoomEmoji[] };
  '/getMultiplayerStatusV2': { request: AboutRoom; answer: RoomStatus };
  '/getMultiplayerStartStatus': { request: AboutRoom; answer: RoomStartStatus };
  '/getMultiplayerState': { request: AboutRoom; answer: RoomActivity };
  '/isFriendInMultiplayerRoom': {
    request: Build & { friendPlayerId: string; storyId: EpisodeNumber };
    answer: { friendInRoom: boolean };
  };
}
