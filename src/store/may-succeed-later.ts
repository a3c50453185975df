import { ServerError } from '../net/server-error';

/** Statuses that concern the whole app or the moment, and say nothing about the request itself. */
const PASSING = new Set([401, 408, 429, 455, 460, 467, 499]);

/** False only for a plain refusal: whatever else went wrong, the server may still owe what was asked for. */
export const maySucceedLater = (error: unknown) =>
  error instanceof ServerError && (error.status < 400 || error.status >= 500 || PASSING.has(error.status));
