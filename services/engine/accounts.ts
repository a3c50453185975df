import type { AccountsApi, EngineProfile } from '../../contracts/engine/accounts';
import {
  accountOf,
  accountsOf,
  accountWithEmail,
  createAccount,
  deviceOf,
  engineToken,
  linkDevice,
  signedInAccount,
  toEngineUser,
} from '../accounts';
import { linkedPlayers, playersOf } from '../game-server/players';
import type { MailedCodes } from '../mailed-codes';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { sampleLibrary } from '../sample-library';

const REGISTRATION = 'sign-in';
const AGREEMENT = 'Independent Writer Agreement';

function profileOf(state: State, id: number): { user: EngineProfile } {
  const author = sampleLibrary().find(({ record }) => record.author.id === id)?.record.author;
  if (author) {
    const image = author.avatarUrl ? { imageUrl: author.avatarUrl } : null;
    return { user: { id, username: author.name, image } };
  }
  const account = [...accountsOf(state).values()].find(({ authorId }) => authorId === id);
  if (!account) throw new Refusal(404, { message: 'No such user' });
  const player = playersOf(state).get(account.mainPlayerId ?? '');
  return { user: { id, username: player?.name || account.username, image: null } };
}

export const engineAccounts = (codes: MailedCodes): Handlers<AccountsApi> => ({
  '/v1/login': ({ body, state }) => {
    const account = accountOf(state, deviceOf(state, body.deviceSecret));
    return { success: true, token: engineToken(state, account), user: toEngineUser(account) };
  },

  'GET /v1/userRaw': call => ({ user: toEngineUser(signedInAccount(call)) }),

  '/v1/registerEmail': call => {
    signedInAccount(call);
    codes.send(REGISTRATION, call.body.email);
    return { success: true };
  },

  '/v1/users/resetDone': call => {
    signedInAccount(call);
    const { login, token, serverId } = call.body;
    if (!codes.redeem(REGISTRATION, login, token)) throw new Refusal(400, { message: 'Wrong code' });
    const email = login.trim().toLowerCase();
    const known = accountWithEmail(call.state, email) ?? createAccount(call.state, email);
    known.isVerified = true;
    const account = linkDevice(call.state, deviceOf(call.state, serverId), known);
    const users = linkedPlayers(call.state, account);
    return {
      token: engineToken(call.state, account),
      user: toEngineUser(account),
      documents: [],
      appApiResponse: { users, creator: false, email, isNewUser: users.length <= 1, status: 200 },
    };
  },

  'GET /v1/user/profile': call => profileOf(call.state, signedInAccount(call).authorId),
  'GET /v1/users/:user/publicprofile': call => {
    signedInAccount(call);
    return profileOf(call.state, Number(call.params.user));
  },

  'GET /v1/documents/:name': call => {
    signedInAccount(call);
    if (call.params.name !== AGREEMENT) throw new Refusal(404, { message: 'No such document' });
    return {
      document: {
        title: AGREEMENT,
        text: 'You keep the rights in what you write. Norvan may show it to its readers.',
      },
    };
  },
});
