import { test } from 'vitest';
import { openStandIn } from './journey';

test.each([
  ['the configuration is away', ['/getClientConfigData', '/getHashtags', '/getGroupedBookTags']],
  ['the flags are away', ['/v1/getClientConfig', '/flags/initialize']],
  ['the analytics server is away', ['/analytics/event']],
  ['the error service is away', ['/errors/reports']],
])('the app reaches its first screen while %s', async (_, paths) => {
  const standIn = await openStandIn();
  for (const path of paths) standIn.answerNext(path, { fail: true, times: Number.POSITIVE_INFINITY });
  await standIn.phone();
});
