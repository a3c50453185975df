/*
 * Asks the server for the running sessions, keeps the last answer and hands it to the subscribers,
 * then updates the footer icon and tells the previous screen which scheduled events are live. Each
 * finished poll sets the timer for the next, so requests from the timer don't pile up. A forced
 * start may overlap a running one, which is why requests are numbered.
 */
import type { MultiplayerLobbiesResult } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { log } from '../../core/log';

declare module '../../app/registry' {
  interface Managers {
    streamsFeedManager: StreamsFeedManager;
  }
}

type StreamsList = Pick<MultiplayerLobbiesResult, 'lobbies'>;
type Subscriber = (result: StreamsList) => unknown;

/** Polls the list of running sessions, once for everybody who shows it. */
export class StreamsFeedManager {
  readonly liveStreamsReloadingTime = 15_000;
  private handlers: { name: string; callback: Subscriber }[] = [];
  private streamsListResult: StreamsList = { lobbies: [] };
  private isLoading = false;
  private streamsLoadingInterval: ReturnType<typeof setTimeout> | undefined;
  private lastAsked = 0;
  private lastAnswered = 0;

  /** Polls now and from then on. It never rejects: after a failure the last answer stays. */
  async start(isForced = false) {
    if (this.isLoading && !isForced) return undefined;
    this.isLoading = true;
    this.stop();
    const request = ++this.lastAsked;
    try {
      const answer = await app.Managers.serverMultiplayer.getMultiplayerLobbiesForStrip();
      // Answers may overtake each other. If request 2 has been answered, lastAnswered is 2 and a
      // late answer to request 1 is dropped.
      if (request > this.lastAnswered) {
        this.lastAnswered = request;
        this.streamsListResult = answer?.lobbies ? answer : { lobbies: [] };
      }
    } catch {
      // The next poll tries again.
    }
    // An overlapping start may have set its timer during the await. Without clearing it, two
    // cycles would run side by side.
    this.stop();
    this.streamsLoadingInterval = setTimeout(() => void this.start(), this.liveStreamsReloadingTime);
    this.call(this.streamsListResult);
    this.isLoading = false;
    this.checkIfAnimateFooterIcon();
    this.checkScheduledEventsForStreamStart();
    return this.streamsListResult;
  }

  stop() {
    clearTimeout(this.streamsLoadingInterval);
  }

  subscribe(name: string, callback: Subscriber) {
    if (!name) throw new Error('callbackName needs at least one char');
    this.handlers.push({ name, callback });
  }

  unsubscribe(name: string) {
    // Builds a new array, so a subscriber may unsubscribe while call() loops over the old one
    // without making it skip the next. Everything under that name goes.
    this.handlers = this.handlers.filter(handler => handler.name !== name);
  }

  getStreamsResult() {
    return this.streamsListResult;
  }

  private call(result: StreamsList) {
    for (const { name, callback } of this.handlers) {
      // Keeps one throwing subscriber from silencing those after it and from rejecting start().
      try {
        callback(result);
      } catch (error) {
        log.error(`[StreamsFeedManager] ${name} failed.`, error);
      }
    }
  }

  private checkIfAnimateFooterIcon() {
    if (this.streamsListResult.lobbies.length) app.footer.startScheduleAnimation();
    else app.footer.stopScheduleAnimation();
  }

  private checkScheduledEventsForStreamStart() {
    const eventIds = this.streamsListResult.lobbies.flatMap(({ eventId }) => (eventId ? [eventId] : []));
    if (eventIds.length) app.getInstance().previousScreen?.markStreamStarts?.(eventIds);
  }
}
