import { analyticsPort, analyticsUrl, baseAddress, useAnalyticsServer } from '../../config/environments';
import { type EventParameter, signedEventQuery } from '../../core/web/signed-event';
import type { Platform } from '../../platform/platform';

declare module '../../app/registry' {
  interface Managers {
    inhouseAnalytics: InhouseAnalyticsManager;
  }
}

const toParameter = (value: unknown) =>
  (typeof value === 'object' && value !== null ? JSON.stringify(value) : value) as EventParameter;

/** Sends each event to our own analytics server, signed. Nothing waits for it and nothing is sent again. */
export class InhouseAnalyticsManager {
  /** Writes each request and its outcome to the console. */
  consoleLogs = false;

  constructor(private readonly platform: Pick<Platform, 'device'>) {}

  logEvent(event: string, params: Record<string, unknown>) {
    const { sharedId } = this.platform.device;
    if (!sharedId || !useAnalyticsServer) return;
    const sent = Object.entries({ ...params, player_id: sharedId.toLowerCase(), event });
    const query = signedEventQuery(Object.fromEntries(sent.map(([key, value]) => [key, toParameter(value)])));
    void this.send(`${baseAddress(analyticsUrl, analyticsPort)}/event?${query}`);
  }

  private async send(address: string) {
    const say = (...outcome: unknown[]) =>
      this.consoleLogs && console.log('[ANALYTICS]', ...outcome, address);
    try {
      // What the player waits for goes first.
      const headers = { 'Content-Type': 'application/text' };
      const { status } = await fetch(address, { headers, priority: 'low' });
      say(status);
    } catch (error) {
      say(error);
    }
  }
}
