/*
 * Leads a room in place of a human host. Events of the room call lead, which looks at the current
 * step and sets a timer; when it fires, walk passes the hidden steps and relays an advance to the
 * next visible one, and that event starts the next turn. Memories travel in the variables of each
 * advance, so a new host can go on from the room's last one. Later replaces the previous timer, so
 * a Leader has at most one under way.
 */
import type { Advance, MemoryAlertRecord, VoteEnd } from '../../../contracts/live/records';
import type { MemoryValue, StoryGoto, StoryStep } from '../../../contracts/story-content';
import { decide, firstMemories, remember } from '../../../library/compiler/conditions';
import type { LibraryBook } from '../../../library/compiler/load-library';
import type { Room } from '../../live/room';
import { sampleLibrary } from '../../sample-library';
import type { SamplePlayer } from './sample-player';

type Memories = Record<string, MemoryValue>;

/** The phones count down and load the episode meanwhile. */
const OPENING = 8000;
const BEFORE_VOTE = 4000;
const AFTER_VOTE = 4500;
const ALERT = 4000;
/** The alert's closing motion. */
const AFTER_ALERT = 1100;
/**
 * Passed as fixed time, so the room's pace doesn't shorten or stretch it.
 */
const LEADERBOARD = 15_000;

/**
 * 40 characters take 3200 milliseconds; from 135 characters on, the limit of 6500 holds. A step
 * without text takes 1800.
 */
const readingTime = ({ text = '' }: StoryStep) => Math.min(6500, 1800 + text.length * 35);

/**
 * From step 4 of a branch, no goto leads to step 5, while a goto that names just another branch
 * leads to its step 0.
 */
const follow = ({ branch, index }: Advance, goto: StoryGoto | undefined): Advance =>
  goto
    ? { branch: goto.branch || branch, branchId: 0, index: goto.index ?? 0 }
    : { branch, branchId: 0, index: index + 1 };

/** Does what a Remember step says. Returns the alert that a phone would show for it. */
function rememberIn(
  { blueprint }: LibraryBook,
  step: StoryStep,
  memories: Memories,
): MemoryAlertRecord | undefined {
  const { action } = step;
  const memory = action && blueprint[action.variable];
  if (!action || !memory) return undefined;
  const view = `${action.variable}.propView`;
  // A view action changes where the memory is shown, not its value, so it raises no alert. The
  // stored view later takes precedence over the blueprint's showIn.
  if (action.type === 'view') return void Object.assign(memories, { [view]: action.value });
  // Has to be read before remember, which changes the memories in place.
  const before = memories[action.variable];
  remember(step, memories);
  const now = memories[action.variable];
  const modes = (memories[view] ?? memory.showIn ?? []) as string[];
  if (now === before || !modes.includes('alert')) return undefined;
  // From 3 to 5 the alert says +2 and "Gained!", from 5 to 3 it says -2 and "Lost!". A value that
  // isn't a number has no difference, so it counts as a gain with no figure.
  const delta = typeof now === 'number' ? now - Number(before) : undefined;
  const isLoss = delta !== undefined && delta < 0;
  return {
    title: isLoss ? 'Lost!' : 'Gained!',
    subHeading: memory.defaultChangeDescription ?? '',
    image: memory.icon ? `/assets/prod/icons/choiceMemoryIcons/${memory.icon}` : undefined,
    imageText: delta === undefined ? '' : `${isLoss ? '' : '+'}${delta}`,
    buttonText: 'Continue',
    uiModifications: { isImageTitleHidden: true, isBannerHidden: isLoss, isBurstHidden: isLoss },
  };
}

/** The book's next episode, after its last one the next book's first. */
function storyAfter({ story: { book, episode } }: Room) {
  const books = sampleLibrary().filter(({ record }) => !record.tournament?.isTournament);
  const next = book.episodes.find(({ entry }) => entry.chapter > episode.entry.chapter);
  // The last book is followed by the first. A tournament book isn't in the list, so its index of
  // -1 leads to the first book as well.
  return next ?? books[(books.indexOf(book) + 1) % books.length]!.episodes[0]!;
}

/** Reads a room through its episodes whenever this sample player is its host. */
class Leader {
  private cancel = () => {};
  /** Of the choice on screen. */
  private result: VoteEnd | undefined;

  constructor(private readonly player: SamplePlayer) {
    // A new place makes the old vote result void. A new host keeps it, because that player may
    // take over between the end of a vote and the next advance.
    const moved = (pause: number) => {
      this.result = undefined;
      this.lead(pause);
    };
    player.on('multiplayerStarted', () => moved(OPENING));
    player.on('advance', () => moved(0));
    player.on('newHost', () => this.lead());
    player.on('voteEnd', result => {
      this.result = result;
      this.lead();
    });
  }

  private later(time: number, work: () => void, fixedTime = 0) {
    this.cancel();
    // Just the time is scaled: at pace 0.5, a pause of 8000 and a reading time of 3200 make 9600.
    this.cancel = this.player.after(fixedTime + time * this.player.pace, work);
  }

  private lead(pause = 0) {
    const { player, result } = this;
    const { room } = player;
    // Comes before the check for the host, so that a player who has lost the role also drops the
    // step it had planned.
    this.cancel();
    if (!player.isHost || !room?.lastAdvance || room.timed) return;
    const place = room.lastAdvance;
    const step = room.stepAt(place);
    // A fresh object each time, so hidden steps can change it without touching the room's last
    // advance.
    const memories = { ...firstMemories(room.story.book.blueprint), ...(place.variables as Memories) };
    const goOn = (goto: StoryGoto | undefined) => this.walk(room, follow(place, goto), memories);
    if (!step || room.leaderboardActive) this.finish(room, memories);
    else if (step.type === 'Remember' || step.type === 'Check')
      this.later(0, () => this.walk(room, place, memories), pause);
    else if (step.type !== 'Choice') this.later(readingTime(step), () => goOn(step.goto), pause);
    else if (result)
      this.later(AFTER_VOTE, () => goOn(step.answers?.[result.winningAnswer]?.goto ?? step.goto));
    else {
      // The first visit to a choice starts the vote. When voteEnd arrives, lead runs again with a
      // result and takes the branch above.
      const decision = { choice: place.branch, decision: room.decisionCount + 1 };
      this.later(BEFORE_VOTE, () => player.send('startVoteTimer_v2', decision), pause);
    }
  }

  /** Goes through hidden steps, and sends the room to the next visible one. */
  private walk(room: Room, place: Advance, memories: Memories) {
    // Past the end of a branch there is no step, and that place is relayed too; lead then finds
    // nothing there and finishes the episode.
    const step = room.stepAt(place);
    if (step?.type === 'Check') {
      this.walk(room, { ...follow(place, decide(step, memories)), index: 0 }, memories);
    } else if (step?.type === 'Remember') {
      const alert = rememberIn(room.story.book, step, memories);
      const goOn = () => this.walk(room, follow(place, step.goto), memories);
      if (alert) this.showAlert(alert, goOn);
      else goOn();
    } else {
      this.player.relay('advance', { ...place, variables: memories });
    }
  }

  /**
   * Both waits go through later, so another event that calls lead cancels the rest of the
   * sequence.
   */
  private showAlert(alert: MemoryAlertRecord, goOn: () => void) {
    this.player.relay('showChoiceMemoryAlertModal', alert);
    this.later(ALERT, () => {
      this.player.relay('dismissChoiceMemoryAlertModal', {});
      this.later(AFTER_ALERT, goOn);
    });
  }

  private finish(room: Room, memories: Memories) {
    const { player } = this;
    const next = storyAfter(room);
    const isSameBook = room.story.book.episodes.includes(next);
    player.send('enterLeaderboard');
    player.send('setNextEpisode', { nextStoryInfo: { storyIdInt: Number(next.storyId) } as never });
    // Memories belong to a book's blueprint, so they carry over to its next episode but not into
    // another book.
    const beginning = { branch: 'intro', step: 0, variables: isSameBook ? memories : {} };
    const start = () =>
      player.send('startMultiplayer', { ...beginning, clearInactiveUser: true, isLeaderboard: true });
    this.later(0, start, LEADERBOARD);
  }
}

export const leads = (player: SamplePlayer) => void new Leader(player);
