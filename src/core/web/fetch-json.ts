import { REQUEST_PATIENCE } from '../../config/timers';
import { packUrl } from './pack-url';

/** A request that brought no usable answer; the status is 0 when there was none at all. */
export class FetchFailure extends Error {
  override readonly name = 'FetchFailure';

  constructor(
    readonly status: number,
    message: string,
    cause?: unknown,
  ) {
    super(message, { cause });
  }
}

export interface FetchJsonOptions extends Omit<RequestInit, 'signal'> {
  signal?: AbortSignal;
  /** Milliseconds. */
  timeout?: number;
  /** Adds the current time as "t", which no cache knows. */
  stamp?: boolean;
}

/** The JSON behind an address; anything but a 2xx answer fails. Pass `cache: 'no-cache'` to ask anew. */
export async function fetchJson<Answer>(
  address: string,
  { timeout = REQUEST_PATIENCE, stamp = false, signal, ...options }: FetchJsonOptions = {},
): Promise<Answer> {
  const limit = AbortSignal.timeout(timeout);
  let status = 0;
  try {
    const response = await fetch(stamp ? packUrl(address, { t: Date.now() }) : address, {
      ...options,
      signal: signal ? AbortSignal.any([signal, limit]) : limit,
    });
    status = response.status;
    if (response.ok) return (await response.json()) as Answer;
  } catch (cause) {
    throw new FetchFailure(status, `No answer from ${withoutQuery(address)}`, cause);
  }
  throw new FetchFailure(status, `${status} from ${withoutQuery(address)}`);
}

/** Queries may hold what a log must not. */
const withoutQuery = (address: string) => address.split('?', 1)[0];
