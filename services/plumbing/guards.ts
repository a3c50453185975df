import type { FastifyInstance, FastifyRequest } from 'fastify';
import { Refusal } from './framework';

/** Room for a picture of 1 MB as text, and for the records around it. */
export const MOST_BODY_BYTES = 4 * 1024 * 1024;
const MOST_DEPTH = 32;

const READS = ['GET', 'HEAD', 'OPTIONS'];
const FOR_DEVELOPERS = /^\/(dev|configuration)\//;
const THIS_MACHINE = /^(([\w-]+\.)*localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/i;

const isDeeperThan = (value: unknown, depth: number): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (depth === 0 || Object.values(value).some(inner => isDeeperThan(inner, depth - 1)));

/** Deeper nesting would overflow the stack of whatever walks the value. */
export function refuseDeepNesting(value: unknown) {
  if (isDeeperThan(value, MOST_DEPTH))
    throw new Refusal(400, { message: 'The request is nested too deeply' });
}

/** Tools like curl send no origin. */
const isOwnOrigin = ({ protocol, headers: { host, origin } }: FastifyRequest) =>
  origin === undefined || origin === `${protocol}://${host}`;

/** What holds for every request, before any handler sees it. */
export function addGuards(server: FastifyInstance) {
  server.addHook('onRequest', async (request, reply) => {
    // A page's own policy can't forbid framing; only a header can.
    reply.raw.setHeader('content-security-policy', "frame-ancestors 'self'");
    // A foreign name may be one that its owner has pointed at this machine, and mailed links would lead there.
    const isForeignHost = !THIS_MACHINE.test(request.headers.host ?? '');
    // The matched route counts too, as an address can spell its letters in other ways.
    const isForDevelopers = [request.url, request.routeOptions.url ?? ''].some(path =>
      FOR_DEVELOPERS.test(path),
    );
    const isRead = READS.includes(request.method);
    if (isForeignHost || ((isForDevelopers || !isRead) && !isOwnOrigin(request))) {
      throw new Refusal(403, { message: 'Only for pages and tools of this machine' });
    }
  });
  server.addHook('preValidation', async request => refuseDeepNesting(request.body));
}
