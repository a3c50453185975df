/*
 * Writes four sample events into the engine's event list whenever the community goes live. The
 * samples carry only a number of hours left, which live turns into start and end times by the
 * state's clock. Ids follow the order of the samples, so a later run writes to the same four ids.
 */
import { engineEventsOf } from '../engine/events';
import { HOUR } from '../plumbing/durations';
import { sampleLibrary } from '../sample-library';
import type { Subject } from './community';

/**
 * Takes the first book whose title contains the given words, so a fragment such as "Marrow" is
 * enough. Without a match story_uuid is undefined, JSON leaves it out, and the target becomes {}.
 */
function opensBook(title: string) {
  const book = sampleLibrary().find(({ record }) => record.title.includes(title));
  return { buttonAction: 'story', buttonTarget: JSON.stringify({ story_uuid: book?.record.id }) };
}

const samples = () => [
  {
    title: 'Night market week',
    description:
      'The lanterns are lit. Cook your way through Saffron After Midnight before the market closes.',
    label: 'Contest',
    prize: JSON.stringify({ prizeType: 'hearts', prizeValue: 5 }),
    specialRequirements:
      '<ul><li>Start with the <b>first episode</b>.</li><li>Get Kavi to tell you about his figs.</li><li>One prize for each reader.</li></ul>',
    buttonText: 'Read now',
    scene: 'saffron_market',
    hoursLeft: 5 * 24 + 12,
    ...opensBook('Saffron'),
  },
  {
    title: 'A weekend in the fog',
    description: 'Take the last ferry with everybody else, and see whom the island lets you trust.',
    buttonText: 'Take the ferry',
    scene: 'marrow_harbour',
    hoursLeft: 40,
    ...opensBook('Marrow'),
  },
  {
    title: 'Ask the authors',
    description: 'Our writers answer your questions in the chat. No spoilers, please.',
    label: 'Chat',
    buttonText: 'Join the chat',
    scene: 'dark_dome',
    hoursLeft: 9,
    buttonAction: 'chat',
    buttonTarget: JSON.stringify({ channelId: 'general' }),
  },
  {
    title: 'Lighthouse night',
    description: 'One night, one lamp, one chance.',
    buttonText: 'Read now',
    scene: 'marrow_lamp',
    hoursLeft: -24,
    ...opensBook('Marrow'),
  },
];

/** Three running events and an ended one, timed anew at every start. */
export const engineEvents: Subject = {
  name: 'engine events',
  live({ state }) {
    // Negative hours lie in the past: -48 starts each event two days ago, and the -24 of the last
    // sample ends it a day ago.
    const inHours = (hours: number) => new Date(state.now() + hours * HOUR).toISOString();
    state.transaction(() => {
      // The scene and hoursLeft are split off because they only serve to build imageUrl and
      // endTime. The first sample gets id 1 and priority 10, the fourth id 4 and priority 7.
      for (const [index, { scene, hoursLeft, ...event }] of samples().entries()) {
        engineEventsOf(state).set(index + 1, {
          ...event,
          id: index + 1,
          active: true,
          priority: 10 - index,
          startTime: inHours(-48),
          endTime: inHours(hoursLeft),
          imageUrl: `/assets/prod/backgrounds/${scene}.jpg`,
        });
      }
    });
  },
};
