import type { FastifyInstance, FastifyRequest } from 'fastify';
import { Refusal } from './framework';

/** A file of a multipart form. Its bytes are no field, so checks and logs don't walk them. */
export class Upload {
  readonly #bytes: Buffer;

  constructor(
    readonly name: string,
    bytes: Buffer,
  ) {
    this.#bytes = bytes;
  }

  get bytes() {
    return this.#bytes;
  }
}

/** A multipart form reaches handlers as a record of texts and `Upload`s. */
export function addMultipart(server: FastifyInstance) {
  server.addContentTypeParser(
    'multipart/form-data',
    { parseAs: 'buffer' },
    async (request: FastifyRequest, body: Buffer) => {
      const headers = { 'content-type': request.headers['content-type'] ?? '' };
      const form = await new Response(new Uint8Array(body), { headers }).formData().catch(() => {
        throw new Refusal(400, { message: 'That is no form' });
      });
      const fields = [...form].map(async ([name, value]) => [
        name,
        typeof value === 'string' ? value : new Upload(value.name, Buffer.from(await value.arrayBuffer())),
      ]);
      return Object.fromEntries(await Promise.all(fields));
    },
  );
}
