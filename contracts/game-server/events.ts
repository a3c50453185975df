import type { BookId, EpisodeId } from '../story-content';

/** Minutes by which a host may start an event early. */
export const SCHEDULED_EVENT_TIME_BEFORE = 15;
export const SCHEDULED_EVENT_TITLE_LIMIT = 60;

export interface EventReward {
  title: string;
  amount: number;
  type: string;
  shortDescription?: string;
  fullDescription?: string;
  icon?: string;
}

/** A scheduled live event. Instants are ISO-8601 in UTC. */
export interface ScheduledEvent {
  eventId: number;
  eventTitle: string;
  description: string;
  /** 0 upcoming, 1 live, 2 past. */
  status: 0 | 1 | 2;
  startTime: string;
  /** From here on the host may start the session. */
  timeBefore: string;
  /** From here on it can no longer be started or joined. */
  timeAfter: string;
  storyId: BookId;
  episodeId: EpisodeId;
  storyType: 'regular' | 'competitive';
  pinned: 0 | 1;
  hidden: 0 | 1;
  creatorId: number;
  playerId: string;
  hostUsername: string;
  avatarUrl: string;
  /** The event's live session; 0 while there is none. */
  multiplayerId: number;
  attendees: number;
  rewardData: EventReward | null;
  rulesName?: string | null;
  /** Keyed by the winners' player ids. */
  winningPlayers?: Record<string, unknown> | null;
}

export interface EventWinner {
  originalPlayerId: string;
  playerId: string;
  username: string;
  avatarUrl: string;
}

export interface EventSchedule {
  events: ScheduledEvent[];
  /** Times in which no event may start. */
  blockedTimes: { start_time: string; end_time: string }[];
  isAdmin: boolean;
}

export interface CompetitiveEvents {
  events: ScheduledEvent[];
  /** Formatted rules texts by rules name. */
  rulesTypes: Record<string, string>;
  allWinners: EventWinner[];
}

export interface EventFields {
  storyId: BookId;
  episodeId: EpisodeId;
  /** "YYYY-MM-DD HH:mm:ss" in UTC. */
  startTime: string;
  eventTitle: string;
  storyType: 'regular' | 'competitive';
}

export interface AdminEventFields extends EventFields {
  pinned: 0 | 1;
  hostPlayerId: string;
  hidden: 0 | 1;
  description: string;
  rewardData: EventReward | null;
}

type AdminKey = { adminKey?: string | null };
type EventId = { eventId: number };
type Saved = { success: boolean; eventId?: number };

export interface EventsApi {
  '/getEventScheduleV2': { request: AdminKey; answer: EventSchedule };
  '/getScheduledEventV2': { request: EventId; answer: ScheduledEvent | null };
  '/addScheduledEvent': { request: EventFields; answer: Saved };
  '/updateScheduledEvent': { request: EventId & EventFields; answer: Saved };
  '/addScheduledEventAsAdmin': { request: AdminEventFields & AdminKey; answer: Saved };
  '/updateScheduledEventAsAdmin': { request: EventId & AdminEventFields & AdminKey; answer: Saved };
  '/deleteScheduledEvent': { request: EventId; answer: unknown };
  '/addScheduledEventAttendee': { request: EventId; answer: unknown };
  '/removeScheduledEventAttendee': { request: EventId; answer: unknown };
  '/getAttendingScheduledEvents': { request: undefined; answer: { eventsAttending: number[] } };
  '/getCompetitiveEvent': { request: EventId; answer: ScheduledEvent };
  /** The list, or the one event of a room when its id is sent. */
  '/getCompetitiveEvents': {
    request: AdminKey & { multiplayerId?: number };
    answer: CompetitiveEvents & { event?: ScheduledEvent[] };
  };
}
