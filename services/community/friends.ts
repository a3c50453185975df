/*
 * Builds the social life of the sample players and lets it answer a newcomer. The fill writes past
 * activities, friendships, follows and cheers; most go through the app's own requests, while the
 * web creator's account and the old cheers are put into their tables directly. The live part
 * listens to two requests: a sign-in brings friend requests from two regulars, and a request to a
 * sample player is accepted a little later.
 */
import { accountsOf } from '../accounts';
import { cheersOf } from '../game-server/cheers';
import { friendshipStatus } from '../game-server/friendships';
import { playerOf } from '../game-server/players';
import { DAY, HOUR, MINUTE } from '../plumbing/durations';
import { table } from '../plumbing/state';
import { sampleLibrary } from '../sample-library';
import { chance } from './chance';
import type { Community, Subject } from './community';
import { authors, creators, everybody, host, type Person, readers, regulars, samplePerson } from './people';

/** A creator who writes on the web and has never opened the app. */
export const LANTERN_PRESS = { uuid: 'lantern-press', authorId: 3005, username: 'Lantern Press' };

const ACCEPTS_AFTER = 6000;
/** By player: those whom the two regulars have asked. */
const welcomedOf = table<true>('welcomed-players');

/**
 * Files one activity for one person. Book, chapter and kind come from a chance keyed by the
 * player, and the chapter is picked from the chosen book's own episodes, so the two belong
 * together.
 */
function doSomething(community: Community, person: Person) {
  const { pick, between } = chance(`activity of ${person.playerId}`);
  const { title: book, episodes } = pick(sampleLibrary()).record;
  const story = { book, chapter: pick(episodes).chapter };
  const [category, action, activityData] = pick([
    ['story', 'finish', story],
    ['story', 'start', story],
    ['story', 'comment', story],
    ['multiplayer', 'stream_start', { ...story, hostName: host.name }],
    ['avatar', 'update', {}],
    ['meme', 'create', { template: 'vs' }],
  ] as const);
  // The square is taken before the minutes: 2 gives 4 minutes ago, 10 gives 100, and 55 gives
  // 3025, about 50 hours. Squaring crowds the activities towards the present.
  community
    .as(person, between(2, 55) ** 2 * MINUTE)
    .game('/addUserActivity', { category, action, activityData });
}

/** Cheers of past rooms. Three of the givers have deleted their accounts since. */
function gatherPatrons({ state }: Community, person: Person, count: number) {
  const { some, between, pick } = chance(`patrons of ${person.playerId}`);
  // The three ids at the end belong to no sample person, so a count of 6 makes 9 givers and 21
  // makes 24.
  const givers = [...some(readers, count).map(({ playerId }) => playerId), 'gone-1', 'gone-2', 'gone-3'];
  for (const giverId of givers) {
    const cheer = { giverId, receiverId: person.playerId, hearts: pick([10, 10, 50, 100, 500]), roomId: 0 };
    const time = Date.now() - between(1, 2000) * HOUR;
    // The key holds giver and receiver but no time, so each pair has one past cheer at most.
    state.transaction(() => cheersOf(state).set(`past ${giverId} ${person.playerId}`, { ...cheer, time }));
  }
}

/** Friendships, last activities and patrons; sample readers ask a newcomer and accept their requests. */
export const friends: Subject = {
  name: 'friends',
  fill(community) {
    const { state } = community;
    // This account is written without a device or a player, and it has to stand before the loop
    // below follows its authorId.
    const account = { ...LANTERN_PRESS, email: null, isVerified: false, isCreator: true };
    state.transaction(() => accountsOf(state).set(account.uuid, account));

    const circle = [...Object.values(regulars), ...creators];
    for (const person of everybody) doSomething(community, person);
    for (const person of circle) {
      const { some, between } = chance(`circle of ${person.playerId}`);
      // The person is taken out after the draw, so a count of 3 may yield only 2 others.
      const others = (people: Person[], count: number) => some(people, count).filter(one => one !== person);
      const { game } = community.as(person, between(1, 90) * DAY);
      for (const { playerId } of others(circle, 3)) game('/addFriend', { friendPlayerId: playerId });
      for (const { authorId } of [...others(creators, 3), LANTERN_PRESS]) {
        game('/subscribeToCreator', { creatorId: authorId });
      }
    }
    const popular = authors[0]!;
    for (const [place, person] of readers.slice(0, 120).entries()) {
      // Spreads the follows one day apart: the first reader followed yesterday, the last of the
      // 120 that many days ago.
      community.as(person, (place + 1) * DAY).game('/subscribeToCreator', { creatorId: popular.authorId });
    }
    // The first author gets the long list of patrons, everybody else here a short one.
    for (const person of [...authors, host]) gatherPatrons(community, person, person === popular ? 21 : 6);
  },

  live(community) {
    const { state, timers } = community;
    community.onRequest('/v2/authenticate', ({ call }) => {
      const { playerId } = playerOf(call);
      // Sample players get no welcome, and a newcomer gets one only once, however often they sign
      // in.
      if (samplePerson(playerId) || welcomedOf(state).has(playerId)) return;
      welcomedOf(state).set(playerId, true);
      for (const person of [regulars.priya, regulars.kofi]) {
        community.as(person).game('/createFriendRequest', { friendPlayerId: playerId });
      }
    });
    community.onRequest<{ friendPlayerId: string }>('/createFriendRequest', ({ call }) => {
      const { playerId } = playerOf(call);
      const person = samplePerson(call.body.friendPlayerId);
      // Requests to anybody outside the sample, such as the two sent above to a newcomer, end
      // here.
      if (!person) return;
      timers.after(ACCEPTS_AFTER, () => {
        // Much can change within the six seconds, so the status is read again from the sample
        // player's side. If the request no longer waits for them, nothing is accepted.
        if (friendshipStatus(state, person.playerId, playerId) !== 'waitingOnYou') return;
        community.as(person).game('/acceptRequest', { friendPlayerId: playerId });
      });
    });
  },
};
