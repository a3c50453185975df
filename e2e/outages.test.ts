import { expect, test } from 'vitest';
import { openPhone, openStandIn } from './journey';

test.each([
  ['the configuration is away', ['/getClientConfigData', '/getHashtags', '/getGroupedBookTags']],
  ['the flags are away', ['/v1/getClientConfig', '/flags/initialize']],
  ['the analytics server is away', ['/analytics/event']],
  // The start has something to report only when another request fails.
  ['the error service is away', ['/errors/reports', '/getBalanceV2']],
])('the app reaches its first screen while %s', async (_, paths) => {
  const standIn = await openStandIn();
  // Without an end to the failures, a repeated request would succeed and the outage would be over.
  for (const path of paths) standIn.answerNext(path, { fail: true, times: Number.POSITIVE_INFINITY });
  const phone = await standIn.phone({ open: false });
  const failed: string[] = [];
  // Listening has to begin before `goto()`, or the earliest failures go unrecorded.
  phone.page.on('requestfailed', request => failed.push(new URL(request.url()).pathname));
  await phone.goto();
  await phone.waitForLanding();
  await phone.loadingScreen.waitFor({ state: 'hidden' });
  // Proves that the app did ask for every path and was refused; otherwise a misspelt path would
  // pass unnoticed. Comparing endings allows for a server's prefix, and polling for requests that
  // fail after the landing.
  await expect.poll(() => paths.filter(path => !failed.some(asked => asked.endsWith(path)))).toEqual([]);
});

test('a start waits for nothing minor', async () => {
  const phone = await openPhone({ open: false });
  const silent = [
    ...[
      '/getEventScreens',
      '/getRewardScreens',
      '/getDailyGoals',
      '/getBalanceV2',
      '/getSubscriptionsForUser',
    ],
    ...['/getFavoriteStories', '/getUserHashtags', '/getStoryMap', '/getUserAvatarV2', '/getTestValues'],
    ...['/getFeedData', '/checkBuildVersion', '/getEvents'],
  ];
  // A handler that neither continues, fulfils nor aborts leaves its request pending: no answer and
  // no error.
  await phone.page.route(
    ({ pathname }) => silent.some(path => pathname.endsWith(path)),
    () => undefined,
  );
  // The app gives no request up, however slow this machine is.
  await phone.page.addInitScript(() => {
    AbortSignal.timeout = () => new AbortController().signal;
  });
  await phone.goto();
  await phone.waitForLanding();
  // Nor does the sign that a tap has counted wait for the place's code.
  await phone.page.route('**/code/**', () => undefined);
  await phone.tap(phone.page.locator('#rewards'));
  await phone.page.locator('#rewards.is-active').waitFor();
});

test('a page without its first script offers to try again', async () => {
  const phone = await openPhone({ open: false });
  // Only the first script request is aborted, so the retry can load everything.
  await phone.page.route('**/*.js', route => route.abort(), { times: 1 });
  await phone.goto();
  await phone.tap(phone.page.getByRole('link', { name: 'Try Again' }));
  await phone.waitForLanding();
});
