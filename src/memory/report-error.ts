import { app } from '../app/registry';
import { log } from '../core/log';

/** Writes a failure to the log and to the error service, and lets the story go on. */
export function reportError(message: string, cause?: unknown) {
  log.error(message, cause);
  app.Managers.bugTracking?.captureException(new Error(message, { cause }));
}
