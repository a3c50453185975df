import type { EventReward, ScheduledEvent } from '../../../contracts/game-server/events';
import type { BookId, EpisodeId } from '../../../contracts/story-content';

/** A creator as the administrators' tools know them; an invalid one has only the address that was typed. */
export interface EventHost {
  isValid: boolean;
  email?: string;
  avatarUrl?: string;
  playerId?: string;
  creatorId?: number | null;
  username?: string;
}

/** What the event editor holds. */
export interface EventForm {
  /** Missing for a new event. */
  id?: number;
  isAdmin?: boolean;
  /** A new event comes with its story. */
  isInit?: boolean;
  title?: string;
  /** As the server takes it; an unchanged start stays as the server sent it. */
  startTime?: string;
  bookId?: BookId;
  storyTitle?: string;
  storyType?: ScheduledEvent['storyType'];
  episodeId?: EpisodeId;
  episodeTitle?: string;
  pinned?: 0 | 1;
  hidden?: 0 | 1;
  eventHostData?: EventHost;
  /** The editor changes neither of these two, and an administrator's save must not lose them. */
  description?: string;
  rewardData?: EventReward | null;
}

export function toEventForm(event: ScheduledEvent): EventForm {
  const { startTime, storyId: bookId, storyType, episodeId, pinned, hidden, description, rewardData } = event;
  const kept = { startTime, bookId, storyType, episodeId, pinned, hidden, description, rewardData };
  return { ...kept, id: event.eventId, title: event.eventTitle };
}

export const isComplete = (
  { title, bookId, episodeId, startTime, eventHostData }: EventForm,
  isAdminMode: boolean,
) => Boolean(title && bookId && episodeId && startTime && (!isAdminMode || eventHostData?.isValid));
