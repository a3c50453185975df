/*
 * Checks page addresses that the environments module derives from build settings.
 */
import { expect, it, vi } from 'vitest';

it('a web page lies below the web site, unless a setting says where', async () => {
  vi.stubEnv('VITE_INSTAGRAM_PAGE', 'https://pictures.example/norvan/');
  vi.stubEnv('VITE_WRITERS_PAGE', 'https://write.example/start');
  // Loaded after the stubs, since the module reads its settings once, on evaluation.
  const { INSTAGRAM_LINK, TWITTER_LINK, WRITERS_SITE_ORIGINS, websiteUrl } = await import('./environments');
  expect([INSTAGRAM_LINK, TWITTER_LINK]).toEqual([
    'https://pictures.example/norvan/',
    `${websiteUrl}/twitter`,
  ]);
  // An origin has no path, so `/start` is gone.
  expect(WRITERS_SITE_ORIGINS).toContain('https://write.example');
});
