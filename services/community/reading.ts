/*
 * Gives the sample people a reading history by acting as them through the game and engine
 * requests. For each person, the books are read one after another: an episode is played by chance,
 * its decisions are sent, and people outside the crowd also get saved threads. The finished
 * episodes then feed one upload of level, times and progress. That upload has to come last,
 * because its times and story count are worked out from what was read.
 */
import type { Decision } from '../../contracts/game-server/decisions';
import type { MemoryValue } from '../../contracts/story-content';
import { decide, evaluate, firstMemories, remember } from '../../library/compiler/conditions';
import type { LibraryBook, LibraryEpisode } from '../../library/compiler/load-library';
import { LEVEL_DATA, PROFILE_PIC_COLORS } from '../../src/config/tables';
import { DAY, HOUR } from '../plumbing/durations';
import { sampleLibrary } from '../sample-library';
import { chance } from './chance';
import type { Community, Subject } from './community';
import { crowd, everybody, type Person, regulars } from './people';

type Memories = Record<string, MemoryValue>;

interface Finished {
  bookId: string;
  episodeId: string;
  ago: number;
}

const REGULARS: Person[] = Object.values(regulars);
/**
 * Matched to REGULARS by position, so the first regular has level 9. Somebody who isn't a regular
 * has index -1, finds nothing here and gets a level by chance in uploadData.
 */
const REGULARS_LEVELS = [9, 8, 8, 7, 6, 6, 5, 5, 4, 4, 3, 2];

/** Goes through an episode with answers by chance, changing the memories on the way; gives the place of its end. */
function play({ entry, content }: LibraryEpisode, memories: Memories, seed: string) {
  const { pick } = chance(seed);
  const decisions: Decision[] = [];
  let [branchName, stepIndex] = ['intro', 0];
  for (;;) {
    const step = content.branches[branchName]?.steps[stepIndex];
    // A missing step ends the episode just as an Ending does. After the last step of a five-step
    // branch, the end is therefore index 5, one past the steps.
    if (!step || step.type === 'Ending') return { decisions, end: { branchName, stepIndex } };
    if (step.type === 'Remember') remember(step, memories);
    let next = step.type === 'Check' ? decide(step, memories) : step.goto;
    if (step.answers) {
      const answer = pick(
        step.answers.filter(({ requirement }) => !requirement || evaluate(requirement.check, memories)),
      );
      // The index counts in the full list of answers, not in the filtered one: if answer 0 is
      // closed and the next one is picked, 1 is recorded.
      decisions.push({
        episode_uuid: entry.id,
        node_name: branchName,
        answer_index: step.answers.indexOf(answer),
      });
      next = answer.goto;
    }
    // A jump lands on step 0 of its branch; without a branch, reading goes on with the next step.
    [branchName, stepIndex] = next?.branch ? [next.branch, 0] : [branchName, stepIndex + 1];
  }
}

/** Reads the first episodes of a book. Only people whom one can sign in as, or meets often, get a thread. */
function readBook(community: Community, person: Person, book: LibraryBook): Finished[] {
  const { between } = chance(`${person.playerId} reads ${book.record.id}`);
  const bookId = book.record.id;
  // An episode id that occurs twice counts once, at its first place: a, b, a becomes a, b.
  const episodes = book.episodes.filter(
    ({ entry }, index) => book.episodes.findIndex(other => other.entry.id === entry.id) === index,
  );
  const isInCrowd = crowd.includes(person);
  const read = episodes.slice(0, isInCrowd ? between(0, 2) : between(1, episodes.length));
  // One object serves all episodes of the book. play changes it in place, so the second episode
  // begins with what the first one left.
  const memories = firstMemories(book.blueprint);
  const lastAgo = between(1, isInCrowd ? 60 * 24 : 6 * 24) * HOUR;
  return read.map((episode, index) => {
    // Episodes lie two days apart and the last is the most recent. With three read and lastAgo at
    // 5 hours, they are 4 days 5 hours, 2 days 5 hours and 5 hours old.
    const ago = lastAgo + (read.length - 1 - index) * 2 * DAY;
    const { game, engine } = community.as(person, ago);
    const { id: episodeId, version: revision } = episode.entry;
    // Copied before play runs; otherwise the save at the start would hold the memories of the end.
    const atStart = { ...memories };
    const { decisions, end } = play(episode, memories, person.playerId + episodeId);
    game('/rememberDecisions', { decisions });
    if (!isInCrowd) {
      const params = { thread: String(engine('PUT /v2/threads', { bookId, mode: 0 }).data.thread.id) };
      const places = [
        { branchName: 'intro', stepIndex: 0, state: atStart, isFinal: false },
        { ...end, state: memories, isFinal: true },
      ];
      for (const place of places) {
        engine(
          'PUT /v2/threads/:thread/save',
          { ...place, episodeId, revision, isSavePoint: true },
          { params },
        );
      }
    }
    return { bookId, episodeId, ago };
  });
}

/** What the person's phone uploaded after the last episode. The level includes years of other reading. */
function uploadData(community: Community, person: Person, finished: Finished[]) {
  const { between, pick } = chance(`${person.playerId} level`);
  const playerLevel =
    REGULARS_LEVELS[REGULARS.indexOf(person)] ?? (crowd.includes(person) ? between(2, 5) : between(6, 8));
  // Stays below the next level's threshold, so that the points agree with the level. Thresholds of
  // 100 and 250 would give 100 to 249.
  const playerXp = between(LEVEL_DATA[playerLevel]?.exp ?? 0, (LEVEL_DATA[playerLevel + 1]?.exp ?? 1) - 1);
  const decisions = Math.round(playerXp / 5);
  // 600 points make 120 decisions and 10 stories, but never fewer stories than were really
  // finished.
  const stories = Math.max(finished.length, Math.round(decisions / 12));
  // The smallest age is the latest reading. Somebody who finished nothing has no last episode and
  // uploads as of 90 days ago.
  const last = finished.toSorted((one, other) => one.ago - other.ago)[0];
  const times = Object.fromEntries(finished.map(({ episodeId, ago }) => [episodeId, Date.now() - ago]));
  const storyProgress: Record<string, Record<string, unknown>> = {};
  for (const { bookId, episodeId } of finished) {
    // Spreading the earlier entries keeps the book's other episodes, which a plain assignment
    // would drop.
    storyProgress[bookId] = { ...storyProgress[bookId], [episodeId]: { storyId: bookId, episodeId } };
  }
  community.as(person, last?.ago ?? 90 * DAY).game('/userGameDataDump', {
    playerLevel: { playerLevel, playerXp, bankedXp: {} },
    times,
    lastSeen: times,
    storyProgress,
    user: {
      version: '3',
      name: person.name,
      pronouns: person.pronouns,
      color: pick(PROFILE_PIC_COLORS),
      history: { decisions, stories, tutorialStep: 0, profileStep: 0, timeSpent: stories * 600 },
      tutorials: { avatar: true },
    },
  });
}

/** Everybody's level, and the episodes that they have read. */
export const reading: Subject = {
  name: 'reading',
  fill(community) {
    for (const person of everybody) {
      uploadData(
        community,
        person,
        sampleLibrary().flatMap(book => readBook(community, person, book)),
      );
    }
  },
};
