import type { AccountApi } from '../../contracts/game-server/account';
import { accountWithEmail, chooseMainPlayer } from '../accounts';
import type { MailedCodes } from '../mailed-codes';
import { type Handlers, Refusal } from '../plumbing/framework';
import { callerOf, linkedPlayers } from './players';

const CHANGE = 'change of address';

export const account = (codes: MailedCodes): Handlers<AccountApi> => ({
  '/setPrimaryUser': call => {
    const { account } = callerOf(call);
    const primaryId = String(call.body.primaryId).toLowerCase();
    const isOwn = linkedPlayers(call.state, account).some(({ player_id }) => player_id === primaryId);
    if (!isOwn) throw new Refusal(403, { message: 'The player belongs to another account' });
    chooseMainPlayer(call.state, account, primaryId);
    return {};
  },

  '/validateExistingEmail': call => {
    const { account } = callerOf(call);
    if (accountWithEmail(call.state, call.body.email) !== account) {
      throw new Refusal(404, { message: 'The address belongs to no account of this player' });
    }
    return { creatorId: null, users: linkedPlayers(call.state, account) };
  },

  '/requestUserChangeEmailAddress': call => {
    const { account } = callerOf(call);
    const owner = accountWithEmail(call.state, call.body.emailAddress);
    if (owner && owner !== account) throw new Refusal(409, { message: 'Another account has the address' });
    codes.send(CHANGE, call.body.emailAddress);
    return {};
  },

  '/authorizeEmailAddressChange': call => {
    const { account } = callerOf(call);
    const { emailAddress, code } = call.body;
    if (!codes.redeem(CHANGE, emailAddress, code)) throw new Refusal(400, { message: 'Wrong code' });
    account.email = emailAddress.trim().toLowerCase();
    account.isVerified = true;
    return {};
  },

  '/deleteAccountRequest': call => {
    const { account } = callerOf(call);
    call.state.collection('deletion-requests').set(account.uuid, { requested: new Date().toISOString() });
    return {};
  },
});
