/*
 * Fills the message feeds and comment threads of the sample and reacts to what a newcomer does.
 * The fill turns past cheers into patron activities, then writes notes and a long interview under
 * one episode of the first book, as requests sent by sample people at staggered past times. The
 * live part sends mail at sign-in, answers a first comment, and announces a book after a favourite
 * or a follow. The fill needs the cheers of the friends subject to be there already.
 */
import type { CommentsApi } from '../../contracts/comments';
import { type CatalogueBook, catalogue, findBook, revisionsOf } from '../catalogue';
import { messagesOf } from '../comments/messages';
import { cheersOf } from '../game-server/cheers';
import { gameDataOf, playerOf } from '../game-server/players';
import { activityOf, fileActivity } from '../messages/activity';
import { GIFT, hasHadMail, sendDailyReward, sendMail } from '../messages/mail';
import { DAY, HOUR, MINUTE } from '../plumbing/durations';
import { sampleLibrary } from '../sample-library';
import type { Community, Subject } from './community';
import { authors, crowd, guestCreator, host, type Person, regulars, samplePerson } from './people';

const NOTICED_AFTER = 5000;

const WELCOME = {
  type: 'sticky',
  title: 'Welcome to Norvan',
  body: 'Every story here bends to your choices.\nThis is where your gifts and our news arrive.',
};
const NOTICE = {
  title: 'Stories are better together',
  body: 'Hosts read live every day. Join a room, vote on each choice and see where the crowd takes you.',
};

/** The author asks, and a reader answers, line by line. */
const INTERVIEW = [
  'Ask me anything about this episode. I have tea and a free evening.',
  'Did you know the ending when you began?',
  'I knew one ending. It is not among those that you can reach.',
  'What happened to it?',
  'A side character refused to play along.',
  'Which one?',
  'The one who has the fewest lines and the most opinions.',
  'Do you write the choices first, or the scenes?',
  'The choices. A scene is what it costs to get to one.',
  'Is there a choice that nobody picks?',
  'There is, and my favourite line is behind it.',
  'Now I have to replay everything.',
  'That was the plan all along.',
  'How long does an episode take you?',
  'Three weeks, two of them for the first sentence.',
  'Do you read our theories?',
  'Every one. Two of you are alarmingly close.',
  'Am I one of the two?',
  'I could not possibly say.',
  'That is a yes!',
  'That is a writer drinking tea.',
  'Last question: will you make me cry?',
  'Only if you choose to. That is rather the point.',
  'Fair. Then I will see you in the next episode, tissues ready.',
];

/**
 * Each pair is a note by the author and the answer of one reader.
 */
const NOTES = [
  ['Thank you all for reading. Which choice took you longest?', 'The very first one. I made tea twice.'],
  ['I rewrote this opening eleven times.', 'It shows. Not one word too many.'],
  ['Tell me whom you trust so far.', 'Nobody, and I blame you for that.'],
  ['A small detail here matters a lot later.', 'Reading it again with a notebook.'],
  ['This was the hardest scene to cut down.', 'Please publish the long version!'],
  ['I hid a joke for my sister in this episode.', 'Tell her that it worked on me too.'],
  ['Do you read with the sound on?', 'Headphones, lights off, every time.'],
];

/**
 * Returns a function that sends comment requests as this person, dated the given number of
 * milliseconds ago; without one they are dated now.
 */
const commentsAs = (community: Community, person: Person, ago = 0) =>
  community.as(person, ago).server<CommentsApi>('/game/v4');

const idOf = (answer: unknown) => (answer as { id: number }).id;

/**
 * Posts the opening as a message and hangs the remaining 23 lines below it as one chain, in which
 * each reply answers the one before. Lines are sent in order, because each needs the id that the
 * previous request returned.
 */
function holdInterview(community: Community, author: Person, story_id: number) {
  const place = { story_id, branch: 'intro' };
  const [opening, ...lines] = INTERVIEW;
  const parent_id = idOf(
    commentsAs(community, author, 9 * HOUR)('/postStoryMessage', { ...place, message: opening }),
  );
  let parent_reply_id: number | undefined;
  // Even places are Priya's questions and odd ones the author's answers, so a line added or
  // removed in the middle would swap the speakers after it. The times are 20 minutes apart: the
  // first reply is 460 minutes old, the last 20. The opening is 540 minutes old and stays the
  // earliest as long as fewer than 27 replies follow.
  lines.forEach((message, index) => {
    const ask = commentsAs(
      community,
      index % 2 ? author : regulars.priya,
      (lines.length - index) * 20 * MINUTE,
    );
    // The first line has no reply to refer to and answers the opening itself; the later ones
    // answer a reply.
    const path = parent_reply_id ? '/postReplyToReply' : '/postStoryReply';
    parent_reply_id = idOf(ask(path, { ...place, message, parent_id, parent_reply_id }));
    // Stars go to places 1, 5, 9, 13, 17 and 21, which are all answers by the author.
    if (index % 4 !== 1) return;
    // The remainder varies the number of stars: place 1 gets two, place 5 three, place 9 one.
    // Counting 19 minutes a line in place of 20 dates each star after its reply: 418 against 440
    // minutes ago at place 1.
    for (const fan of crowd.slice(index, index + 1 + (index % 3))) {
      commentsAs(
        community,
        fan,
        (lines.length - index) * 19 * MINUTE,
      )('/starStoryReply', { reply_id: parent_reply_id });
    }
  });
}

/**
 * Posts one note a day, the first of the list being the newest. A note is an hour older than its
 * answer, and thanks and stars follow at a half and at seven tenths of the answer's age, so
 * nothing precedes the note.
 */
function leaveNotes(community: Community, author: Person, story_id: number) {
  NOTES.forEach(([note, answer], index) => {
    const ago = (index + 1) * DAY;
    const place = { story_id, branch: 'intro' };
    const id = idOf(
      commentsAs(community, author, ago + HOUR)('/postStoryMessage', { ...place, message: note }),
    );
    // The slice holds index + 3 people: 3 for the first note and 9 for the seventh, of whom all
    // but two give a star. For these seven notes the slices do not overlap, so no reader turns up
    // twice.
    const [first, second, ...others] = crowd.slice(index * 9, index * 10 + 3);
    commentsAs(community, first!, ago)('/postStoryReply', { ...place, parent_id: id, message: answer });
    const thanks = index % 2 ? 'I love these notes.' : 'Thank you for writing this story!';
    commentsAs(community, second!, ago / 2)('/postStoryReply', { ...place, parent_id: id, message: thanks });
    for (const fan of others) commentsAs(community, fan, ago * 0.7)('/starStoryMessage', { message_id: id });
  });
}

function announceNewest(
  community: Community,
  playerId: string,
  { record }: CatalogueBook,
  isFavorite: boolean,
) {
  const type = isFavorite ? 'fav_book_release' : 'creator_subscription_book_release';
  const { state } = community;
  // The topic includes the type, so a favourite and a follow may each announce the same book once.
  // The check finds an earlier entry only if it was stored under exactly this wording.
  const topic = `${type} ${record.id}`;
  if (activityOf(state).count({ playerId, topic }) > 0) return;
  fileActivity(state, playerId, { type, bookId: record.id, newEpisodes: 1 });
}

/** A busy feed for the first author; mail, likes, an answer and releases for a newcomer. */
export const messages: Subject = {
  name: 'messages',
  fill(community) {
    const { state } = community;
    const author = authors[0]!;
    // All threads go under chapter 2 of the first book, which therefore must have such an episode.
    const { storyId } = sampleLibrary()[0]!.episodes.find(({ entry }) => entry.chapter === 2)!;
    for (const { playerId } of [...authors, host]) {
      for (const { giverId, time } of cheersOf(state).find({ receiverId: playerId })) {
        // Givers whose accounts are gone are no sample people and get no activity.
        if (!samplePerson(giverId)) continue;
        state.at(time, () =>
          state.transaction(() => fileActivity(state, playerId, { type: 'patron' }, giverId)),
        );
      }
    }
    // Everything up to here counts as seen. The notes, the interview and the follow below come
    // afterwards, so that what they bring is still new to the author.
    community.as(author).game('/markActivityNotificationsAsSeen');
    leaveNotes(community, author, storyId);
    holdInterview(community, author, storyId);
    const { game } = community.as(guestCreator, 2 * HOUR);
    // The guest may already follow this author from the friends subject. Leaving first makes the
    // second request a fresh follow in either case.
    game('/unsubscribeFromCreator', { creatorId: author.authorId });
    game('/subscribeToCreator', { creatorId: author.authorId });
  },

  live(community) {
    const { state, timers } = community;
    community.onRequest('/v2/authenticate', ({ call }) => {
      const { playerId } = playerOf(call);
      // The three letters go only to somebody who has never had mail, so this test has to come
      // before the first of them is sent. The daily reward is called for at each sign-in.
      if (!hasHadMail(state, playerId))
        for (const mail of [WELCOME, NOTICE, GIFT]) sendMail(state, playerId, mail);
      sendDailyReward(state, playerId);
    });
    community.onRequest<unknown, { id: number }>('/postStoryMessage', ({ call, answer: { id } }) => {
      // The message just posted is already counted, so 1 means that it is the player's first.
      // Replies have a parent and do not count.
      if (messagesOf(state).count({ playerId: playerOf(call).playerId, parentId: null }) > 1) return;
      timers.after(NOTICED_AFTER, () => {
        // Read again after the five seconds, because the player may have deleted the message in
        // the meantime.
        const { storyId, branch, deleted } = messagesOf(state).get(id)!;
        if (deleted) return;
        for (const fan of [regulars.jonas, regulars.hana, regulars.sunny]) {
          commentsAs(community, fan)('/starStoryMessage', { message_id: id });
        }
        const message = 'I thought the same! And I read it again the next evening.';
        commentsAs(community, regulars.amara)('/postStoryReply', {
          story_id: storyId,
          branch,
          parent_id: id,
          message,
        });
      });
    });
    community.onRequest<{ bookId: string }>('/addFavoriteStory', ({ call }) => {
      const book = findBook(state, call.body.bookId);
      if (book) announceNewest(community, playerOf(call).playerId, book, true);
    });
    community.onRequest<{ creatorId: number }>('/subscribeToCreator', ({ call }) => {
      const { playerId } = playerOf(call);
      // A player without game data has read nothing, so none of the books is ruled out.
      const { lastSeen } = gameDataOf(state).get(playerId) ?? {};
      // A book that the reader has begun is no news.
      const book = catalogue(state).find(
        book =>
          book.record.author.id === call.body.creatorId &&
          !revisionsOf(book).some(({ entry }) => lastSeen?.[entry.id]),
      );
      if (book) announceNewest(community, playerId, book, false);
    });
  },
};
