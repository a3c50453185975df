import type { GameServerConnection } from './connection';

/** The e-mail account behind the player. */
export const account = (server: GameServerConnection) => ({
  setPrimaryUser: (primaryId: string) => server.post('/setPrimaryUser', { primaryId }, { strict: true }),
  /** Throws with status 409 when another account has the address. */
  requestUserChangeEmailAddress: (emailAddress: string) =>
    server.post('/requestUserChangeEmailAddress', { emailAddress }),
  authorizeEmailAddressChange: (emailAddress: string, code: string) =>
    server.post('/authorizeEmailAddressChange', { emailAddress, code }),
  validateExistingEmail: (email: string) => server.post('/validateExistingEmail', { email }),
  requestAccountDeletion: () => server.post('/deleteAccountRequest', undefined, { host: server.hostDelete }),
});
