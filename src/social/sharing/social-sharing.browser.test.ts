/*
 * Follows a share from the public call to the link service and the share sheet. setUp fills
 * platform and app with fakes that record each requested link, and the tests compare those records
 * and the calls of the sheet with what they expect.
 */
import { expect, it, vi } from 'vitest';
import type { LinkContent, ShortLinkRequest } from '../../../contracts/links';
import { app } from '../../app/registry';
import { platform } from '../../platform/platform';
import { SocialSharing } from './social-sharing';

/**
 * The "$&" would turn into the matched placeholder if names were inserted as plain replacement
 * strings.
 */
const EVENT = { eventId: 3, hostUsername: 'Jess', eventName: 'Cash $& carry', storyId: 'b' };

function setUp(template?: object) {
  const links: ShortLinkRequest[] = [];
  const share = vi.fn(async () => ({ app: 'mail', completed: true }));
  Object.assign(platform, {
    share,
    links: {
      createLinkObject: async (content: LinkContent) => ({
        generateShortUrl: async (analytics: never, properties: never) => ({
          url: `https://l/${links.push({ content, analytics, properties })}`,
        }),
      }),
    },
  });
  // Web links are switched on for competitive events alone, so a scheduled one must make do with a
  // single link.
  Object.assign(app, {
    user: { userData: { id: 'me' } },
    clientConfig: { getValue: (_: string, kind: string) => kind === 'competitive' },
    storyManager: {
      imageHost: 'host',
      // The hosted medium cover, "host/m", has to win over the "given" image of the template.
      getStoryById: async () => ({ imageAlt: { large: '/l', medium: '/m' } }),
    },
  });
  // Without a template the answer is an empty list, which leads to the built-in texts and the
  // first tag "unknown".
  Object.assign(app.Managers, {
    analytics: { logEvent() {} },
    serverGateway: { getBranchIOData: async () => ({ branchIOData: template ? [template] : [] }) },
  });
  return { links, share };
}

// The operations are functions because setUp must have run before anything is shared.
it.each<[string, () => Promise<unknown>, object | undefined, object, string[]]>([
  [
    'the app',
    () => SocialSharing.getShareAppUrl({ screen: 'home', type: 'reward_modal', tags: ['own'] }),
    undefined,
    {
      canonicalIdentifier: 'home_reward_modal_sharing',
      title: 'Norvan',
      contentMetadata: { player_id: 'me' },
    },
    ['unknown', 'screen:home', 'share:reward_modal', 'own'],
  ],
  [
    'a creator without a player',
    () => SocialSharing.shareProfile({ sharedCreatorId: 7, sharedUsername: '$&' }, 'profile'),
    { name: 'plain', title: `Meet \${USERNAME}`, description: `\${username}` },
    { canonicalIdentifier: 'profile_creator_7', title: 'Meet $&', contentDescription: `\${username}` },
    ['plain', 'sharedPlayerId:'],
  ],
  [
    'a scheduled event',
    () => SocialSharing.shareScheduledEvent(EVENT, 'schedule'),
    { title: `\${username_possessive} \${event_name}`, imageUrl: 'given' },
    { canonicalIdentifier: 'scheduled_event_3', title: "Jess' Cash $& carry", contentImageUrl: 'host/m' },
    ['unknown', 'sharedEventId:3'],
  ],
])('shares %s', async (_, operation, template, content, tags) => {
  const { links, share } = setUp(template);
  await operation();
  // The content may hold more than is listed, but the arrays must match in length: exactly one
  // link, with exactly these tags.
  expect(links).toMatchObject([{ content, analytics: { tags }, properties: { sender: 'me' } }]);
  expect(share).toHaveBeenCalledExactlyOnceWith({ url: 'https://l/1' });
});

it('gives a competitive event a second link for the web client, and opens no sheet when asked so', async () => {
  const { links, share } = setUp();
  expect(await SocialSharing.shareCompetitiveEvent(EVENT, 'rewards', [], true)).toBe('https://l/2');
  expect(links[1]!.content.title).toBe('Jess is hosting an event on Norvan!');
  // The second link's web address carries the last part of the first link's, here 1.
  expect(links[1]!.properties.$ios_url).toMatch(/\/scheduled-streams\/3\?branchioLinkId=1$/);
  expect(share).not.toHaveBeenCalled();
});
