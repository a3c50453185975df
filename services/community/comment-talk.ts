import type { regulars } from './people';

/** Who writes (the book's author, a regular, or anybody), what, and the answers, each to the one before. */
export type Talk = [who: keyof typeof regulars | 'author' | 'anybody', text: string, ...answers: Talk[]];

/** By episode number and branch; the first of each thread is the best liked. Nothing here gives a plot away. */
export const TALK: Record<number, Record<string, Talk[]>> = {
  7101: {
    intro: [
      [
        'amara',
        'I have never been so frightened of people being nice to me.',
        ['author', 'That is the whole book in one line. May I borrow it?'],
        ['amara', 'Put it on the cover!'],
      ],
      [
        'author',
        'Welcome to Marrow. Please keep the spoilers in the decision threads, and mind the step off the ferry.',
      ],
      [
        'priya',
        'Roll call: where were you when you read this?\nMe: under a blanket at 2 a.m., regretting it.',
      ],
      [
        'jonas',
        'Read it with headphones. The sea does half of the acting.',
        ['wren', 'I kept pausing to check whether that was my own radiator.'],
      ],
      ['hana', 'The name in the life jacket. THE NAME IN THE LIFE JACKET.'],
      [
        'odette',
        'I grew up on a small island and this is, I am sorry to say, a documentary.',
        ['author', 'My aunt said the same and has not rung since.'],
      ],
    ],
    'intro-2': [
      [
        'kofi',
        'I drank it. Good tea is good tea.',
        ['sunny', 'This is how people end up in horror stories, Kofi.'],
      ],
      ['wren', 'Lied about the sugar just to see his face.'],
      ['anybody', 'Never accept a hot drink from a man who knows your bench.'],
    ],
    'harbour-2': [
      ['marisol', 'I don’t know this dog and I would die for her.'],
      ['ilya', '“What dog?” is the only honest answer and it felt so cruel.'],
    ],
    'letter-2': [
      ['priya', 'People who keep it sealed: how do you sleep?', ['jonas', 'With a letter under the pillow.']],
      ['ash', 'Opened it before the question had finished.'],
    ],
    'hill-3': [
      ['mateo', 'Soup first. Always soup first.'],
      ['hana', 'She looked at the drawer. I looked at the drawer.'],
    ],
  },
  7102: {
    intro: [
      ['amara', 'Even better than the first. I had to put my phone down and look at a wall.'],
      ['ash', 'Said “one more chapter” an hour ago.'],
    ],
  },
  7201: {
    intro: [
      [
        'sunny',
        'Rivals. One oven. I have been waiting my whole life for this.',
        ['author', 'The oven is the true love interest.'],
        ['sunny', 'I KNEW it.'],
      ],
      [
        'mateo',
        'Do not read this hungry. I am now making dumplings at midnight.',
        ['author', 'Rest the dough for longer than you want to.'],
      ],
      ['marisol', 'Lost by half a point and never got over it? Most relatable hero of the year.'],
      ['kofi', 'Auntie deserves a book of her own.'],
    ],
    'intro-2': [
      ['ilya', 'Took the chalk. Good fences make good neighbours.'],
      [
        'sunny',
        'We SHARE it. Have you people never read a romance?',
        ['ilya', 'The line is what makes crossing it count.'],
      ],
    ],
    'auntie-2': [
      ['amara', '“I’m only old once” is going on my fridge.'],
      ['anybody', 'Custard buns, and I stand by them.'],
    ],
    'rush-2': [
      ['mateo', 'I have worked a Saturday rush and my pulse just doubled.'],
      ['odette', 'Cold ones as a speciality. That is not lying, it is marketing.'],
    ],
  },
  7202: { intro: [['sunny', 'The slow burn is simmering nicely.']] },
  7301: {
    intro: [
      [
        'ilya',
        'Such a simple idea, and it gets under the skin at once. I now check the clock at 04:11.',
        ['author', 'So do I. It has become a problem.'],
      ],
      ['wren', 'Everybody on the station freezes, and our hero brings a book. Finally, representation.'],
      [
        'priya',
        'I have three theories and a diagram.',
        ['author', 'One of the three is close.'],
        ['priya', 'WHICH ONE'],
      ],
      ['hana', 'A computer that talks in lower case should not be this unsettling.'],
    ],
    'intro-2': [
      ['jonas', '“Bad dream.” I don’t tell my own phone the truth either.'],
      ['anybody', 'Told it everything. It asked so politely.'],
    ],
    'measure-2': [
      ['kofi', 'The moustache. For science.', ['marisol', 'Peer reviewed and approved.']],
      ['odette', 'The teaspoon is so much more elegant.'],
    ],
    'note-2': [['ash', '“not good at paper” is exactly what a camera that is good at paper would say.']],
  },
  7401: {
    intro: [
      [
        'odette',
        'My father was a postman. He would have delivered it, and complained about the steps.',
        ['author', 'Then he is in this book already.'],
      ],
    ],
    'intro-2': [['jonas', 'The post is the post. I don’t make the rules.']],
    'ferryman-2': [['kofi', 'I have learned nothing from this island. Milk, no sugar.']],
  },
  7501: {
    intro: [
      [
        'wren',
        'A whole detective story about one strawberry, and I have never cared more.',
        ['author', 'Ninety-four days! Somebody had to.'],
      ],
    ],
    'intro-2': [['priya', 'Always look at the napkin.']],
    'bridge-2': [['ilya', 'I came for justice and asked for tasting notes.']],
  },
  7601: {
    intro: [['sunny', 'Eight minutes long and I need a week to recover.', ['author', 'Leave the lid on.']]],
    'lesson-2': [['mateo', 'I have said these exact words to dough.']],
    'basket-2': [['marisol', 'There is ALWAYS flour on the cheek, and it works every time.']],
  },
};

/** Fits any first episode. */
export const PRAISE = [
  'Finished it on the bus and missed my stop.',
  'The art in this is gorgeous.',
  'Played it twice to see the other answers. Worth it.',
  'That last line!!',
  'Came for the cover, stayed for the dialogue.',
  'I trust nobody and I love them all.',
  'Short, sharp, and now I need the next one.',
  'My sister sent me this. She was right, which is annoying.',
  'How is the writing this good?',
  'First story here that made me laugh out loud.',
  'The sound design deserves a prize.',
  'I spent five minutes on one choice. Five.',
  'A slow start for me, but then it had me.',
  'Reading this with my book club on Thursday.',
  'Would happily read three hundred pages of it.',
  'Every character sounds like a real person.',
  'Straight into my favourites.',
  'Qué historia tan bonita ❤️',
  'Okay, I was NOT ready.',
  'Anybody streaming this tonight?',
  'The little details! Read slowly, people.',
  'I said “oh no” aloud in a library.',
  'Third time through and I am still finding things.',
  'قصة رائعة، أنتظر الحلقة القادمة',
  'This would make a wonderful film.',
  'I should be asleep.',
  'Ten out of ten, no notes.',
  'My choices were terrible and I regret none of them.',
];

/** The answers to the roll call. */
export const PLACES =
  'On a ferry. An actual ferry.|In the bath|Night shift, all alone|At my gran’s, which did not help|Back row of a lecture|In a tent, in the rain|On the last train home|Dentist’s waiting room|In bed, lights ON|Laundrette|Feeding the baby at four|Airport, gate 12|Under my desk|On the beach, in fog|Stuck in a lift|Kitchen floor|In the queue for coffee|Walking the dog (sorry, dog)|During a power cut|On the roof|At a wedding. Don’t ask.|Same blanket, other continent'.split(
    '|',
  );
