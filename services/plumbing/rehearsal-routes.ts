/*
 * Opens the rehearsal to plain HTTP: reading the recorded requests and the outbox, sending an
 * item, preparing an answer and resetting. Bodies pass through `parse`, so a malformed one is
 * refused with 400 before it reaches the rehearsal.
 */
import type { FastifyInstance } from 'fastify';
import { z } from 'zod';
import { count, parse, text } from './checks';
import type { Rehearsal } from './rehearsal';

/**
 * Loose, because fields it doesn't name must survive: they become the item that is sent.
 */
const outboxItem = z.looseObject({ kind: text().default('message') });
/**
 * Only `path` is required; without `times` the answer is meant for 1 request.
 */
const nextAnswer = z.object({
  path: text(),
  status: z.int().min(200).max(599).optional(),
  body: z.unknown().optional(),
  stall: count.optional(),
  fail: z.boolean().optional(),
  times: z.number().default(1),
});

/** The rehearsal for `curl` and the development index. */
export function addRehearsal(server: FastifyInstance, rehearsal: Rehearsal) {
  server.get('/dev/requests', () => rehearsal.requests);
  server.get('/dev/outbox', () => rehearsal.outbox);
  server.post('/dev/outbox', request => {
    const { kind, ...item } = parse(outboxItem, request.body);
    rehearsal.send(kind, item);
    return {};
  });
  server.post('/dev/next', request => {
    rehearsal.expect(parse(nextAnswer, request.body));
    return {};
  });
  server.post('/dev/reset', () => {
    rehearsal.reset();
    return {};
  });
}
