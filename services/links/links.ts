/*
 * Stores what a short link stands for under a random id and answers for that id later. Posting to
 * the root creates the link, opening it returns its content to the app, and following its address
 * redirects into the app with the id in the query. The web addresses share that redirect; an
 * unknown id leads to the plain start page.
 */
import { randomBytes } from 'node:crypto';
import { z } from 'zod';
import type { LinksApi, ShortLinkRequest } from '../../contracts/links';
import { checked, text } from '../plumbing/checks';
import { type Call, type Handlers, Reply, type Service, serve, service } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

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

/** The address is relative, so the app opens on the host that was asked. */
const openApp = (state: State, id = '') =>
  new Reply(302, undefined, { location: linksOf(state).has(String(id)) ? `/?link=${id}` : '/' });

const shortLinks = {
  '/': checked(shortLink, ({ state, body, address }) => {
    // Six random bytes become twelve hex digits, which fit into a path without escaping.
    const id = randomBytes(6).toString('hex');
    linksOf(state).set(id, body);
    return { url: `${address}/l/${id}` };
  }),

  '/open': checked({ id: text() }, ({ state, body: { id }, address }) => {
    const link = linksOf(state).get(id);
    // An unknown id is an ordinary answer with the flag set to false, not an error.
    if (!link) return { '+clicked_branch_link': false };
    // The order decides who wins: metadata replaces properties of the same name, and the fixed
    // keys below replace both.
    return {
      ...link.properties,
      ...link.content.contentMetadata,
      $link_title: link.content.title,
      '~id': id,
      '~channel': link.analytics.channel,
      '~feature': link.analytics.feature,
      '~referring_link': `${address}/l/${id}`,
      '+clicked_branch_link': true,
      '+match_guaranteed': true,
      '+click_timestamp': Math.floor(state.now() / 1000),
    };
  }),

  'GET /:id': ({ state, params }) => openApp(state, params.id),
} satisfies Handlers<LinksApi>;

/** The link service, which keeps what each short link stands for, and the web client's addresses. */
export const links: Service[] = [
  serve<LinksApi>('/l')(shortLinks),
  service('/web', { 'GET /*': ({ state, query }: Call) => openApp(state, query.branchioLinkId) }),
];
