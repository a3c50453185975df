/*
 * Keeps, for each room, who is still in the running, and announces the winners of a competitive
 * story. The room's "start" event opens a game, elimination votes thin out its competitors, and
 * leaving or taking over as host removes a player. The story's ending or the host's leaderboard
 * command closes it. The games sit in a map beside the rooms, so the exported helpers can answer
 * from a room alone.
 */
import { id } from '../plumbing/checks';
import { fromMember, type LivePart, refuse } from './commands';
import type { Member, Room } from './room';

interface Game {
  /** Counts the room's episodes, from 0. */
  number: number;
  /** Who is still in, by player id. */
  competitors: Map<string, Member>;
  /** The story has reached its end: whoever leaves now stays a winner. */
  isOver: boolean;
}

/**
 * Weak keys let a game go together with its room, so nothing has to clean up when a room ends.
 */
const games = new WeakMap<Room, Game>();

export const isElimination = (room: Room, branch: string) =>
  room.storyType === 'competitive' &&
  room.story.episode.content.branches[branch]?.stepTypeMode === 'elimination';

/** In the lobby everybody but the host is about to compete. */
export function competitorsOf(room: Room): Member[] {
  if (room.storyType !== 'competitive') return [];
  const competitors = games.get(room)?.competitors ?? room.members;
  return [...competitors.values()].filter(({ playerId }) => playerId !== room.hostId);
}

/**
 * Before the first start there is no game, so everybody but the host competes; after it, whoever
 * joins late isn't in the map and doesn't compete.
 */
const competes = (room: Room, { playerId }: Member) =>
  room.storyType === 'competitive' &&
  playerId !== room.hostId &&
  (games.get(room)?.competitors.has(playerId) ?? true);

/** Nothing outside a competition. */
export const scoreboardOf = (room: Room) =>
  room.storyType === 'competitive'
    ? { players: Object.fromEntries([...(games.get(room)?.competitors.keys() ?? [])].map(id => [id, true])) }
    : undefined;

/** Who competes, who is out, and who has won. Answers are judged by the episode's file. */
export const competition = (({ rooms }) => {
  const runningGame = (room: Room) => (games.get(room)?.isOver ? undefined : games.get(room));

  function finish(room: Room) {
    const game = runningGame(room);
    if (!game || room.storyType !== 'competitive') return;
    // Set before the announcement, so that the leaderboard command after an ending announces no
    // second set of winners.
    game.isOver = true;
    rooms.emit('winners', room, [...game.competitors.values()], game.number);
  }

  rooms.on('start', room => {
    // The first start gives -1 + 1 = 0, which isn't announced as a next game.
    const number = (games.get(room)?.number ?? -1) + 1;
    const competitors = new Map(room.members);
    competitors.delete(room.hostId);
    games.set(room, { number, competitors, isOver: false });
    if (number > 0 && room.storyType === 'competitive') room.emit('nextCompetitiveGame', number);
  });

  rooms.on('participant', (room, member, record) => {
    record.isPlayer = competes(room, member);
  });
  rooms.on('leave', (room, { playerId }) => runningGame(room)?.competitors.delete(playerId));
  // Whoever takes the room over can't answer any more.
  rooms.on('change', room => runningGame(room)?.competitors.delete(room.hostId));

  rooms.on('voteEnd', (room, result, votes, { branch, answers }) => {
    const game = runningGame(room);
    if (!game || !isElimination(room, branch)) return;
    const right = votes.filter(({ answer }) => answers[answer]?.tournamentElimination?.type === 'correct');
    const rightIds = new Set(right.map(({ voter }) => voter.playerId));
    // A competitor who didn't vote is out as well, since only those among the right voters are
    // kept.
    game.competitors = new Map([...game.competitors].filter(([id]) => rightIds.has(id)));
    result.scoreBoard = scoreboardOf(room);
    result.survivingPlayers = competitorsOf(room).map(member => rooms.describe(room, member));
  });

  rooms.on('advance', (room, advance) => {
    // An advance that leads to no step counts as the ending too.
    if ((room.stepAt(advance)?.type ?? 'Ending') === 'Ending') finish(room);
  });

  return {
    commands: {
      vote_v2: fromMember({ choice: id }, ({ room, member, body }) => {
        if (isElimination(room, body.choice) && !competes(room, member))
          throw refuse('Only competitors answer in an elimination round');
      }),
      enterLeaderboard: fromMember({}, ({ room, member }) => member === room.host && finish(room)),
    },
  };
}) satisfies LivePart;
