export interface Breadcrumb {
  /** Seconds since the epoch, with fractions. */
  timestamp: number;
  message: string;
  category: string;
  level: string;
  data?: unknown;
}

/** What is about to leave the device. */
export interface ErrorReport {
  message?: string;
  exception?: { values?: { type?: string; value?: string; stacktrace?: string }[] };
  [field: string]: unknown;
}

export interface ErrorReportsOptions {
  environment: string;
  /** The project's address. */
  dsn: string;
  release: string;
  ignoreErrors?: string[];
  ignoreTransactions?: string[];
  /** Null drops the report. */
  beforeSend(report: ErrorReport): ErrorReport | null;
  /** Sample rates and whatever else the service understands. */
  [setting: string]: unknown;
}

export interface ErrorReportScope {
  /** Without a value the tag is removed. */
  setTag(key: string, value: string | undefined): void;
  setContext(key: string, value: unknown): void;
  setUser(user: object): void;
}

/** The error-reporting service's client. */
export interface ErrorReportsPort extends ErrorReportScope {
  initialize(options: ErrorReportsOptions): void;
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureMessage(message: string): void;
  captureException(exception: unknown): void;
  /** What is set on the scope holds for the reports that `run` sends. */
  withScope(run: (scope: ErrorReportScope) => void): void;
}
