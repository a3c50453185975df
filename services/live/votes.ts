/*
 * Runs the votes of live rooms: it opens a ballot for each decision, takes members' answers and
 * counts them when the timer fires. Room events create, follow and stop ballots, while the
 * commands change them; both share the ballots kept for each room. An untimed room has one current
 * ballot, which moves with `room.decisionCount` as the host advances. In a timed room the first
 * member to reach a decision opens its ballot and starts its timer, and later members join the
 * same one. Results go to the members and, with the voters, to listeners on `rooms`.
 */
import { type Advance, VOTE_TIMER, type VoteEnd } from '../../contracts/live/records';
import type { StoryAnswer } from '../../contracts/story-content';
import { choicesMetLiveOf } from '../game-server/decisions';
import { count, id } from '../plumbing/checks';
import { fromHost, fromMember, type LivePart, refuse } from './commands';
import { type Member, type Room, tell } from './room';

/** The vote on one decision. */
interface Ballot {
  branch: string;
  /** Its place among the episode's decisions, from 1. */
  decision: number;
  answers: StoryAnswer[];
  /** Each voter's last answer. */
  votes: Map<string, { voter: Member; answer: number }>;
  /**
   * Set once, when the timer starts, and kept after the vote ends, so it also shows that the
   * ballot has had its timer.
   */
  endsAt?: number;
  cancel?: () => void;
  /**
   * Set when the timer fires. From then on the ballot takes no answers.
   */
  result?: VoteEnd;
}

interface Voting {
  /** By decision. */
  ballots: Map<number, Ballot>;
  /** In a timed room: how many decisions each member has reached. */
  reached: Map<string, number>;
}

/** A tie goes to the host's answer, else to the first; without votes the first answer that anybody may take wins. */
export function findWinner(
  answers: Pick<StoryAnswer, 'requirement'>[],
  votes: number[],
  hostsAnswer?: number,
) {
  // With no votes every count would be 0 and the first answer would win even if it had a
  // requirement. If no answer is free, `findIndex` gives -1, which becomes 0.
  if (votes.length === 0) {
    const free = answers.findIndex(({ requirement }) => !requirement);
    return Math.max(0, free);
  }
  // Votes [0, 2, 2, 0] on three answers give counts [2, 0, 2]. A host who chose 2 makes 2 win; a
  // host who chose 1 or didn't vote leaves it to 0.
  const counts = answers.map((_, answer) => votes.filter(vote => vote === answer).length);
  const most = Math.max(...counts);
  return hostsAnswer !== undefined && counts[hostsAnswer] === most ? hostsAnswer : counts.indexOf(most);
}

function countVotes(room: Room, { branch, decision, answers, votes }: Ballot): VoteEnd {
  const cast = [...votes.values()];
  const entries = answers.map((_, answer) => {
    const players = cast
      .filter(vote => vote.answer === answer)
      .map(({ voter: { playerId, canBroadcast, avatarUrl } }) => ({
        playerId,
        deviceId: playerId,
        isBroadcaster: canBroadcast,
        avatar_url: avatarUrl,
      }));
    return { choice: `${branch}_${decision}`, answer, votes: players.length, players };
  });
  const given = cast.map(({ answer }) => answer);
  // Answers that nobody chose are left out of `votingResults`, so without votes that list is empty
  // although `winningAnswer` still names one.
  return {
    winningAnswer: findWinner(answers, given, votes.get(room.hostId)?.answer),
    votingResults: entries.filter(entry => entry.votes > 0),
    decisionCount: decision,
  };
}

const isSamePlace = (one: Advance, other: Advance | null) =>
  one.branch === other?.branch && one.index === other.index;

/** Votes on the story's choices, and the count of decisions that names them. */
export const votes = (({ rooms, timers, state }) => {
  const voting = new WeakMap<Room, Voting>();
  const ballotOf = (room: Room, decision: number) => voting.get(room)?.ballots.get(decision);
  // `decisionCount` is the number of decisions already left behind, so the current one is the
  // next: with 2 behind, it is ballot 3.
  const currentBallot = (room: Room) => ballotOf(room, room.decisionCount + 1);

  function open(room: Room, branch: string, decision: number, answers: StoryAnswer[]) {
    const ballot: Ballot = { branch, decision, answers, votes: new Map() };
    voting.get(room)?.ballots.set(decision, ballot);
    return ballot;
  }

  function arriveAt(room: Room, place: Advance) {
    const step = room.stepAt(place);
    // Other steps open no ballot, so `currentBallot` finds nothing there and the next advance
    // doesn't raise the count.
    if (step?.type === 'Choice') open(room, place.branch, room.decisionCount + 1, step.answers ?? []);
  }

  function startTimer(room: Room, ballot: Ballot) {
    if (ballot.endsAt) throw refuse('That vote has had its timer', 409);
    const time = VOTE_TIMER * rooms.pace;
    ballot.endsAt = Date.now() + time;
    ballot.cancel = timers.after(time, () => {
      // The result is stored before anyone is told, so whoever looks at the ballot in response
      // finds it closed.
      ballot.result = countVotes(room, ballot);
      rooms.emit('voteEnd', room, ballot.result, [...ballot.votes.values()], ballot);
      room.emit('voteEnd', ballot.result);
    });
    room.emit('voteStart', {});
  }

  function openBallot(room: Room, { choice, decision }: { choice: string; decision: number }) {
    // Members of a timed room can be at different decisions, so the number they send picks the
    // ballot. Elsewhere only the current ballot will do, and a late answer to an earlier decision
    // fails the check below.
    const ballot = room.timed ? ballotOf(room, decision) : currentBallot(room);
    if (ballot?.branch !== choice || ballot.decision !== decision || ballot.result)
      throw refuse('That decision is not open', 409);
    return ballot;
  }

  function tellRunningVote(room: Room, member: Member, ballot: Ballot | undefined) {
    if (!ballot?.endsAt || ballot.result) return;
    const { branch, branchId, index } = room.lastAdvance!;
    // Members of a timed room move on their own, so there is no common path to send them.
    const currentPath = room.timed ? undefined : { branch, branchId, index };
    tell(member, 'voteTimerInProgress', { currentPath, voteTimer: ballot.endsAt, playerId: member.playerId });
  }

  function catchUp(room: Room, member: Member, ballot: Ballot | undefined) {
    if (ballot?.result) tell(member, 'voteEnd', ballot.result);
    else tellRunningVote(room, member, ballot);
  }

  // A member who has reached nothing yet gets decision 0, which has no ballot because they are
  // numbered from 1.
  const ballotBefore = (room: Room, { playerId }: Member) =>
    room.timed ? ballotOf(room, voting.get(room)?.reached.get(playerId) ?? 0) : currentBallot(room);

  function stop(room: Room) {
    for (const ballot of voting.get(room)?.ballots.values() ?? []) ballot.cancel?.();
  }

  rooms.on('start', room => {
    // The old timers must be stopped first: once the map is replaced, their ballots can't be found
    // here and would still end in the new game.
    stop(room);
    voting.set(room, { ballots: new Map(), reached: new Map() });
    if (!room.timed) arriveAt(room, room.lastAdvance!);
  });
  rooms.on('end', stop);

  rooms.on('advance', (room, advance) => {
    const left = currentBallot(room);
    // A host whose echo was lost sends the same advance again. After a result it is an answer that loops.
    if (isSamePlace(advance, room.lastAdvance) && !left?.result) return;
    if (left) {
      // Leaving before the timer fires drops the vote without a result.
      left.cancel?.();
      room.decisionCount++;
    }
    // This has to follow the count: leaving decision 3 raises it from 2 to 3, so a choice here
    // becomes decision 4.
    arriveAt(room, advance);
  });

  rooms.on('resync', (room, member, { progressData }) => {
    if (!progressData) return;
    progressData.choiceResults = ballotBefore(room, member)?.result;
    if (room.timed && room.started) progressData.lastAdvance = null;
  });

  const decision = { choice: id, decision: count };
  // Tells only of a running vote, since a result already travels in `progressData.choiceResults`.
  // `confirmJoin` uses `catchUp`, which sends the result too.
  const afterResync = fromMember({}, ({ room, member }) =>
    tellRunningVote(room, member, ballotBefore(room, member)),
  );

  return {
    commands: {
      vote_v2: fromMember({ ...decision, answer: count }, ({ room, member, body }) => {
        const ballot = openBallot(room, body);
        if (!ballot.answers[body.answer]) throw refuse('There is no such answer', 404);
        // Keyed by player, so a second answer replaces the first.
        ballot.votes.set(member.playerId, { voter: member, answer: body.answer });
      }),

      startVoteTimer_v2: fromHost(decision, ({ room, body }) => startTimer(room, openBallot(room, body))),

      // Every phone sends it at every choice, which opens the choice's comments. A timed room counts by it, too.
      addDecisionPoint: fromMember({ branch: id }, ({ room, member, body: { branch } }) => {
        const choice = room.story.episode.content.branches[branch]?.steps?.find(
          step => step.type === 'Choice',
        );
        if (!choice) throw refuse('That branch has no choice', 404);
        const key = `${member.mainPlayerId} ${room.storyId}`;
        // The set keeps a branch once however often it is met.
        choicesMetLiveOf(state).set(key, [...new Set(choicesMetLiveOf(state).get(key)).add(branch)]);
        const reached = voting.get(room)?.reached;
        if (!room.timed || !reached) return;
        const decision = (reached.get(member.playerId) ?? 0) + 1;
        reached.set(member.playerId, decision);
        const known = ballotOf(room, decision);
        // Whoever comes later gets the time of the running vote or its result, and doesn't start a
        // second timer.
        if (known) return catchUp(room, member, known);
        const ballot = open(room, branch, decision, choice.answers ?? []);
        rooms.emit('timedVote', room, ballot);
        startTimer(room, ballot);
      }),

      confirmJoin: fromMember({}, ({ room, member }) => catchUp(room, member, ballotBefore(room, member))),
      resync: afterResync,
      rejoin: afterResync,
    },
  };
}) satisfies LivePart;
