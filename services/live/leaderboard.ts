/*
 * Counts each voter's choices during an episode and serves them as standings, and lets the host
 * announce the episode that follows. The scores start anew with the room's "start" event, grow
 * with each "voteEnd", and are read when a member asks for the leaderboard. The next story is
 * stored on the room, so that phones which return or arrive later can be told of it too.
 */
import { z } from 'zod';
import type { CheerHost, LeaderboardEntry, NextStory } from '../../contracts/live/records';
import { getStoryImagePath } from '../../src/core/pictures/covers';
import { callerOf } from '../game-server/players';
import { checked, count } from '../plumbing/checks';
import { storyToStream } from './admission';
import { fromHost, type LivePart, refuse } from './commands';
import { scoreboardOf } from './competition';
import { type Identity, type Room, type RoomStory, tell } from './room';

/**
 * Makes a new object on each call, which matters because the vote counter changes the entry that
 * it gets.
 */
const emptyScore = ({ playerId, norvanId, username, avatarUrl }: Identity): LeaderboardEntry => ({
  playerId,
  deviceId: playerId,
  norvanId,
  username,
  avatar_url: avatarUrl,
  winningChoices: 0,
  totalChoices: 0,
});

const asCheerHost = (host: Identity | undefined): CheerHost | undefined =>
  host && { id: host.playerId, name: host.username, isCreator: host.isCreator ? 1 : 0 };

/** The cover's address is a path on the image host: the server doesn't know by which name a phone reaches it. */
const describeStory = (room: Room, { book, episode }: RoomStory): NextStory => ({
  episodeId: episode.entry.id,
  episodeNumber: episode.entry.chapter,
  episodeTitle: episode.entry.title,
  image: `url(/images${getStoryImagePath(book.record)})`,
  storyId: book.record.id,
  storyIdInt: Number(episode.storyId),
  storyTitle: book.record.title,
  storyType: book.record.tournament?.isTournament ? 'competitive' : 'regular',
  ...room.shares,
});

/** The standings at the end of an episode, and the episode that follows. */
export const leaderboard = (({ state, rooms }) => {
  const scores = new WeakMap<Room, Map<string, LeaderboardEntry>>();

  rooms.on('start', room => {
    // Scores and the cheered host belong to one episode, so both are cleared.
    scores.set(room, new Map());
    room.cheerHost = undefined;
  });

  rooms.on('voteEnd', (room, { winningAnswer }, votes) => {
    const board = scores.get(room);
    for (const { voter, answer } of votes) {
      const score = board?.get(voter.playerId) ?? emptyScore(voter);
      // With winning answer 2, a vote for 2 adds one to both counters and a vote for 1 only to the
      // total.
      score.totalChoices++;
      if (answer === winningAnswer) score.winningChoices++;
      board?.set(voter.playerId, score);
    }
  });

  // A phone that was away has missed the announcement, and perhaps the start too.
  rooms.on('resync', (room, member, _answer, knownStoryId) => {
    const story = room.nextStory ?? room.story;
    // A phone that names no story gets nothing, as does one that knows the right one.
    if (knownStoryId && knownStoryId !== Number(story.episode.storyId))
      tell(member, 'setNextEpisode', describeStory(room, story));
  });

  // Whoever arrives may know an earlier episode, and the next one may be announced already.
  rooms.on('arrive', (room, socket, phase, knownStoryId) => {
    const isBehind = knownStoryId !== room.storyId;
    // In the phase "joined" only an announced next story is told; in the other phases a phone that
    // is behind gets the room's current one.
    const story = phase === 'joined' ? room.nextStory : isBehind && room.story;
    if (story) tell({ socket }, 'setNextEpisode', describeStory(room, story));
  });

  const wish = {
    nextStoryInfo: z.object({ storyIdInt: z.coerce.number(), updating: z.boolean().optional() }),
  };

  return {
    commands: {
      enterLeaderboard: fromHost({}, ({ room }) => {
        // Kept once set, so a change of host on the leaderboard doesn't move the cheers; the next
        // start clears it.
        room.cheerHost ??= room.host;
      }),

      setNextEpisode: fromHost(wish, ({ room, member, body: { nextStoryInfo } }) => {
        if (!room.started) throw refuse('The story has not started', 409);
        const story = storyToStream(state, nextStoryInfo.storyIdInt, member);
        if (!story) throw refuse('The player may not stream this episode');
        // The host before may have left without saying that the episode is over.
        room.leaderboardActive = true;
        room.nextStory = story;
        room.emit('setNextEpisode', { ...describeStory(room, story), updating: nextStoryInfo.updating });
      }),
    },

    paths: {
      '/getMultiplayerLeaderboard': checked({ multiplayerId: count }, call => {
        const { ownId } = callerOf(call);
        const room = rooms.get(call.body.multiplayerId);
        // A room that doesn't exist gives the same refusal as one that the caller isn't in.
        if (!room?.members.has(ownId)) throw refuse('The player is not in that room');
        const board = scores.get(room) ?? new Map<string, LeaderboardEntry>();
        // Members without a vote follow the voters with zeros, while voters who have left stay on
        // the board.
        const silent = [...room.members.values()].filter(({ playerId }) => !board.has(playerId));
        return {
          leaderboard: { votes: [...board.values(), ...silent.map(emptyScore)] },
          scoreboard: scoreboardOf(room),
          cheerHost: asCheerHost(room.cheerHost ?? room.host),
          nextStoryId: room.nextStory && Number(room.nextStory.episode.storyId),
        };
      }),
    },
  };
}) satisfies LivePart;
