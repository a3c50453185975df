/*
 * Builds the Sentry service behind the `IBugTrackingService` type, so that `BugTrackingManager`
 * needn't name the class; without `onBeforeSend` the service's own default lets reports through.
 */
import type { Platform } from '../../platform/platform';
import type { ClientConfig } from '../configuration/client-config';
import type { BeforeSend, IBugTrackingService } from './bug-tracking-service';
import { SentryBugTrackingService } from './sentry-bug-tracking-service';

/** Chooses the service that takes the reports. */
export const BugTrackingServiceFactory = {
  create: (
    clientConfig: Pick<ClientConfig, 'getValue'>,
    platform: Platform,
    onBeforeSend?: BeforeSend,
  ): IBugTrackingService => new SentryBugTrackingService(clientConfig, platform, onBeforeSend),
};
