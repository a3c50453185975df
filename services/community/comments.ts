/*
 * Fills the comment threads of the sample books by calling the game endpoints as sample people,
 * with each call dated some time back. For every book it posts the written talk per episode and
 * branch, then general praise under the first episode. One writer serves one thread: it posts a
 * message, stars it and adds the answers. Ids returned by earlier calls are what the later ones
 * point at, so the calls must keep their order.
 */
import type { CommentsApi } from '../../contracts/comments';
import { DAY, MINUTE } from '../plumbing/durations';
import { sampleLibrary } from '../sample-library';
import { chance } from './chance';
import { PLACES, PRAISE, TALK, type Talk } from './comment-talk';
import type { Community, Subject } from './community';
import { authorOf, crowd, type Person, regulars } from './people';

const LONG_THREAD = 7101;

/** Writes into one thread as sample people. */
function threadWriter(community: Community, author: Person, story_id: number, branch: string) {
  const { between, pick } = chance(`comments ${story_id} ${branch}`);
  const ask = (person: Person, ago: number) => community.as(person, ago).server<CommentsApi>('/game/v4');
  const personOf = (who: Talk[0]) =>
    who === 'author' ? author : who === 'anybody' ? pick(crowd) : regulars[who];
  const idOf = (answer: unknown) => (answer as { id: number }).id;
  // Takes neighbours in the crowd instead of picking one by one, so a single call can't draw the
  // same place twice. Near the end of the crowd it yields fewer than `count`.
  const fans = (count: number) => crowd.slice(between(0, 80)).slice(0, count);

  return ([who, message, ...answers]: Talk, ago: number, stars: number) => {
    const writer = personOf(who);
    const parent_id = idOf(ask(writer, ago)('/postStoryMessage', { story_id, branch, message }));
    for (const fan of fans(stars)) ask(fan, ago * 0.9)('/starStoryMessage', { message_id: parent_id });
    let parent_reply_id: number | undefined;
    answers.forEach(([who, message], index) => {
      // Shrinking the age keeps answers in order and out of the future. For a message 10 days old,
      // its stars come 9 days ago, the first answer 8 and the second 6.4.
      const before = ago * 0.8 ** (index + 1);
      const reply = { story_id, branch, message, parent_id };
      const answerer = ask(personOf(who), before);
      // The first answer, and any by 'anybody', goes straight under the message; other answers
      // attach to the one before. So the roll call becomes a flat list, not one long chain.
      parent_reply_id = idOf(
        parent_reply_id && who !== 'anybody'
          ? answerer('/postReplyToReply', { ...reply, parent_reply_id })
          : answerer('/postStoryReply', reply),
      );
      const likes = who === 'anybody' ? index % 3 : Math.floor(stars / 3);
      for (const fan of fans(likes)) ask(fan, before * 0.9)('/starStoryReply', { reply_id: parent_reply_id });
    });
    // Reuses `writer`, since another `personOf('anybody')` could pick somebody else. Half the age
    // falls after up to three answers (0.8 ** 3 is 0.512); a fourth would be dated after the
    // deletion.
    return { takeBack: () => ask(writer, ago / 2)('/deleteStoryMessage', { messageId: parent_id }) };
  };
}

/**
 * Recognised by its opening words, so rewording them in the talk drops these answers. Any answers
 * the talk already has are replaced.
 */
const withRollCall = (talk: Talk): Talk =>
  talk[1].startsWith('Roll call')
    ? [talk[0], talk[1], ...PLACES.map((place): Talk => ['anybody', place])]
    : talk;

/** Talk on every first episode and most of its choices, from minutes to months old. Last episodes have none. */
export const comments: Subject = {
  name: 'comments',
  fill(community) {
    for (const [bookIndex, { record, episodes }] of sampleLibrary().entries()) {
      const writer = (storyId: number, branch: string) =>
        threadWriter(community, authorOf(record.id), storyId, branch);
      for (const storyId of new Set(episodes.map(episode => episode.storyId))) {
        for (const [branch, talks] of Object.entries(TALK[storyId] ?? {})) {
          const write = writer(storyId, branch);
          // Intro threads get 34, 29, 24 and so on by the book's place in the library, but not
          // below 8; other branches start from 9.
          const mostStars = branch === 'intro' ? Math.max(8, 34 - 5 * bookIndex) : 9;
          talks.forEach((talk, index) => {
            // The first talk is the oldest and best liked: ages run 75, 37.5, 18.75 days, and from
            // 34 stars the counts run 34, 23, 17.
            write(withRollCall(talk), (75 / 2 ** index) * DAY, Math.round(mostStars / (1 + index / 2)));
          });
        }
      }

      const first = episodes[0]!.storyId;
      const write = writer(first, 'intro');
      const praise =
        first === LONG_THREAD
          ? PRAISE
          : PRAISE.filter((_, index) => index >= bookIndex && (index - bookIndex) % 4 === 0);
      // Nobody commented before the book was out.
      const span = Math.min(15_000, (Date.now() - Date.parse(record.episodes[0]!.createdAt)) / (6 * MINUTE));
      praise.forEach((text, index) => {
        // Ages grow by a constant factor, so comments crowd towards the present. The first is 6
        // minutes old; with the full span of 15,000 and 28 lines, the one at index 14 is about 12
        // hours old.
        write(['anybody', text], 6 * MINUTE * span ** (index / praise.length), index % 4);
      });
      if (first === LONG_THREAD) {
        write(['anybody', 'A spoiler.', ['wren', 'Thank you for taking that down!']], 2 * DAY, 4).takeBack();
      }
    }
  },
};
