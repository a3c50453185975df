/*
 * Lists, searches and changes a player's friends. The changing routes are built by action, which
 * resolves the two players and hands their ids to the rules in friendships.ts. The reading routes
 * gather ids or player records, filter them by main player and blocks where strangers could show
 * up, and turn them into rows by rowOf. Activities told through '/addUserActivity' set the order
 * of the friend lists.
 */
import { z } from 'zod';
import type { ActivityRecord, FriendRow, FriendsApi } from '../../contracts/game-server/friends';
import { nameKey } from '../../contracts/game-server/player-name';
import { accountsOf } from '../accounts';
import { allEpisodes } from '../catalogue';
import { anyRecord, checked, count, flag, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { hasBlocked, isBlockedEitherWay, otherPlayer } from './blocks';
import { findCreator } from './creators';
import { befriend, friendRequestsOf, friendshipStatus, friendshipsOf, separate } from './friendships';
import { gameDataOf, mainPlayerIdOf, nameOf, type Player, playerOf, playersOf } from './players';
import { lastSeenTimesOf } from './session';

/** Both by player. */
const lastActivitiesOf = table<ActivityRecord & { date: string }>('last-activities');
/**
 * Counts how often each player has asked for suggestions, which decides the page they get next.
 */
const suggestionRoundsOf = table<number>('suggestion-rounds');

const SUGGESTIONS = 5;
/**
 * Shared by the searches; pages count from 0.
 */
const search = { searchText: text(), page: count, pageSize: z.int().min(1).max(100) };

/**
 * An account can have several players. Only the one that mainPlayerIdOf names is shown to others,
 * so nobody appears twice.
 */
const isMain = (state: State, { playerId }: Player) => mainPlayerIdOf(state, playerId) === playerId;

const rowOf = ({ playerId, name, avatarUrl, experience = 0 }: Player): FriendRow => ({
  playerId,
  username: name,
  avatar_url: avatarUrl,
  experience,
});

/**
 * Keeps the order of the ids and silently leaves out those without a player record.
 */
const rowsOf = (state: State, ids: string[]) =>
  ids.flatMap(one => playersOf(state).get(one) ?? []).map(rowOf);

const friendIdsOf = (call: Call) =>
  friendshipsOf(call.state)
    .find({ playerId: playerOf(call).playerId })
    .map(({ otherId }) => otherId);

/** The most recently active first. */
const friendList = (call: Call) => ({
  friends: rowsOf(call.state, friendIdsOf(call))
    .map(row => ({ ...row, lastActivity: lastActivitiesOf(call.state).get(row.playerId!) }))
    .sort((one, other) => (other.lastActivity?.date ?? '').localeCompare(one.lastActivity?.date ?? '')),
});

/** Of the matches so many are looked at: each costs a look at its devices, and thousands would take minutes. */
const MOST_NAMED = 300;

/** Other players whose name holds the text; those whose name begins with it come first. */
function playersNamed(call: Call<{ searchText: string }>) {
  const { state } = call;
  const { playerId } = playerOf(call);
  // The search compares normalized names, so the typed text has to go through the same nameKey. If
  // nothing is left of it, the search ends here, as an empty text would be contained in every
  // name.
  const wanted = nameKey(call.body.searchText);
  if (!wanted) return [];
  // Gives 0 for a name that begins with the text and 1 for the others. The sort is stable, so
  // within both groups the order by nameKey stays.
  const place = ({ name }: Player) => Number(!nameKey(name).startsWith(wanted));
  return playersOf(state)
    .find({ nameKey: { contains: wanted } }, { orderBy: 'nameKey' })
    .sort((one, other) => place(one) - place(other))
    .slice(0, MOST_NAMED)
    .filter(one => one.playerId !== playerId && isMain(state, one))
    .filter(one => !hasBlocked(state, one.playerId, playerId));
}

/**
 * Page 2 with a size of 10 gives rows 20 to 29; past the end the list is empty.
 */
const pageOf = <Row>(rows: Row[], { page, pageSize }: { page: number; pageSize: number }) =>
  rows.slice(page * pageSize, (page + 1) * pageSize);

/**
 * Makes a handler out of a rule for two players. What the rule returns is dropped and the reply is
 * an empty object, so a rule can say no only by throwing.
 */
const action = (act: (state: State, playerId: string, otherId: string) => void) =>
  checked({ friendPlayerId: id }, call => {
    const { playerId } = playerOf(call);
    act(call.state, playerId, otherPlayer(call.state, playerId, call.body.friendPlayerId));
    return {};
  });

/**
 * Called before a relation is made. The routes that end one do without it, so they work between
 * blocked players too.
 */
function refuseBlocked(state: State, playerId: string, otherId: string) {
  if (isBlockedEitherWay(state, playerId, otherId)) throw new Refusal(403, { message: 'Blocked' });
}

export const friends = {
  '/listFriends': friendList,
  '/listLobbyFriends': friendList,
  '/listFriendPlayerIds': call => ({ friends: friendIdsOf(call) }),

  '/listIncomingRequests': call => {
    // Received requests are found by otherId, the side that was asked. The reply then shows
    // whoever asked, in the reverse of the table's order.
    const requests = friendRequestsOf(call.state).find({ otherId: playerOf(call).playerId });
    return rowsOf(call.state, requests.map(({ playerId }) => playerId).reverse());
  },
  '/listOutgoingRequests': call => {
    const requests = friendRequestsOf(call.state).find({ playerId: playerOf(call).playerId });
    return rowsOf(call.state, requests.map(({ otherId }) => otherId).reverse());
  },

  /** Each request gets the next few of the strangers, the most experienced first. */
  '/listSuggestedFriendsV2': call => {
    const { state } = call;
    const { playerId } = playerOf(call);
    // At most 300 named players are looked at, and the filters come after that limit. The status
    // check also drops the caller, whose status is 'self'.
    const strangers = playersOf(state)
      .find({ nameKey: { above: '' } }, { limit: 300 })
      .filter(one => friendshipStatus(state, playerId, one.playerId) === 'notFriends')
      .filter(one => isMain(state, one) && !isBlockedEitherWay(state, playerId, one.playerId))
      .map(rowOf)
      .sort((one, other) => other.experience - one.experience);
    const round = suggestionRoundsOf(state).get(playerId) ?? 0;
    suggestionRoundsOf(state).set(playerId, round + 1);
    // Goes round the pages: 12 strangers make 3 pages, so rounds 0, 1 and 2 show pages 0, 1 and 2,
    // the last with two players, and round 3 starts over. With no strangers the remainder is NaN,
    // which slice reads as 0, so the list is empty.
    const page = round % Math.ceil(strangers.length / SUGGESTIONS);
    return { suggestedFriends: pageOf(strangers, { page, pageSize: SUGGESTIONS }) };
  },

  '/createFriendRequest': action((state, playerId, otherId) => {
    refuseBlocked(state, playerId, otherId);
    const status = friendshipStatus(state, playerId, otherId);
    // Asking somebody who has already asked you makes you friends at once. The status was read
    // before that, so the next line still returns and no request is written on top.
    if (status === 'waitingOnYou') befriend(state, playerId, otherId);
    // Asking again leaves the first request and its time as they are.
    if (status !== 'notFriends') return;
    friendRequestsOf(state).set(`${playerId} ${otherId}`, { playerId, otherId, time: state.now() });
  }),
  '/cancelFriendRequest': action((state, playerId, otherId) => {
    // The key begins with whoever asked. Here that is the caller; a rejection turns the two ids
    // round.
    friendRequestsOf(state).delete(`${playerId} ${otherId}`);
  }),
  '/acceptRequest': action((state, playerId, otherId) => {
    const status = friendshipStatus(state, playerId, otherId);
    // Accepting twice is harmless: those who are friends already get the normal reply, and only a
    // player who has not asked leads to the 409.
    if (status === 'waitingOnYou') befriend(state, playerId, otherId);
    else if (status !== 'friends') throw new Refusal(409, { message: 'That player has not asked' });
  }),
  '/rejectRequest': action((state, playerId, otherId) => {
    friendRequestsOf(state).delete(`${otherId} ${playerId}`);
  }),
  '/removeFriend': action(separate),
  '/addFriend': action((state, playerId, otherId) => {
    refuseBlocked(state, playerId, otherId);
    befriend(state, playerId, otherId);
  }),

  '/searchUsername': checked(search, call => ({ results: pageOf(playersNamed(call), call.body).map(rowOf) })),

  '/searchUsernameV2': checked({ ...search, count: flag }, call => {
    // In this route the page is a number of players to skip, unlike in pageOf: page 20 with a size
    // of 10 starts at player 20, not 200.
    const { page: offset, pageSize, count } = call.body;
    const found = playersNamed(call);
    const results = found.slice(offset, offset + pageSize).map(({ playerId }) => playerId);
    // Counts what the search kept, so it cannot exceed MOST_NAMED.
    return { results, totalCount: count ? found.length : undefined };
  }),

  '/searchCreatorName': checked(search, call => {
    playerOf(call);
    const { state, body } = call;
    // May be empty; the filter below then lets no creator through.
    const wanted = nameKey(body.searchText);
    const creators = accountsOf(state)
      .find({ isCreator: true })
      .map(account => ({
        creatorId: account.authorId,
        username: nameOf(playersOf(state).get(account.mainPlayerId ?? ''), account),
      }))
      // Readers know a creator by the name on the covers, too.
      .filter(
        ({ creatorId, username }) =>
          wanted &&
          [username, findCreator(state, creatorId)?.name ?? ''].some(name => nameKey(name).includes(wanted)),
      );
    return { results: pageOf(creators, body) };
  }),

  '/getUserReadDataV2': checked({ otherPlayerId: id }, call => {
    playerOf(call);
    // Whichever player of an account is asked about, the times are those of its main player.
    const other = playersOf(call.state).get(mainPlayerIdOf(call.state, call.body.otherPlayerId) ?? '');
    if (!other) throw new Refusal(404, { message: 'There is no such player' });
    // A copy, because the loop below writes into it and the stored record must stay as it is.
    const times = { ...gameDataOf(call.state).get(other.playerId)?.lastSeen };
    // An episode's opening is told at once, in seconds; the upload of the player's data follows it.
    for (const { entry } of allEpisodes(call.state)) {
      const seconds = lastSeenTimesOf(call.state).get(`${other.playerId} ${entry.id}`);
      // Stored times are in milliseconds. With 5000 stored and 8 seconds told here, the result is
      // 8000; the later one wins.
      if (seconds) times[entry.id] = Math.max(times[entry.id] ?? 0, seconds * 1000);
    }
    return times;
  }),

  '/addUserActivity': checked({ category: text(), action: text(), activityData: anyRecord(2000) }, call => {
    const { category, action, activityData: data } = call.body;
    const date = call.state.timestamp();
    // One entry per player, replaced each time. Its date is what friendList sorts by, so a player
    // without an entry comes last.
    lastActivitiesOf(call.state).set(playerOf(call).playerId, { category, action, data, date });
    return {};
  }),
} satisfies Handlers<FriendsApi>;
