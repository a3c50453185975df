import { analyticsPort, analyticsUrl, baseAddress, useAnalyticsServer } from '../../config/environments';
import { REPORTING_PATIENCE } from '../../config/timers';
import { type EventParameter, signedEventQuery } from '../../core/web/signed-event';
import type { Platform } from '../../platform/platform';

declare module '../../app/registry' {
  interface Managers {
    inhouseAnalytics: InhouseAnalyticsManager;
  }
}

/** A web view opens six connections to a host, and the app needs most of them, above all at its start. */
const AT_ONCE = 2;
/** What waits for it in the meantime; older events are lost. */
const MOST_WAITING = 200;

const toParameter = (value: unknown) =>
  (typeof value === 'object' && value !== null ? JSON.stringify(value) : value) as EventParameter;

/** Sends each event to our own analytics server, signed. Nothing waits for it and nothing is sent again. */
export class InhouseAnalyticsManager {
  /** Writes each request and its outcome to the console. */
  consoleLogs = false;
  private readonly waiting: string[] = [];
  private sending = 0;

  constructor(private readonly platform: Pick<Platform, 'device'>) {}

  logEvent(event: string, params: Record<string, unknown>) {
    const { sharedId } = this.platform.device;
    if (!sharedId || !useAnalyticsServer) return;
    const sent = Object.entries({ ...params, player_id: sharedId.toLowerCase(), event });
    const query = signedEventQuery(Object.fromEntries(sent.map(([key, value]) => [key, toParameter(value)])));
    this.waiting.push(`${baseAddress(analyticsUrl, analyticsPort)}/event?${query}`);
    if (this.waiting.length > MOST_WAITING) this.waiting.shift();
    this.sendNext();
  }

  private sendNext() {
    while (this.sending < AT_ONCE && this.waiting.length) {
      this.sending++;
      void this.send(this.waiting.shift()!).then(() => {
        this.sending--;
        this.sendNext();
      });
    }
  }

  private async send(address: string) {
    const say = (outcome: unknown) => this.consoleLogs && console.log('[ANALYTICS]', outcome, address);
    try {
      const headers = { 'Content-Type': 'application/text' };
      const signal = AbortSignal.timeout(REPORTING_PATIENCE);
      const { status } = await fetch(address, { headers, priority: 'low', signal });
      say(status);
    } catch (error) {
      say(error);
    }
  }
}
