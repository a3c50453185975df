import { afterAll, beforeAll, beforeEach, test } from 'vitest';
import { openPhone, type Phone } from './phone';

let phone: Phone;

beforeAll(async () => {
  phone = await openPhone({ open: false });
});
beforeEach(() => phone.services.rehearsal.reset());
afterAll(() => phone.stop());

test.each([
  ['the configuration is away', ['/getClientConfigData', '/getHashtags', '/getGroupedBookTags']],
  ['the flags are away', ['/v1/getClientConfig', '/flags/initialize']],
  ['the analytics server is away', ['/analytics/event']],
  ['the error service is away', ['/errors/reports']],
])('the app reaches its first screen while %s', async (_, paths) => {
  const { page, services } = phone;
  for (const path of paths) services.rehearsal.expect({ path, fail: true, times: Number.POSITIVE_INFINITY });
  await page.goto(services.address);
  await page.getByRole('button', { name: 'Start reading' }).first().waitFor();
});
