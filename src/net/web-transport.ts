import { STANDARD_FETCH_OPTIONS } from '../config/environments';
import type { HttpPort } from '../platform/ports/http-port';

/** The web view's own requests. It keeps cookies itself and shows them to nobody. */
export const webTransport: HttpPort = async ({ url, withCookies, ...request }) => {
  const response = await fetch(url, {
    ...STANDARD_FETCH_OPTIONS,
    ...request,
    // Through the cache, a request that stays silent would also hold up the next one to its address.
    cache: 'no-store',
    ...(!withCookies && { credentials: 'same-origin' }),
  });
  return {
    status: response.status,
    headers: { 'content-type': response.headers.get('content-type') ?? undefined },
    text: await response.text(),
  };
};
