import type { HashtagGroup } from '../../contracts/game-server/configuration';

/** The steps in which a player picks what he likes; each names a group of the story engine's tags. */
export const hashtagSteps: HashtagGroup[] = [
  {
    group: 'Genre',
    type: 'image',
    barLabel: 'Genre',
    title: 'What do you love to read?',
    subtitle: 'Pick at least one',
    buttonText: 'Next',
    percentage: '16%',
    min: 1,
  },
  {
    group: 'LoveInterest',
    type: 'text',
    barLabel: 'Love',
    title: 'How should hearts meet?',
    subtitle: 'Up to three, or none at all',
    buttonText: 'Next',
    percentage: '50%',
    min: 0,
    max: 3,
  },
  {
    group: 'Protagonist',
    type: 'text',
    barLabel: 'You',
    title: 'Who do you want to be?',
    subtitle: 'As many as you like',
    buttonText: 'Show my stories',
    percentage: '84%',
    min: 0,
  },
];
