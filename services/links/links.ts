import { randomBytes } from 'node:crypto';
import { z } from 'zod';
import type { LinksApi, ShortLinkRequest } from '../../contracts/links';
import { checked, text } from '../plumbing/checks';
import { type Handlers, Refusal, Reply, service } from '../plumbing/framework';
import { table } from '../plumbing/state';

/** By the last segment of the short link. */
export const linksOf = table<ShortLinkRequest>('links');

const optionalText = text(2000).optional();

const shortLink = {
  content: z.object({
    canonicalIdentifier: text(),
    canonicalUrl: optionalText,
    title: optionalText,
    contentDescription: optionalText,
    contentImageUrl: optionalText,
    contentMetadata: z.record(text(), z.union([text(2000), z.number(), z.boolean()])),
  }),
  analytics: z.object({ channel: text(), feature: text(), campaign: text(), tags: z.array(text()).max(20) }),
  properties: z.record(text(), text(2000)),
};

const shortLinks: Handlers<LinksApi> = {
  '/': checked(shortLink, ({ state, body, address }) => {
    const id = randomBytes(6).toString('base64url');
    linksOf(state).set(id, body);
    return { url: `${address}/l/${id}` };
  }),

  'GET /:id': ({ state, params }) => {
    const link = linksOf(state).get(params.id ?? '');
    if (!link) throw new Refusal(404, { message: 'No such link' });
    const { story } = link.content.contentMetadata;
    return new Reply(302, undefined, { location: story ? `/#showcase/${encodeURIComponent(story)}` : '/' });
  },
};

/** The link service, which keeps what each short link stands for. */
export const links = service('/l', shortLinks);
