// biome-ignore-all lint/suspicious/noTemplateCurlyInString: the server's placeholders look like this.
import { expect, it } from 'vitest';
import type { ShortLinkRequest } from '../../../contracts/links';
import { app } from '../../app/registry';
import { platform } from '../../platform/platform';
import { type EpisodeShare, shareLink } from './share-links';

/**
 * The title holds "$&", which String.replace would read in a replacement text as the matched part;
 * the placeholder case expects it to come through unchanged. The three image paths differ, so the
 * result shows which one was chosen.
 */
const book = {
  title: 'Cost $& Found',
  image: '/plain.jpg',
  imageAlt: { large: '/large.jpg', small: '/small.jpg' },
  author: { firstName: 'Ann' },
  coAuthors: [{ firstName: 'Bo' }],
};

/**
 * What a case changes: share overrides the usual episode, configuration is read by key and then by
 * item, and without a template the request for the server's texts rejects.
 */
interface Situation {
  share?: Partial<EpisodeShare>;
  template?: object;
  configuration?: Record<string, Record<string, boolean>>;
}

/** The request behind the link that reaches the share sheet. */
async function shared({ share, template, configuration = {} }: Situation) {
  const links: ShortLinkRequest[] = [];
  let url = '';
  // The registry is shared by the whole module, so each run puts its own members over those of the
  // case before.
  Object.assign(app, {
    user: { userData: { id: 'me' } },
    clientConfig: {
      getObjectForKey: (key: string) => configuration[key],
      getValue: (key: string, item: string) => configuration[key]?.[item],
    },
    storyManager: { imageHost: 'host', getStoryById: async () => book },
    episodes: { getStoryInfo: async () => undefined },
    Managers: {
      analytics: { logEvent() {} },
      serverGateway: {
        getBranchIOData: () => (template ? Promise.resolve({ branchIOData: [template] }) : Promise.reject()),
      },
    },
  });
  // Keeps the address that was handed to the share sheet, which later tells which request to
  // return.
  platform.share = async content => {
    url = content.url!;
    return { completed: true };
  };
  platform.links = {
    initSession: async () => ({}),
    createLinkObject: async content => ({
      // push returns the new length, so the first link is "l/1" and the second "l/2": the address
      // carries the request's place in the list, counted from 1.
      generateShortUrl: async (analytics, properties) => ({
        url: `l/${links.push({ content, analytics, properties })}`,
      }),
    }),
  };
  const usual = { bookId: 'b', episodeId: 'e', revision: 2, screen: 'feed', multiplayerId: '' };
  await shareLink({ ...usual, isCurated: false, isPrompt: false, ...share });
  // Cuts off "l/" and counts from 0: "l/2" gives 2, then index 1. When more than one link is made,
  // the one that was really shared is checked.
  return links[Number(url.slice(2)) - 1];
}

/**
 * With this switch on, the placeholder case expects the book's small cover behind the image host,
 * although the template names an image; the live session expects the template's image all the
 * same.
 */
const covers = { branchio_use_story_covers: { enabled: true } };

// The first text of each row fills the %s in the test's name. In the curated row the episode's id
// "12" is expected as the story, and the episode is empty.
it.each<[string, Situation, object]>([
  [
    'without the server’s texts',
    {},
    {
      content: {
        title: 'Norvan - play a story by Ann & Bo',
        contentImageUrl: '/plain.jpg',
        contentMetadata: { story: 'b', episode: 'e', version: 2, player_id: 'me', isPrompt: false },
      },
      analytics: { campaign: 'episode sharing', tags: ['unknown', 'episode:e'] },
    },
  ],
  [
    'with placeholders and the book’s own cover',
    { template: { title: '${TITLE} by ${author}', imageUrl: 'theirs' }, configuration: covers },
    { content: { title: 'Cost $& Found by Ann & Bo', contentImageUrl: 'host/small.jpg' } },
  ],
  [
    'of a live session, for the web',
    {
      share: { screen: 'story', multiplayerId: '7' },
      template: { imageUrl: 'theirs' },
      configuration: { ...covers, branchio_web_links: { stream: true } },
    },
    {
      content: { contentImageUrl: 'theirs' },
      analytics: { campaign: 'episode gameplay multiplayer sharing' },
      properties: { $ios_url: expect.stringMatching(/\/streams\/7\?branchioLinkId=1$/) },
    },
  ],
  [
    'of a curated episode',
    { share: { isCurated: true, episodeId: '12' } },
    {
      content: {
        canonicalIdentifier: 'curated12',
        contentMetadata: { story: '12', episode: '', curated: true },
      },
    },
  ],
])('a link %s', async (_, situation, expected) => {
  // Compares only the fields that a row names, so a request may carry others without failing.
  expect(await shared(situation)).toMatchObject(expected);
});
