import { expect, test } from 'vitest';
import { openStandIn } from './journey';

test.each([
  ['the configuration is away', ['/getClientConfigData', '/getHashtags', '/getGroupedBookTags']],
  ['the flags are away', ['/v1/getClientConfig', '/flags/initialize']],
  ['the analytics server is away', ['/analytics/event']],
  // The start has something to report only when another request fails.
  ['the error service is away', ['/errors/reports', '/getBalanceV2']],
])('the app reaches its first screen while %s', async (_, paths) => {
  const standIn = await openStandIn();
  for (const path of paths) standIn.answerNext(path, { fail: true, times: Number.POSITIVE_INFINITY });
  const phone = await standIn.phone({ open: false });
  const failed: string[] = [];
  phone.page.on('requestfailed', request => failed.push(new URL(request.url()).pathname));
  await phone.goto();
  await phone.waitForLanding();
  await phone.loadingScreen.waitFor({ state: 'hidden' });
  await expect.poll(() => paths.filter(path => !failed.some(asked => asked.endsWith(path)))).toEqual([]);
});
