import { log } from '../core/log';
import { app } from './registry';

/** Writes a failure to the log and to the error service, and lets the story go on. */
export function reportError(message: string, cause?: unknown) {
  log.error(message, cause);
  app.Managers.bugTracking?.captureException(new Error(message, { cause }));
}
