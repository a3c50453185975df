import type { ChoiceKind } from '../../../contracts/live/records';
import type { RelayedEvents } from '../../../contracts/live/room-events';
import type { EpisodeContent, StoryBranch } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { ChoiceType } from '../../config/enumerations';
import type { DecoratedAnswer } from '../../memory/answers/answer-look';
import type { UniversalRewardModalViewData } from '../../memory/choice-memory-manager';
import type { Thread } from '../../memory/progress/threads';
import type { RoomCallbacks } from '../../multiplayer/room/room-callbacks';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { StoryPlayer } from '../create-story-player';
import type { EpisodePlay } from '../episode-play';
import type { StoryPath } from '../state/screen-state';
import type { StoryTopPanel } from '../top-panel/story-top-panel';

declare module '../../app/registry' {
  interface App {
    /** There once the code of rooms has loaded. */
    liveSession?: LiveSession;
  }
}

/** The room that the player is in. */
export interface Room {
  /** Its story runs. */
  playing: boolean;
  readonly host: boolean;
  readonly hostId: string | null;
  readonly hostName: string | null;
  /** Which part of the audience the player belongs to. */
  readonly audienceType: string;
  readonly multiplayerId: number | null;
  /** The story advances by itself; else the host leads. */
  readonly timed: boolean;
  readonly leaderboardOpen: boolean;
  /** From the host's own advance until the room has heard it. */
  readonly waitingForOwnAdvance: boolean;
  readonly shouldConfirmJoin: boolean;
  readonly joinConfirmed: boolean;
  /** The host's last advance, for a player who joins a running story. */
  readonly startingStoryPath: Partial<StoryPath> | null;
  readonly startingDecisionCount: number | undefined;
  /** The author's share of the room's hearts, and what a spin-off owes its template: fractions. */
  readonly streamShare?: number | null;
  readonly spinOffShare?: number | null;
  /** Where this player's story screen is. */
  currentPath: Partial<StoryPath> | undefined;
  addCallback: RoomCallbacks['addCallback'];
  signalAdvance(path: StoryPath): void;
  resetWaitingForOwnAdvance(): void;
  addDecisionPoint(branch: string): void;
  confirmJoin(): void;
  startVoteTimer(
    id: AnyEpisodeId,
    branch: string,
    branchId: number,
    decisionCount: number,
    type: ChoiceKind,
  ): void;
  leaveRoom(wasPlaying?: boolean): unknown;
  addMultiplayerExperience(amount: number): void;
  grantMultiplayerExperience(): void;
  logEvent(name: string): void;
}

export interface RoomServer {
  readonly isConnected: boolean;
  /** Every player of the room hears the event, the sender too. */
  broadcastToRoomFromClient(
    room: Room['multiplayerId'],
    event: keyof RelayedEvents,
    data: object,
  ): Promise<unknown>;
  streamLog(room: Room['multiplayerId'], record: Record<string, unknown>): Promise<unknown>;
}

export interface RoomVideo {
  /** One player's video covers the screen. */
  readonly isShowingLargeVideo: boolean;
}

/** An opened episode, with all through which a room steers it. */
export interface StoryOnScreen {
  play: EpisodePlay;
  player: StoryPlayer;
  el: HTMLElement;
  renderer: GameplayRenderer;
  topPanel: StoryTopPanel;
}

/** What the room adds to the story screen, in the order of an episode. */
export interface RoomScreen {
  /** The screen begins to load the room's episode. */
  open(): void;
  /** Builds the control bar, audience, cheers, goals and the live chat into their regions. */
  build(story: StoryOnScreen): void;
  /** The episode is known: names the host, counts the audience, takes up a competition. True for a tournament. */
  enterEpisode(episode: EpisodeContent): boolean;
  /** The episode stands ready: the panels start, and the room's events reach the screen. */
  start(): void;
  /** A tap on the story first closes what the control bar has open. True when it did. */
  closeOpenControl(): boolean;
  /** A step begins to load: what was timed for the one before ends. */
  beginStep(): void;
  /** Everybody sees a changed memory. Resolves after the host's dismissal, with whether this phone goes on. */
  showMemoryAlert(alert: MemoryAlert): Promise<boolean>;
  /** A step is on screen; timed rooms move on by themselves after reading its text. */
  multiplayerAdvance(text?: string): void;
  /** A choice is on screen: countdown, "Start Vote Timer", and who may answer. */
  showChoice(branch: StoryBranch): void;
  /** The player votes. */
  choiceSelectedMultiplayer(answer: DecoratedAnswer): void;
  /** The host goes on after a vote. */
  onClickContinueButton(): void;
  getChoiceType(): ChoiceKind;
  displayLeaderboard(): void;
  closeLeaderboard(): void;
  /** The session's end of an episode, with its leaderboard. */
  showResults(): void;
  /** Resolves when the player may leave: at once, or after the prompt to cheer a creator who hosts. */
  promptExit(): Promise<unknown>;
  /** The network is gone or back while the leaderboard covers the story. */
  setOffline(isOffline: boolean): void;
  pause(): void;
  resume(): Promise<void>;
  /** The screen goes. The room is left a moment later, unless its story opens again. */
  cleanup(): void;
}

/** A live session as the story screen knows it. */
export interface LiveSession {
  room: Room;
  server: RoomServer;
  video: RoomVideo;
  screen: RoomScreen;
}

/** What the host tells the room about a changed memory. */
export type MemoryAlert = UniversalRewardModalViewData & { thread: Thread | undefined };

/** Only competitors may answer, and a wrong answer takes them out. */
export const isElimination = ({ stepTypeMode }: Pick<StoryBranch, 'stepTypeMode'>) =>
  stepTypeMode === ChoiceType.Elimination;

const nothing = () => undefined;

/** The answers of a reader who is in no room. */
export const readingAlone: LiveSession = {
  room: {
    playing: false,
    host: false,
    hostId: null,
    hostName: null,
    audienceType: '',
    multiplayerId: null,
    timed: false,
    leaderboardOpen: false,
    waitingForOwnAdvance: false,
    shouldConfirmJoin: false,
    joinConfirmed: false,
    startingStoryPath: null,
    startingDecisionCount: undefined,
    currentPath: undefined,
    addCallback: () => nothing,
    signalAdvance: nothing,
    resetWaitingForOwnAdvance: nothing,
    addDecisionPoint: nothing,
    confirmJoin: nothing,
    startVoteTimer: nothing,
    leaveRoom: nothing,
    addMultiplayerExperience: nothing,
    grantMultiplayerExperience: nothing,
    logEvent: nothing,
  },
  server: {
    isConnected: false,
    broadcastToRoomFromClient: async () => undefined,
    streamLog: async () => undefined,
  },
  video: { isShowingLargeVideo: false },
  screen: {
    open: nothing,
    build: nothing,
    enterEpisode: () => false,
    start: nothing,
    closeOpenControl: () => false,
    beginStep: nothing,
    showMemoryAlert: async () => true,
    multiplayerAdvance: nothing,
    showChoice: nothing,
    choiceSelectedMultiplayer: nothing,
    onClickContinueButton: nothing,
    getChoiceType: () => ChoiceType.Regular,
    displayLeaderboard: nothing,
    closeLeaderboard: nothing,
    showResults: nothing,
    promptExit: async () => undefined,
    setOffline: nothing,
    pause: nothing,
    resume: async () => undefined,
    cleanup: nothing,
  },
};

/** The session whose story runs now, else that of a reader alone. */
export const playingSession = () => (app.liveSession?.room.playing ? app.liveSession : readingAlone);

/** The player's part in a session, as analytics name it. */
export function roleDetails({ room }: LiveSession) {
  const role = room.host ? 'host' : room.audienceType;
  return { multiplayer: room.playing, role: room.playing ? role : '' };
}
