/*
 * Makes sample players behave like people in a live room. Each habit is a function that hangs
 * listeners and timers on one player and keeps its state in closures. Delays go through the
 * player's own timers, so they end when the player leaves, and a habit that repeats itself stops
 * there too. Votes start from an advance, from the start of a room or, in timed rooms, from the
 * server's own event.
 */
import type { Advance } from '../../../contracts/live/records';
import type { StoryAnswer } from '../../../contracts/story-content';
import { evaluate, firstMemories, type Memories } from '../../../library/compiler/conditions';
import { CHEER_COSTS } from '../../game-server/cheers';
import { playersOf } from '../../game-server/players';
import { competitorsOf, isElimination } from '../../live/competition';
import { EMOJIS } from '../../live/directory';
import type { Room } from '../../live/room';
import { chance } from '../chance';
import { chats } from '../chat/room-talk';
import { samplePerson } from '../people';
import { leads } from './leading';
import type { Habit, SamplePlayer } from './sample-player';

/** The time that a person takes to read a question. */
const THINKING = 1500;
/** The friendly ones come first. */
const FAVOURITE_EMOJIS = EMOJIS.slice(0, 9);

/**
 * The wait isn't multiplied by the room's pace, unlike that of the votes.
 */
const agrees: Habit = player => {
  player.on('requestPermissions', () =>
    player.after(THINKING, () => player.send('setVideoPermissionStatus', { hasCameraPermission: 1 })),
  );
  player.on('requestHostTransfer', ({ transferType }) =>
    player.after(THINKING, () => player.send('makeSelfHost', { transferType })),
  );
};

const sendsEmojis: Habit = player => {
  const { between, pick } = chance(`emojis ${player.person.playerId}`);
  // Each emoji plans the next one. The chain breaks once the player has left, since after then
  // plans nothing.
  const sendSoon = () =>
    player.after(between(4000, 22_000), () => {
      player.relay('emoji_v2', { key: pick(FAVOURITE_EMOJIS).name });
      sendSoon();
    });
  sendSoon();
};

/** One sample player drops out in each round, until one is left. */
function inElimination({ person }: SamplePlayer, room: Room, answers: StoryAnswer[]) {
  const ids = competitorsOf(room)
    .map(({ playerId }) => playerId)
    .filter(samplePerson);
  if (!ids.includes(person.playerId)) return [];
  // The first sample competitor still in the round answers wrongly while there are others. With a,
  // b and c left, a fails; with c alone, c answers correctly.
  const fails = ids.length > 1 && ids[0] === person.playerId;
  // For the one who fails, this keeps the answers not marked correct, including those without any
  // mark; for the others, the correct ones.
  return answers.filter(answer => (answer.tournamentElimination?.type === 'correct') !== fails);
}

const votes: Habit = player => {
  const { between, pick } = chance(`votes ${player.person.playerId}`);
  const vote = (room: Room, choice: string, decision: number, answers: StoryAnswer[]) => {
    const memories = {
      ...firstMemories(room.story.book.blueprint),
      ...room.lastAdvance?.variables,
    } as Memories;
    // A timed room has no memories to check against here, so any requirement closes the answer.
    const isOpen = ({ requirement }: StoryAnswer) =>
      !requirement || (!room.timed && evaluate(requirement.check, memories));
    const wanted = isElimination(room, choice)
      ? inElimination(player, room, answers)
      : answers.filter(isOpen);
    if (wanted.length === 0) return;
    // The server gets the position among all answers, so the pick is looked up in the unfiltered
    // list.
    const answer = answers.indexOf(pick(wanted));
    player.after(between(1200, 3800) * player.pace, () =>
      player.send('vote_v2', { choice, decision, answer }),
    );
  };
  // Places without answers are passed over. The decision is numbered one above those already
  // counted, as the leader does when it starts the vote timer.
  const arrive = (place: Advance | null | undefined) => {
    const { room } = player;
    const answers = place && room?.stepAt(place)?.answers;
    if (room && answers) vote(room, place.branch, room.decisionCount + 1, answers);
  };
  player.on('advance', arrive);
  player.on('multiplayerStarted', ({ lastAdvance }) => arrive(lastAdvance));

  // Sample players don't read along in a timed room, so they look over the server's shoulder.
  const { rooms } = player.community.tools;
  // The event comes for any room, so votes for other rooms are dropped.
  const onTimedVote = (room: Room, choice: { branch: string; decision: number; answers: StoryAnswer[] }) => {
    if (room === player.room) vote(room, choice.branch, choice.decision, choice.answers);
  };
  player.on('connectedToRoom', () => rooms.on('timedVote', onTimedVote));
  // The rooms outlive the player. The listener must be the same function that was added, or it
  // would stay behind after the player has gone.
  player.socket.on('disconnect', () => rooms.off('timedVote', onTimedVote));
};

const cheers: Habit = player => {
  const { between, pick } = chance(`cheers ${player.person.playerId}`);
  const cheer = () => {
    const host = player.room?.host;
    if (!host?.isCreator || player.isHost) return;
    // Index 0 stands three times among six, 1 twice and 2 once, which makes the first cheer the
    // likeliest.
    const { id, hearts } = CHEER_COSTS[pick([0, 0, 0, 1, 1, 2])]!;
    // They buy what they are about to give.
    playersOf(player.community.state).get(player.person.playerId)!.hearts += hearts;
    player.post('/multiplayerCheer', {
      multiplayerId: player.roomId,
      cheeredPlayerId: host.playerId,
      cheerId: id,
    });
  };
  const cheerSoon = () =>
    player.after(between(20_000, 180_000), () => {
      // A cheer may come to nothing, for instance when the host is no creator. The next is planned
      // all the same, as the host can change.
      cheer();
      cheerSoon();
    });
  cheerSoon();
};

export const HABITS: Habit[] = [
  // A real host can try every control on them.
  agrees,
  sendsEmojis,
  leads,
  votes,
  cheers,
  chats,
];
