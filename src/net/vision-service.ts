/*
 * Fetches one event's count over HTTP and turns a failed request into 0, so that callers need no
 * error handling of their own.
 */
import type { EventCounterApi } from '../../contracts/event-counter';
import type { HttpClient } from './http-client';

declare module '../app/registry' {
  interface Managers {
    visionService: VisionService;
  }
}

/** How many users followed an event's call to action. */
export class VisionService {
  constructor(private readonly options: { http: HttpClient; visionApiUrl: string }) {}

  /** 0 when the service can't say. */
  async getCounter(eventId: number | string): Promise<number> {
    const { http, visionApiUrl } = this.options;
    try {
      // Encoding keeps the id one path segment: 'a/b' is sent as 'a%2Fb'.
      const address = `${visionApiUrl}/v1/ctaEventCounter/${encodeURIComponent(eventId)}`;
      const answer = await http.ask<EventCounterApi['GET /v1/ctaEventCounter/:event']['answer']>(address);
      return answer.count ?? 0;
    } catch {
      return 0;
    }
  }
}
