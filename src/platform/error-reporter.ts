/*
 * Turns exceptions and messages into JSON reports and posts them without waiting for the answer.
 * Tags, contexts, the user and recent breadcrumbs gather on the instance, and a report takes them
 * as they stand when it is sent. Before initialize has supplied the options they are collected
 * already, but reports are dropped, not queued.
 */
import { REPORTING_PATIENCE } from '../config/timers';
import type {
  Breadcrumb,
  ErrorReport,
  ErrorReportScope,
  ErrorReportsOptions,
  ErrorReportsPort,
} from './ports/error-reports-port';

interface Circumstances {
  tags: Record<string, string>;
  contexts: Record<string, unknown>;
  user?: object;
}

const KEPT_BREADCRUMBS = 100;
/**
 * Bounds the walk along `cause`, so that errors naming each other as cause can't keep it going
 * forever.
 */
const CAUSES = 5;

/** An error and what led to it, the latest first. */
function chainOf(exception: unknown) {
  const chain: { type: string; value: string; stacktrace?: string; details?: unknown }[] = [];
  let next = exception;
  while (next !== undefined && next !== null && chain.length < CAUSES) {
    if (!(next instanceof Error)) return [...chain, { type: typeof next, value: String(next) }];
    const { name, message, stack, cause, additionalDetails } = next as Error & {
      additionalDetails?: unknown;
    };
    chain.push({ type: name, value: message, stacktrace: stack, details: additionalDetails });
    next = cause;
  }
  return chain;
}

/** Sends failures as JSON to the project's address, also those that nobody has caught. */
export class ErrorReporter implements ErrorReportsPort {
  private options: ErrorReportsOptions | undefined;
  private readonly breadcrumbs: Breadcrumb[] = [];
  private circumstances: Circumstances = { tags: {}, contexts: {} };

  initialize(options: ErrorReportsOptions) {
    this.options = options;
    window.addEventListener('error', ({ error, message }) => this.captureException(error ?? message));
    window.addEventListener('unhandledrejection', ({ reason }) => this.captureException(reason));
  }

  setTag(key: string, value: string | undefined) {
    if (value === undefined) delete this.circumstances.tags[key];
    else this.circumstances.tags[key] = value;
  }

  setContext(key: string, value: unknown) {
    if (value === undefined || value === null) delete this.circumstances.contexts[key];
    else this.circumstances.contexts[key] = value;
  }

  setUser(user: object) {
    this.circumstances.user = user;
  }

  addBreadcrumb(breadcrumb: Breadcrumb) {
    this.breadcrumbs.push(breadcrumb);
    if (this.breadcrumbs.length > KEPT_BREADCRUMBS) this.breadcrumbs.shift();
  }

  captureMessage(message: string) {
    this.send({ level: 'info', message }, message);
  }

  captureException(exception: unknown) {
    const values = chainOf(exception);
    // Only the outermost message is compared with ignoreErrors; a pattern that fits just a cause
    // drops nothing.
    this.send({ level: 'error', exception: { values } }, values[0]?.value ?? '');
  }

  withScope(run: (scope: ErrorReportScope) => void) {
    const { tags, contexts, user } = this.circumstances;
    const outer = this.circumstances;
    // The scope handed to `run` is this reporter itself, so its setters must find copies here to
    // leave the outer tags and contexts unchanged.
    this.circumstances = { tags: { ...tags }, contexts: { ...contexts }, user };
    try {
      run(this);
    } finally {
      // Restores them even when `run` throws, and as soon as it returns: what it does after an
      // await no longer has the scope's values.
      this.circumstances = outer;
    }
  }

  private send(content: ErrorReport, summary: string) {
    const { options } = this;
    if (!options || options.ignoreErrors?.some(pattern => summary.includes(pattern))) return;
    const { environment, release, dsn, beforeSend } = options;
    const { circumstances, breadcrumbs } = this;
    const timestamp = Date.now() * 0.001;
    const report = beforeSend({ ...content, timestamp, environment, release, ...circumstances, breadcrumbs });
    if (!report) return;
    // A failed or timed-out post must not reject unhandled: the window listener would report that
    // too, and each failed report would cause another.
    fetch(dsn, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(report),
      signal: AbortSignal.timeout(REPORTING_PATIENCE),
    }).catch(() => undefined);
  }
}
