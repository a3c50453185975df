/*
 * Opens an account for each sample person and then dresses it through the app's own requests. The
 * account, its device and the link between them are written directly in one transaction; name,
 * pronouns, avatar and picture follow as requests by that person. The account has to come first,
 * since those requests act on it.
 */
import { AVATAR_STYLES } from '../../src/avatar/player/avatar-styles';
import { accountsOf, accountWithEmail, devicesOf, digest } from '../accounts';
import { linkDevice } from '../link-device';
import { DAY } from '../plumbing/durations';
import { chance } from './chance';
import type { Community, Subject } from './community';
import { lookOf, pictureOf } from './looks';
import { everybody, type Person } from './people';

/** No operation lets anybody choose ids or become a creator, so the account is written directly. */
function openAccount(community: Community, person: Person) {
  const { state } = community;
  const { accountId: uuid, authorId, isCreator, name: username } = person;
  // A database that began without the community may have given the address away.
  const email = person.email && !accountWithEmail(state, person.email) ? person.email : null;
  // Somebody whose address was already taken ends up with no email and unverified.
  const account = {
    uuid,
    authorId,
    username,
    email,
    isVerified: email !== null,
    isCreator,
    imageUrl: pictureOf(person),
  };
  const device = { accountId: uuid, playerId: person.playerId, isSample: true } as const;
  accountsOf(state).set(uuid, account);
  // The device is filed under the digest of the person's serverId, not under the id itself.
  devicesOf(state).set(digest(community.credentialsOf(person).serverId), device);
  linkDevice(state, device, account);
}

/** Everybody's account, name, avatar and picture. */
export const players: Subject = {
  name: 'players',
  fill(community) {
    for (const person of everybody) {
      // At 200 days or more, the accounts are older than the follows and friendships of the other
      // subjects, which reach back 180 days at most.
      const { game } = community.as(person, chance(person.playerId).between(200, 700) * DAY);
      community.state.transaction(() => openAccount(community, person));
      game('PUT /authenticate');
      game('PUT /updateUserV3', { username: person.name, pronouns: person.pronouns });
      // The expression belongs to the look but is kept out of the properties that are sent.
      const { expression, ...properties } = lookOf(person);
      game('/updateUserAvatarV2', { name: person.name, main: 1, style: AVATAR_STYLES.NORVAN, properties });
      game('/updateCustomProfileImageUrl', { profilePicUrl: pictureOf(person) });
    }
  },
};
