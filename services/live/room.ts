import type { Server, Socket } from 'socket.io';
import type { Advance, CameraPermissionValue, RoomId, StoryKind } from '../../contracts/live/records';
import type { RoomEvents } from '../../contracts/live/room-events';
import type { LibraryBook, LibraryEpisode } from '../../library/compiler/load-library';
import { revenueSharesOf } from '../game-server/story-map';
import type { State } from '../plumbing/state';

/** Who a player is, as it was when they joined. */
export interface Identity {
  /** The device's own id, in lower case. */
  playerId: string;
  /** The player whose data the account's devices share: hearts, follows and blocks are theirs. */
  mainPlayerId: string;
  norvanId: string;
  authorId: number;
  username: string;
  avatarUrl: string;
  isCreator: boolean;
  isChatModerator: boolean;
  /** An administrator. */
  isTrusted: boolean;
}

export interface Member extends Identity {
  canBroadcast: boolean;
  cameraPermission: CameraPermissionValue;
  /** Missing while the connection is broken. */
  socket?: Socket;
  /** Cancels the end of the time in which a broken connection may come back. */
  keepPlace?: () => void;
}

export interface RoomStory {
  book: LibraryBook;
  episode: LibraryEpisode;
}

/** One live room. Whatever else belongs to a room keeps its state in a `WeakMap` by it. */
export class Room {
  /** In the order of their arrival. */
  readonly members = new Map<string, Member>();
  /** Those who have left. */
  readonly former = new Map<string, Member>();
  /** Who watches from the live feed, by connection. They hear the room's events and are no part of it. */
  readonly spectators = new Map<Socket, Identity>();
  /** Empty after the host has left, until somebody takes over. */
  hostId = '';
  timed = false;
  max = 250;
  maxBroadcasters = 4;
  readonly muted = new Set<string>();
  allAreMuted = false;
  /** What the host's switch says. */
  largeVideo = false;
  started = false;
  leaderboardActive = false;
  /** The episode that the host has announced on the leaderboard. */
  nextStory: RoomStory | undefined;
  /** Who hosted when the episode ended: cheers on the leaderboard go to them. */
  cheerHost: Identity | undefined;
  lastAdvance: Advance | null = null;
  /** The decisions before `lastAdvance`. */
  decisionCount = 0;

  constructor(
    readonly id: RoomId,
    public story: RoomStory,
    readonly startDate: string,
    private readonly io: Server,
    private readonly state: State,
  ) {}

  /** The name of the room among the sockets, and of its video channel. */
  get channel() {
    return `room${this.id}`;
  }

  get storyId() {
    return Number(this.story.episode.storyId);
  }

  get storyType(): StoryKind {
    return this.story.book.record.tournament?.isTournament ? 'competitive' : 'regular';
  }

  get host() {
    return this.members.get(this.hostId);
  }

  get broadcasters() {
    return [...this.members.values()].filter(member => member.canBroadcast);
  }

  /** Nobody knows where a timed room's story is, so nobody can join it once it runs. */
  get isFull() {
    return this.members.size >= this.max || (this.timed && this.started);
  }

  get shares() {
    const { revenueShare, revenueSpinOffShare } = revenueSharesOf(this.state, this.story.book);
    return { streamShare: revenueShare, spinOffShare: revenueSpinOffShare };
  }

  get progress() {
    return {
      revision: this.story.episode.entry.version,
      lastAdvance: this.lastAdvance,
      decisionCount: this.decisionCount,
    };
  }

  /** While the host's line is broken, nothing arrives that could fill the screens. */
  get videoSize() {
    const isLarge = this.largeVideo && this.host?.socket !== undefined;
    return { playerId: this.hostId, largeVideo: Number(isLarge) };
  }

  /** Nothing past the end of a branch. */
  stepAt({ branch, index }: Pick<Advance, 'branch' | 'index'>) {
    return this.story.episode.content.branches[branch]?.steps?.[index];
  }

  /** A broadcaster whom the host has not muted. */
  mayBeHeard(playerId: string) {
    const isMuted = playerId !== this.hostId && (this.allAreMuted || this.muted.has(playerId));
    return !isMuted && (this.members.get(playerId)?.canBroadcast ?? false);
  }

  /** To every socket that has joined `channel`. */
  emit<Name extends keyof RoomEvents>(name: Name, data: RoomEvents[Name]) {
    this.io.to(this.channel).emit(name, data);
  }

  announceBroadcasters() {
    this.emit('changeBroadcastersSet', { broadcasters: this.broadcasters.map(({ playerId }) => playerId) });
  }

  setLargeVideo(isLarge: boolean) {
    this.largeVideo = isLarge;
    this.emit('setLargeVideo', this.videoSize);
  }
}

/** To one member or visitor. */
export function tell<Name extends keyof RoomEvents>(
  { socket }: { socket?: Socket },
  name: Name,
  data: RoomEvents[Name],
) {
  socket?.emit(name as string, data);
}
