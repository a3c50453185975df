/*
 * Answers the story engine's calls about accounts: login by device, registration by mailed code,
 * and profiles. Registration takes two calls. The first notes the name and mails a code; the
 * second redeems it, links the device to the account with that address and returns a token for the
 * linked account.
 */
import type { AccountsApi, EngineProfile } from '../../contracts/engine/accounts';
import { inReadingOrder } from '../../contracts/game-server/player-name';
import {
  accountOf,
  accountWithAuthorId,
  accountWithEmail,
  createAccount,
  creatorIdOf,
  deviceOf,
  engineToken,
  signedInAccount,
  toEngineUser,
} from '../accounts';
import { catalogue } from '../catalogue';
import { linkedPlayers, nameOf, playersOf } from '../game-server/players';
import { linkDevice } from '../link-device';
import type { MailedCodes } from '../mailed-codes';
import { checked, email, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';

/**
 * Sending and redeeming must name the same purpose for a code to match.
 */
const REGISTRATION = 'sign-in';

function profileOf(state: State, id: number): { user: EngineProfile } {
  // The id may belong to an author in the catalogue, to an account or to both; it is refused when
  // neither is found.
  const author = catalogue(state).find(({ record }) => record.author.id === id)?.record.author;
  const account = accountWithAuthorId(state, id);
  if (!author && !account) throw new Refusal(404, { message: 'No such user' });
  const player = playersOf(state).get(account?.mainPlayerId ?? '');
  // Where both exist, the author's name goes first, but in the next line the account's picture
  // does.
  const username = author?.name || nameOf(player, account);
  const imageUrl = account?.imageUrl || author?.avatarUrl;
  return { user: { id, username, image: imageUrl ? { imageUrl } : null } };
}

export const engineAccounts = (codes: MailedCodes) =>
  ({
    '/v1/login': checked({ deviceSecret: text() }, ({ body, state }) => {
      const account = accountOf(state, deviceOf(state, body.deviceSecret));
      return { success: true, token: engineToken(state, account), user: toEngineUser(account) };
    }),

    'GET /v1/userRaw': call => ({ user: toEngineUser(signedInAccount(call)) }),

    '/v1/registerEmail': checked(
      { email, firstName: text(40).optional(), lastName: text(40).optional() },
      call => {
        const { firstName = '', lastName = '' } = call.body;
        // Trimming removes the space that a missing name leaves behind. If nothing remains,
        // undefined is stored, which also clears a name given earlier.
        signedInAccount(call).registeredName = inReadingOrder(`${firstName} ${lastName}`).trim() || undefined;
        codes.send(call, REGISTRATION, call.body.email);
        return { success: true };
      },
    ),

    '/v1/users/resetDone': checked({ login: email, token: text(), serverId: id }, call => {
      signedInAccount(call);
      const { login: email, token, serverId } = call.body;
      // Comes before any account is looked up or created, so a wrong code leaves no trace among
      // them.
      if (!codes.redeem(REGISTRATION, email, token)) throw new Refusal(400, { message: 'Wrong code' });
      // A known address leads to its existing account, which is how a further device joins it.
      const known = accountWithEmail(call.state, email) ?? createAccount(call.state, email);
      known.isVerified = true;
      const account = linkDevice(call.state, deviceOf(call.state, serverId), known);
      // Read after the linking, because isNewUser depends on the count: one player or none means
      // new, two or more means not.
      const users = linkedPlayers(call.state, account);
      return {
        token: engineToken(call.state, account),
        user: toEngineUser(account),
        documents: [],
        appApiResponse: {
          users,
          creator: Boolean(account.isCreator),
          creatorId: creatorIdOf(account) ?? undefined,
          email,
          isNewUser: users.length <= 1,
          status: 200,
        },
      };
    }),

    'GET /v1/user/profile': call => profileOf(call.state, signedInAccount(call).authorId),
    'GET /v1/users/:user/publicprofile': call => {
      // Called for its check alone; the profile shown is that of the id in the path.
      signedInAccount(call);
      return profileOf(call.state, Number(call.params.user));
    },
  }) satisfies Handlers<AccountsApi>;
