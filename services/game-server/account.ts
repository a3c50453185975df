/*
 * Lets players manage the account behind them: choose its main player, look up its address, move
 * it to another address and ask for its deletion. Changing the address takes two calls, one that
 * mails a code and one that redeems it, and ownership is checked in both because things can change
 * in between. Each handler starts from the caller's own account and changes that record in place.
 */
import type { AccountApi } from '../../contracts/game-server/account';
import { accountsOf, accountWithEmail, creatorIdOf } from '../accounts';
import { chooseMainPlayer } from '../link-device';
import type { MailedCodes } from '../mailed-codes';
import { checked, email, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { callerOf, linkedPlayers } from './players';

const deletionRequestsOf = table<{ requested: string }>('deletion-requests');

/**
 * Sending and redeeming must name the same purpose, or the mailed code won't be found.
 */
const CHANGE = 'change of address';

export const account = (codes: MailedCodes) =>
  ({
    '/setPrimaryUser': checked({ primaryId: id }, call => {
      const { account } = callerOf(call);
      // The comparison below is exact, so an id sent in capitals is brought to lower case first.
      const primaryId = call.body.primaryId.toLowerCase();
      const isOwn = linkedPlayers(call.state, account).some(({ player_id }) => player_id === primaryId);
      if (!isOwn) throw new Refusal(403, { message: 'The player belongs to another account' });
      chooseMainPlayer(call.state, account, primaryId);
      return {};
    }),

    '/validateExistingEmail': checked({ email: text(254) }, call => {
      const { account } = callerOf(call);
      // An address that nobody has and one of another account get the same answer, so the reply
      // doesn't tell them apart.
      if (accountWithEmail(call.state, call.body.email) !== account) {
        throw new Refusal(404, { message: 'The address belongs to no account of this player' });
      }
      // Until a main player has been chosen, all linked players are offered. Afterwards only the
      // main one is left.
      const users = linkedPlayers(call.state, account).filter(
        ({ isPrimary }) => isPrimary || !account.isMainChosen,
      );
      return { creatorId: creatorIdOf(account), users };
    }),

    '/requestUserChangeEmailAddress': checked({ emailAddress: email }, call => {
      const { account } = callerOf(call);
      const owner = accountWithEmail(call.state, call.body.emailAddress);
      // Only a verified owner stands in the way. The caller's own address passes, so it can be
      // confirmed again.
      if (owner?.isVerified && owner !== account)
        throw new Refusal(409, { message: 'Another account has the address' });
      codes.send(call, CHANGE, call.body.emailAddress);
      return {};
    }),

    '/authorizeEmailAddressChange': checked({ emailAddress: email, code: text() }, call => {
      const { account } = callerOf(call);
      const { emailAddress, code } = call.body;
      if (!codes.redeem(CHANGE, emailAddress, code)) throw new Refusal(400, { message: 'Wrong code' });
      // Somebody may have taken the address since the code was mailed; a mere registration doesn't hold it.
      const owner = accountWithEmail(call.state, emailAddress);
      if (owner && owner !== account) {
        if (owner.isVerified) throw new Refusal(409, { message: 'Another account has the address' });
        // The unverified account has to go before the address is assigned, or two accounts would
        // have the same one.
        accountsOf(call.state).delete(owner.uuid);
      }
      account.email = emailAddress;
      account.isVerified = true;
      return {};
    }),

    '/deleteAccountRequest': call => {
      const { account } = callerOf(call);
      // Only notes the wish and leaves the account as it is. Asking again replaces the time of the
      // earlier request.
      deletionRequestsOf(call.state).set(account.uuid, { requested: call.state.timestamp() });
      return {};
    },
  }) satisfies Handlers<AccountApi>;
