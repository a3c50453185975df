/*
 * Answers requests for a player's or creator's profile and for the lists of followers, followed
 * creators and patrons. A request's ids are first resolved to a person, made of account, player,
 * name and creator id, where the account's main player stands in for its others. entryOf then
 * turns persons into list rows as the viewer sees them. The handlers only read; follows, cheers,
 * blocks and bans are stored elsewhere.
 */
import type { FollowListEntry, PatronListEntry, ProfilesApi } from '../../contracts/game-server/profiles';
import { type Account, accountsOf, creatorIdOf, playersOfAccount } from '../accounts';
import { commentBansOf } from '../comments/messages';
import { checked, count, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { creatorKey, hasBlocked } from './blocks';
import { cheersOf } from './cheers';
import { creatorOf, findCreator } from './creators';
import { friendshipStatus } from './friendships';
import { accountOfPlayer, callerOf, gameDataOf, playerOf, playersOf } from './players';
import { followsOf } from './preferences';
import { chatRoleOf, groupChatBansOf, holdsAdminKey, streamBansOf } from './rights';

/**
 * Either field can name the person; when both are given, the player's id decides.
 */
const owner = { profilePlayerId: id.nullish(), creatorId: count.nullish() };
type Named = { profilePlayerId?: string | null; creatorId?: number | null; norvanId?: string | null };
/**
 * A union: a person found by a creator's id may lack the player, so each use of player has to
 * allow for that.
 */
type Person = ReturnType<typeof personOf>;

/**
 * Accepts the id of any player of an account but returns the main one. If "a" is the main player,
 * "b" yields a's name and picture. Undefined for an unknown id, which callers either refuse or
 * drop from a list.
 */
function personWithId(state: State, playerId: string) {
  const account = accountOfPlayer(state, playerId);
  const player = account && playersOf(state).get(account.mainPlayerId ?? playerId.toLowerCase());
  return player && { account, player, name: player.name, creatorId: creatorIdOf(account) };
}

/** Whom a request names by a player's, an account's or a creator's id. A creator may have no player. */
function personOf(state: State, { profilePlayerId, creatorId, norvanId }: Named) {
  const account = norvanId ? accountsOf(state).get(norvanId.toLowerCase()) : undefined;
  // Any player of the account will do here, since personWithId goes on to the main one.
  const playerId = profilePlayerId ?? (account && playersOfAccount(state, account.uuid)[0]);
  // The creator's id counts only when no player was found, so a request with both ids gets the
  // player's view.
  if (!playerId && creatorId) return { ...creatorOf(state, creatorId), creatorId };
  const person = personWithId(state, playerId ?? '');
  if (!person) throw new Refusal(404, 'There is no such player.');
  return person;
}

/** Until an account's owner has chosen its main player, they see each of its players as it is. */
function candidateOf(state: State, account: Account, { profilePlayerId }: Named) {
  const playerId = profilePlayerId?.toLowerCase() ?? '';
  // The account is the viewer's own, so others never get this view. With "a" and "b" not yet
  // chosen between, the owner who asks for "b" sees b, while a stranger who asks for "b" sees the
  // main player.
  const isCandidate = !account.isMainChosen && playersOfAccount(state, account.uuid).includes(playerId);
  const player = isCandidate ? playersOf(state).get(playerId) : undefined;
  return player && { account, player, name: player.name, creatorId: creatorIdOf(account) };
}

/**
 * A new player's avatar is an empty string, not undefined, so ?? would never reach the account's
 * picture.
 */
const pictureOf = ({ player, account }: Person) => player?.avatarUrl || account?.imageUrl || '';

/**
 * The field following tells whether the viewer follows this person, whoever's list the row stands
 * in.
 */
const entryOf = (state: State, viewerId: string, person: Person): FollowListEntry => ({
  player_id: person.player?.playerId ?? '',
  creator_id: person.creatorId ?? '',
  username: person.player?.name || person.name,
  avatar_url: pictureOf(person),
  is_creator: person.creatorId !== null,
  following: person.creatorId !== null && followsOf(state).has(`${viewerId} ${person.creatorId}`),
});

/**
 * Follows whose creator can't be found are left out, so the count taken from this list can be
 * lower than the number of stored rows.
 */
const followedBy = (state: State, { player }: Person) =>
  (player ? followsOf(state).find({ playerId: player.playerId }) : []).flatMap(({ creatorId }) => {
    const creator = findCreator(state, creatorId);
    return creator ? { ...creator, creatorId } : [];
  });

/** Who has given the person hearts in a room, by the giver's id, the newest patron first. */
function patronsOf(state: State, { player }: Person) {
  // A Map keeps the order of first insertion, and setting a known key doesn't move it. Cheers of 5
  // by A, 2 by B and 3 by A give A a rank of 8 with the date of the first cheer; reversed, B comes
  // first as the newer patron.
  const patrons = new Map<string, { rank: number; created_at: string }>();
  const cheers = player ? cheersOf(state).find({ receiverId: player.playerId }, { orderBy: 'time' }) : [];
  for (const { giverId, hearts, time } of cheers) {
    const patron = patrons.get(giverId) ?? { rank: 0, created_at: new Date(time).toISOString() };
    patrons.set(giverId, { ...patron, rank: patron.rank + hearts });
  }
  return [...patrons].reverse();
}

/**
 * The row for a patron who can't be shown. It keeps the shape of the others but holds no id, name
 * or picture.
 */
const NOBODY: FollowListEntry = {
  player_id: '',
  creator_id: '',
  username: '',
  avatar_url: '',
  is_creator: false,
  following: false,
};

/** A profile with its three lists. */
export const profiles = {
  '/getPlayerProfile': checked({ ...owner, norvanId: id.nullish() }, call => {
    const { state } = call;
    const viewer = callerOf(call);
    // The viewer's own candidates come first, because personOf would replace them with the main
    // player.
    const person = candidateOf(state, viewer.account, call.body) ?? personOf(state, call.body);
    const { player, account, creatorId } = person;
    // Blocks, friendships and bans need a key even for a creator without a player.
    const key = player?.playerId ?? creatorKey(creatorId ?? 0);
    const history = player && gameDataOf(state).get(player.playerId)?.user?.history;
    const viewerRole = chatRoleOf(viewer.account);
    // Without a role the viewer gets the empty role itself in place of 0 or 1, and so doesn't
    // learn whether the person is banned.
    const ban = (bansOf: typeof streamBansOf) => viewerRole && (Number(bansOf(state).has(key)) as 0 | 1);
    return {
      playerId: player?.playerId,
      creatorId,
      norvanId: player && account?.uuid,
      lastPlayerId: player && account?.activePlayerId,
      username: player?.name || person.name,
      pronouns: player?.pronouns,
      experience: player && (player.experience ?? 0),
      avatarUrl: pictureOf(person),
      subscriptioncount: creatorId ? followsOf(state).count({ creatorId }) : 0,
      patronCount: patronsOf(state, person).length,
      decisionCount: history?.decisions ?? 0,
      storyCount: history?.stories ?? 0,
      blocked: hasBlocked(state, viewer.player.playerId, key),
      friendshipStatus: friendshipStatus(state, viewer.player.playerId, key),
      viewerRole,
      hasGroupChatBlock: ban(groupChatBansOf),
      hasStreamsBlock: ban(streamBansOf),
      hasCommentsBlock: ban(commentBansOf),
    };
  }),

  '/getPlayerInfo': checked({ profilePlayerId: id }, call => {
    const person = personOf(call.state, call.body);
    const { player_id, username, avatar_url } = entryOf(call.state, playerOf(call).playerId, person);
    return { player_id, username, avatar_url };
  }),

  '/getFollowersListForProfile': checked(owner, call => {
    const { state } = call;
    const { playerId: viewerId } = playerOf(call);
    const person = personOf(state, call.body);
    const { creatorId } = person;
    // Someone who is no creator can't be followed and has an empty list.
    const follows = creatorId ? followsOf(state).find({ creatorId }, { orderBy: 'time desc' }) : [];
    // A follower whose player no longer resolves is skipped, so the list can be shorter than the
    // profile's subscriptioncount, which counts rows.
    const followers = follows.flatMap(({ playerId }) => personWithId(state, playerId) ?? []);
    return {
      followersList: followers.map(follower => entryOf(state, viewerId, follower)),
      followingCount: followedBy(state, person).length,
    };
  }),

  '/getFollowingListForProfile': checked(owner, call => {
    const { state } = call;
    const { playerId: viewerId } = playerOf(call);
    const followed = followedBy(state, personOf(state, call.body));
    // These rows carry the viewer's follows, not those of the profile's owner, so following can be
    // false here.
    return { profileFollowing: followed.map(creator => entryOf(state, viewerId, creator)) };
  }),

  '/getPatronsListForProfile': checked({ ...owner, adminKey: text().nullish() }, call => {
    const { state, body } = call;
    const { account, player: viewer } = callerOf(call);
    const person = personOf(state, body);
    // Others still get the list, but with each rank as 0.
    const allowRanks = person.player?.playerId === viewer.playerId || holdsAdminKey(account, body.adminKey);
    const patronsList = patronsOf(state, person).map(([giverId, { rank, created_at }]): PatronListEntry => {
      const giver = personWithId(state, giverId);
      // personWithId answers with the main player, so this is false when the hearts came from
      // another player of the account.
      const is_primary = giver?.player.playerId === giverId;
      // Only a named main player is shown. If "b" gave hearts and "a" is the main player, the row
      // is blank and is_primary is false, yet anonymous stays false, because that marks givers who
      // can't be found at all.
      const entry = giver?.name && is_primary ? entryOf(state, viewer.playerId, giver) : NOBODY;
      return { ...entry, anonymous: !giver, is_primary, rank: allowRanks ? rank : 0, created_at };
    });
    return { patronsList, allowRanks };
  }),
} satisfies Handlers<ProfilesApi>;
