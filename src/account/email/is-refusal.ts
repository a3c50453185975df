import { ServerError } from '../../net/server-error';

/** The server has looked at the request and said no, unlike one that failed or never answered. */
export const isRefusal = (error: unknown): error is ServerError =>
  error instanceof ServerError && error.status >= 400 && error.status < 500;
