/** Why a request failed before any server answered it. */
export type UnsentReason =
  /** The game server is switched off, or this device has no identity. */
  | 'no_server'
  /** Not signed in yet, or a sign-in is running: may be tried again later. */
  | 'waiting'
  /** No connection, no answer in time, or cancelled. */
  | 'no_answer'
  /** An answer came that can't be read. */
  | 'unreadable';

interface Details {
  errorCode?: string | UnsentReason;
  originalMessage?: string;
  answer?: unknown;
  cause?: unknown;
}

/** A request that no server fulfilled. */
export class ServerError extends Error {
  override readonly name = 'ServerError';
  readonly errorCode: string | undefined;
  /** The server's own words. */
  readonly originalMessage: string | undefined;
  /** The whole answer, for refusals that carry more, such as a balance. */
  readonly answer: unknown;

  constructor(
    /** The answer's HTTP status; 0 when there was no answer. */
    readonly status: number,
    { errorCode, originalMessage, answer, cause }: Details = {},
  ) {
    super([status, errorCode, originalMessage].filter(part => part !== undefined).join(' / '), { cause });
    this.errorCode = errorCode;
    this.originalMessage = originalMessage;
    this.answer = answer;
  }

  /** The refusal that an answer outside 200 to 299 stands for. */
  static of({ status, body }: { status: number; body: unknown }): ServerError {
    const { errorCode, message } = (typeof body === 'object' && body !== null ? body : {}) as Record<
      string,
      unknown
    >;
    return new ServerError(status, {
      errorCode: typeof errorCode === 'string' ? errorCode : undefined,
      originalMessage: typeof message === 'string' ? message : undefined,
      answer: body,
    });
  }
}

/** The server has looked at the request and said no, unlike one that failed or never answered. */
export const isRefusal = (error: unknown): error is ServerError =>
  error instanceof ServerError && error.status >= 400 && error.status < 500;
