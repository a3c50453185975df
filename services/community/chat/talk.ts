/** Short conversations; the speakers take turns. */
export const CONVERSATIONS = [
  [
    'Anyone else reading under the blanket at 2 am?',
    'Every night. I have a meeting at eight.',
    'One more chapter, we said.',
    'It is never one more chapter 😅',
  ],
  [
    'What should I start next? I want something cosy.',
    'Saffron After Midnight. Do not read it hungry.',
    'Seconded. I made dumplings afterwards.',
    'Sold!',
  ],
  [
    'I replayed an episode three times to keep everybody happy.',
    'Did it work?',
    'It did not.',
    'It never does and I love that',
  ],
  [
    'Do you pick what you would do, or what makes the best story?',
    'First run honest, second run chaos.',
    'Chaos both times 🔥',
    'I pick whatever the love interest would like, I am simple',
  ],
  [
    'The fog in Marrow is a character and nobody can tell me otherwise.',
    'The fog has more lines than my ex',
    'Play it with headphones. The bell!',
  ],
  [
    'Who is joining the live session tonight?',
    'Me, if my train is on time',
    'Save me a seat. I vote badly but with feeling.',
    'Last time we lost by one vote and I still think about it',
  ],
  [
    'Just finished my first book here and I need a minute.',
    'Welcome to the club. We have tissues.',
    'Which ending did you get?',
    'The quiet one. It was perfect.',
  ],
  [
    'I spent longer on my avatar’s hair than on my own today.',
    'As one should',
    'The closet is the real game',
  ],
  [
    'Good morning from a very rainy Lisbon ☕',
    'Good evening from Manila!',
    'Perfect reading weather either way',
  ],
  [
    'Unpopular opinion: the rival is always the best route.',
    'That is the most popular opinion here',
    'Rivals to friends to “who left this soup at my door”',
    'Stop, I just got over that scene',
  ],
  [
    'Is it normal to apologise out loud to a character?',
    'Completely.',
    'I once put the phone down and went for a walk',
  ],
  [
    'Tiny thing I love: when a story remembers what you said three episodes ago.',
    'And uses it against you',
    'I gasped on the bus',
  ],
];

/**
 * The order carries meaning: the second line answers the first, and "Me!" at the end answers the
 * question just before it. No line names a book or a character, so the list suits any book; keep
 * to that when adding one.
 */
export const BOOK_TALK = [
  'Just started this one. No spoilers, but is it all this good?',
  'It gets better. Pay attention to the small things.',
  'That last choice kept me up half the night.',
  'Replaying now to see what I missed.',
  'The backgrounds are so pretty I keep forgetting to tap',
  'I need the next episode yesterday',
  'Who else got a completely different scene the second time?',
  'Me! It changes how you see the beginning.',
];

/**
 * Each line stands alone as a notice. The second describes what holding a message does, and the
 * third names a host and an evening reading "this week", so a change to either has to be made here
 * too.
 */
export const ANNOUNCEMENTS = [
  'Welcome to the Norvan chat! Be kind, and keep spoilers in the book clubs.',
  'Hold a message to react to it, quote it or answer in a thread.',
  'Marlowe hosts a live reading every evening this week. Come and vote with us 🎉',
];

/**
 * Only the first two lines belong together, as question and answer: "Five or six" means nothing
 * without the question. The last two are separate remarks and could change places.
 */
export const WRITERS_TALK = [
  'How many choices do you put into an episode?',
  'Five or six, and at least one that hurts.',
  'I write the ending first, then work out who has to lie to get there.',
  'Reading dialogue aloud fixed half of my problems.',
];

/**
 * One exchange in three steps: the second line takes up the ferry theory, and "You did" answers
 * the question about the letters. In another order the replies lose their sense.
 */
export const THEORIES = [
  'Theory: the ferry never left. Look at the clock in the harbour.',
  'Then who wrote the letters?',
  'You did. That is why everybody remembers you.',
];

/**
 * Replies that fit whatever was said before, because none refers to a topic. They don't build on
 * each other either, so each can be used by itself.
 */
export const ANSWERS = [
  'oh hi! Good to see you here 👋',
  'you called? 😄',
  'ha, I was just thinking the same',
  'tell me more!',
];
