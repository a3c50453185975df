/*
 * Checks which addresses `writersPage` builds from a configured page, and that the `deviceId`
 * credential is added for own origins only.
 */
import { expect, it } from 'vitest';
import { engineApiUrl, websiteUrl } from '../config/environments';
import { app } from './registry';
import { writersPage } from './writers-page';

// In the last row `localhost` stands before the @, so it is user info and the host is
// `elsewhere.example`.
it.each([
  [null, `${engineApiUrl}/create/template/t?deviceId=secret`],
  [{ url: `${websiteUrl}/new/`, includePlayerId: 1 }, `${websiteUrl}/new/t/me?deviceId=secret`],
  [{ url: `${websiteUrl}/new`, override: true }, `${websiteUrl}/new`],
  [{ url: 'https://elsewhere.example/new/' }, 'https://elsewhere.example/new/t'],
  [{ url: 'http://localhost@elsewhere.example/' }, 'http://localhost@elsewhere.example/t'],
])('only the own site gets the credential: %o', (page, address) => {
  Object.assign(app, {
    clientConfig: { getObjectForKey: () => page },
    user: { userData: { id: 'me', serverId: 'secret' } },
  });
  expect(writersPage('t')).toBe(address);
});
