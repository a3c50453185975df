/*
 * Passes reports, tags and scopes to the platform's error client and works out whether the current
 * player's reports count. The constructor reads the client configuration once, so that has to be
 * loaded before; later changes to it don't reach an existing instance. `trackingState` and the
 * last `setUser` together make up `isActive`, but capturing doesn't check it: the `onBeforeSend`
 * callback has to do so.
 */
import { CLIENT_CONFIG } from '../../config/client-config';
import { errorReportsUrl, serverEnv } from '../../config/environments';
import type { Platform } from '../../platform/platform';
import type { ErrorReportsPort } from '../../platform/ports/error-reports-port';
import type { ClientConfig } from '../configuration/client-config';
import { withoutSecrets } from '../without-secrets';
import {
  AvailableBugTrackingStates,
  type BeforeSend,
  type BugTrackingState,
  type BugTrackingUser,
  type IBugTrackingScope,
  type IBugTrackingService,
} from './bug-tracking-service';

const RATES = {
  profilesSampleRate: 1,
  tracesSampleRate: 1,
  replaysSessionSampleRate: 0.1,
  replaysOnErrorSampleRate: 1,
};

/** Reports to the error service, as the client configuration says. Without its client or address: nothing. */
export class SentryBugTrackingService implements IBugTrackingService {
  trackingState: BugTrackingState = AvailableBugTrackingStates.DEFAULT;
  /** Until the player is known, everything counts. */
  private isPlayerTracked = true;
  private readonly trackedUsers: ReadonlySet<string>;
  private readonly client: ErrorReportsPort | undefined;

  constructor(
    clientConfig: Pick<ClientConfig, 'getValue'>,
    platform: Platform,
    onBeforeSend: BeforeSend = report => report,
  ) {
    const read = <Name extends 'users' | 'sentryUrl' | 'settings' | 'inboundFilters'>(name: Name) =>
      clientConfig.getValue(CLIENT_CONFIG.Sentry, name);
    // A missing list gives an empty set, so no player counts as listed once `setUser` has run.
    this.trackedUsers = new Set(read('users'));
    const dsn = read('sentryUrl') || errorReportsUrl;
    if (dsn) this.client = platform.errorReports;
    const { ignoreErrors, ignoreTransactions } = read('inboundFilters') ?? {};
    // Later spreads win: `settings` may replace the rates and the values above them, and a filter
    // list replaces the one from `settings` only when it has entries. An empty list has length 0,
    // and spreading 0 adds nothing.
    this.use('initialize', client =>
      client.initialize({
        environment: serverEnv,
        dsn,
        release: platform.build.version || 'unknown',
        ignoreTransactions: [],
        ...RATES,
        ...read('settings'),
        ...(ignoreErrors?.length && { ignoreErrors }),
        ...(ignoreTransactions?.length && { ignoreTransactions }),
        // Stands last so that `settings` can't replace it. `withoutSecrets` runs first, so the
        // callback sees and logs its result.
        beforeSend: report => onBeforeSend(withoutSecrets(report, platform)),
      }),
    );
  }

  get isActive() {
    const { FORCE_ENABLED, FORCE_DISABLED_VERBOSE } = AvailableBugTrackingStates;
    // A forced state outweighs the player: FORCE_ENABLED sends for an unlisted one,
    // FORCE_DISABLED_VERBOSE holds back even a listed one.
    if (this.trackingState === FORCE_ENABLED) return true;
    return this.trackingState !== FORCE_DISABLED_VERBOSE && this.isPlayerTracked;
  }

  captureMessage(message: string) {
    // Not wrapped in `use`: an error of the client reaches the caller, and `BugTrackingManager`
    // catches it.
    this.client?.captureMessage(message);
  }

  captureException(exception: unknown) {
    this.client?.captureException(exception);
  }

  addBreadcrumb(message: string, category = 'custom', level = 'info', details?: unknown) {
    // Milliseconds become seconds: 1500 gives 1.5.
    const timestamp = Date.now() * 0.001;
    this.use('addBreadcrumb', client =>
      client.addBreadcrumb({ timestamp, message, category, level, data: details }),
    );
  }

  setTag(key: string, value: string | undefined) {
    this.use('setTag', client => client.setTag(key, value));
  }

  setContext(key: string, value: unknown) {
    this.use('setContext', client => client.setContext(key, value));
  }

  /** From now on only the reports of listed players are sent. */
  setUser(user: BugTrackingUser | undefined) {
    if (!user) {
      console.error('SentryBugTrackingService.setUser: user is not defined');
      return;
    }
    this.isPlayerTracked = user.norvanId !== undefined && this.trackedUsers.has(user.norvanId);
    console.log(`[BugTracking] Reports of this player are ${this.isPlayerTracked ? 'sent' : 'not sent'}.`);
    // Set for unlisted players too, since FORCE_ENABLED can still send their reports.
    this.use('setUser', client => client.setUser({ ip_address: '{{auto}}', ...user }));
  }

  withScope(scopedFunction: (scope: IBugTrackingScope) => void) {
    // Without a client the function isn't run at all, so it should hold nothing but reporting.
    this.use('withScope', client => client.withScope(scopedFunction));
  }

  private use(operation: keyof ErrorReportsPort, run: (client: ErrorReportsPort) => void) {
    if (!this.client) return;
    try {
      run(this.client);
    } catch (error) {
      console.error(`[BugTracking] The client failed at ${operation}.`, error);
    }
  }
}
