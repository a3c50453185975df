import type { ErrorReport } from '../../platform/ports/error-reports-port';

export interface BugTrackingState {
  readonly name: string;
}

/** Compared by identity. The forced states are the developer menu's. */
export const AvailableBugTrackingStates = {
  /** Reports of the listed players are sent. */
  DEFAULT: { name: 'DEFAULT' },
  FORCE_ENABLED: { name: 'FORCE_ENABLED' },
  /** Nothing is sent, and the console shows each report in full. */
  FORCE_DISABLED_VERBOSE: { name: 'FORCE_DISABLED_VERBOSE' },
} as const satisfies Record<string, BugTrackingState>;

export interface IBugTrackingScope {
  /** A key set to nothing is removed. */
  setTag(key: string, value: string | undefined): void;
  setContext(key: string, value: unknown): void;
  setUser(user: BugTrackingUser | undefined): void;
}

/** The player as reports name them. */
export interface BugTrackingUser {
  engineId?: number;
  norvanId?: string;
  usernameClient?: string;
  playerId?: string;
  email?: string | null;
  usernameEngine?: string;
}

export interface IBugTrackingService extends IBugTrackingScope {
  readonly isActive: boolean;
  trackingState: BugTrackingState;
  captureMessage(message: string): void;
  captureException(exception: unknown): void;
  addBreadcrumb(message: string, category?: string, level?: string, details?: unknown): void;
  withScope(scopedFunction: (scope: IBugTrackingScope) => void): void;
}

/** Sees each report before it leaves; null drops it. */
export type BeforeSend = (report: ErrorReport) => ErrorReport | null;
