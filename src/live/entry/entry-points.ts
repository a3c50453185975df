import type { EpisodeId, EpisodeNumber } from '../../../contracts/story-content';
import { SCREEN_TYPE } from '../../config/enumerations';

/** How one way into a room differs from the others. */
export interface EntryRules {
  /** What is asked about an existing room; the start status unless given. */
  status?: 'getMultiplayerStatus' | 'getMultiplayerState';
  /** It is asked once more after the permission. */
  asksTwice?: true;
  /** Where the player lands when the room can't be entered, if they had nothing to lose. */
  fallback?: 'showMainScreen' | 'showDiscoveryNewScreen';
  /** The caller shows the text of a refusal. */
  isQuiet?: true;
  /** A full room is refused here; else the server opens another. */
  refusesFullRoom?: true;
  /** The episode that the caller names must still be the room's. */
  checksStory?: true;
  /** For the analytics event of the tap. */
  source?: SCREEN_TYPE;
  /** The tap says "Go live": whoever opens a room by it is on air there at once. */
  goesLive?: true;
  /** A new room always needs the permission. An existing one: it is asked for, looked up, or neither. */
  permission?: 'request' | 'state';
  /** Never joins a room that waits with the episode already. */
  newRoom?: true;
  /** When the page stack closes; else it stays until the lobby opens. */
  closesPages?: 'first' | 'last';
  backToScreenType?: SCREEN_TYPE;
  /** The player returns to the room that they are in. */
  isResuming?: true;
}

const listed = { asksTwice: true, permission: 'state' } as const;

export const ENTRY_POINTS = {
  roomLink: {
    status: 'getMultiplayerStatus',
    fallback: 'showMainScreen',
    refusesFullRoom: true,
    closesPages: 'last',
  },
  eventLink: { status: 'getMultiplayerState', permission: 'request' },
  createSession: { source: SCREEN_TYPE.Story, newRoom: true, goesLive: true },
  listedSession: { ...listed, checksStory: true, closesPages: 'last' },
  feedStrip: { ...listed, isQuiet: true },
  discoveryStrip: { ...listed, status: 'getMultiplayerStatus', isQuiet: true },
  liveFeed: { status: 'getMultiplayerStatus', backToScreenType: SCREEN_TYPE.EventSchedule },
  schedule: {
    ...listed,
    source: SCREEN_TYPE.Schedule,
    newRoom: true,
    goesLive: true,
    closesPages: 'first',
  },
  competition: { ...listed, source: SCREEN_TYPE.Competitive, newRoom: true },
  promotion: { source: SCREEN_TYPE.MultiplayerSuggestions },
  episodeSelection: { source: SCREEN_TYPE.Feed, goesLive: true },
  resume: {
    status: 'getMultiplayerStatus',
    fallback: 'showDiscoveryNewScreen',
    isQuiet: true,
    isResuming: true,
  },
} as const satisfies Record<string, EntryRules>;

export type EntryPoint = keyof typeof ENTRY_POINTS;

/** The room to enter: an existing one by its number, else a new one for the episode. */
export interface EntryTarget {
  multiplayerId?: number | string | null;
  /** For a new room. */
  episodeId?: EpisodeId;
  /** The episode that an existing room was listed with. */
  episodeNumber?: EpisodeNumber | string;
  /** A friend's invitation, as against a link that was shared with everybody. */
  isInvitation?: boolean;
  /** The event whose link was followed. */
  eventId?: number | string;
  /** The player's role in a competition. */
  role?: number;
  /** The caller shows the text of a refusal. */
  isQuiet?: boolean;
  /** The player has left the place that is still on screen, so a failure doesn't keep them there. */
  hasLeft?: boolean;
  /** Asked before the lobby opens: false once the player has gone elsewhere. */
  isWanted?(): boolean;
}

/** "busy": another entry is under way. Unless the entry is quiet, the player has seen an error's message. */
export type EntryResult = { status: 'entered' | 'busy' } | { status: 'error'; message: string };
