/*
 * Wraps the error-reporting service so that a failing report costs the caller a console warning
 * and nothing more. Calls pass through `guard` to the service, which hands them to its client; a
 * report on its way out comes back to `beforeSend`, where it is logged and then let through or
 * dropped. Capturing therefore isn't blocked while reporting is inactive: the decision falls when
 * the report leaves. `syncAppContextTags` has to run again after the player changes, because the
 * service decides by the last user it was given.
 */
import type { App } from '../../app/registry';
import type { Platform } from '../../platform/platform';
import type { ErrorReport } from '../../platform/ports/error-reports-port';
import type { ClientConfig } from '../configuration/client-config';
import {
  AvailableBugTrackingStates,
  type BugTrackingState,
  type BugTrackingUser,
  type IBugTrackingScope,
  type IBugTrackingService,
} from './bug-tracking-service';
import { BugTrackingServiceFactory } from './bug-tracking-service-factory';

declare module '../../app/registry' {
  interface Managers {
    /** Exists once the client configuration has been asked for. */
    bugTracking?: BugTrackingManager;
  }
}

const TAG = '[BugTracking]';

/** Where the app reports what went wrong. Reporting can never break the code that reports. */
export class BugTrackingManager {
  private readonly service: IBugTrackingService;

  constructor(
    clientConfig: Pick<ClientConfig, 'getValue'>,
    private readonly platform: Platform,
  ) {
    // The arrow function puts off reading `this.service` until a report arrives; the field is
    // still unset while `create` runs.
    this.service = BugTrackingServiceFactory.create(clientConfig, platform, report =>
      this.beforeSend(report),
    );
  }

  captureException(exception: unknown) {
    this.guard('Error capturing exception: ', () => this.service.captureException(exception));
  }

  captureMessage(message: string) {
    this.guard('Error capturing message: ', () => this.service.captureMessage(message));
  }

  /** A note that goes along with later reports. */
  addBreadcrumb(message: string, category = 'custom', level = 'info', details?: unknown) {
    this.guard('Error adding breadcrumb: ', () =>
      this.service.addBreadcrumb(message, category, level, details),
    );
  }

  get isActive(): boolean {
    // `guard` gives undefined after a failure, which counts here as inactive.
    return this.guard('Error getting isActive: ', () => this.service.isActive) ?? false;
  }

  get trackingState(): BugTrackingState | undefined {
    return this.guard('Error getting tracking state: ', () => this.service.trackingState);
  }

  set trackingState(state: BugTrackingState) {
    this.guard('Error setting tracking state: ', () => {
      this.service.trackingState = state;
    });
  }

  /** Nothing and the empty text remove the tag. */
  setTag(key: string, value: string | number | boolean | null | undefined) {
    // Zero and false are real values: they become '0' and 'false', where a plain truth test would
    // remove both tags.
    const text = value === null || value === undefined || value === '' ? undefined : String(value);
    this.guard('Error setting tag: ', () => this.service.setTag(key, text));
  }

  setContext(key: string, value: unknown) {
    this.guard('Error setting context: ', () => this.service.setContext(key, value));
  }

  setUser(user: BugTrackingUser) {
    this.guard('Error setting user: ', () => this.service.setUser(user));
  }

  /** What is set on the scope holds for the reports that the function sends. */
  withScope(scopedFunction: (scope: IBugTrackingScope) => void) {
    this.guard('Error setting scope: ', () => this.service.withScope(scopedFunction));
  }

  /** Tells who plays, and on what. */
  syncAppContextTags(app: App) {
    this.guard('Error syncing app context tags: ', () => {
      // Each half has its own guard, so a player whose data can't be read doesn't keep the device
      // tags from being set.
      this.guard('Error setting user info: ', () => this.setUser(this.currentUser(app)));
      this.guard('Error setting device info: ', () => this.setDeviceTags(app));
    });
  }

  private currentUser({ user, Managers }: App): BugTrackingUser {
    const engineUser = Managers.engineService?.authorData;
    if (!user) console.warn('User is not defined. Cannot build complete user object for debugger.');
    if (!engineUser) {
      console.warn('Engine User is not defined. Cannot build complete user object for debugger.');
    }
    // Missing parts leave their fields undefined instead of stopping the update. Without
    // `norvanId` the service takes the player for unlisted, so in the DEFAULT state nothing is
    // sent.
    return {
      engineId: engineUser?.id,
      norvanId: user?.norvanId,
      usernameClient: user?.getUserData().name,
      playerId: user?.getUserData().id,
      email: engineUser?.email,
      usernameEngine: engineUser?.username,
    };
  }

  private setDeviceTags({ deviceDetails }: App) {
    for (const [key, value] of Object.entries(deviceDetails ?? {})) this.setTag(`device.${key}`, value);
    for (const [key, value] of Object.entries(this.platform.build)) this.setTag(`build.${key}`, value);
  }

  private beforeSend(report: ErrorReport): ErrorReport | null {
    // Read once, so that the log line and the decision below agree.
    const { isActive } = this.service;
    // A description that fails must not cost the report itself.
    try {
      console.log(`${TAG} ${isActive ? 'Sent' : 'Skipped'}: ${this.describe(report)}.`);
    } catch (error) {
      console.warn(`${TAG} The report could not be described.`, error);
    }
    return isActive ? report : null;
  }

  private describe(report: ErrorReport): string {
    const summary = report.message || report.exception?.values?.[0]?.value || 'Unknown Event';
    if (this.service.trackingState !== AvailableBugTrackingStates.FORCE_DISABLED_VERBOSE) return summary;
    // `JSON.stringify` throws on circular data; the summary is logged without the details then.
    try {
      return `${summary}\n\nDetails: ${JSON.stringify(report, null, 2)}`;
    } catch {
      return `${summary}\n\nDetails Unavailable`;
    }
  }

  /**
   * Catches what `run` throws before it returns. A promise that rejects later would pass by, so
   * `run` has to do its work synchronously.
   */
  private guard<Result>(failure: string, run: () => Result): Result | undefined {
    try {
      return run();
    } catch (error) {
      console.warn(`${TAG} ${failure}`, error);
      return undefined;
    }
  }
}
