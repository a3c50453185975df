/*
 * Supplies the words and icons for playing an episode again and for showing what a story
 * remembers. The texts keep one distinction throughout: playing just for fun or in a live session
 * leaves the player's own story alone, while rewriting it goes back to an earlier moment and
 * forgets what came after. A new text has to respect that. Everything is fixed data except the
 * icons, whose addresses come from the function passed in. Several texts contain HTML tags.
 */
import type { ClientConfiguration } from '../../../contracts/game-server/configuration';

/**
 * The object below may hold these two sections and no others. In the mode choice, the buttons
 * repeat the titles of the two modes: the cancel button stands for rewriting the story and the ok
 * button for playing just for fun, so a changed title needs its button changed too. The picture
 * function takes a name alone here, which gives all these icons the default type, svg.
 */
type Sections = Pick<ClientConfiguration, 'save_points_v2' | 'choice_memory_progress_ui'>;

/** Playing an episode again, and what a story remembers. */
export const replays = (picture: (name: string) => string): Sections => ({
  save_points_v2: {
    resetGameModal: {
      replayChoicePointModalTitle: 'Where do you want to restart from?',
      title: 'Go back to this moment?',
      description: 'The story forgets everything that you decided <b>after it</b>.',
      descriptionSecondary: 'This can’t be undone.',
      resetPointLabels: {
        title: 'Choice:',
        progressButton: 'See progress',
        episodeStart: 'The <b>beginning</b> of the episode',
      },
      cancelButton: 'Keep my story',
      okButton: 'Go back',
    },
    restartGameModal: {
      title: 'Rewrite your story?',
      detailItems: [
        { icon: picture('bookmark'), text: 'Pick the moment from which you want to play again.' },
        { icon: picture('rewrite'), text: 'Your new choices take the place of the old ones.' },
        { icon: picture('memories'), text: 'Everybody in the story forgets what came after.' },
      ],
      cancelButton: 'Cancel',
      okButton: 'Pick a moment',
    },
    modeChoiceModal: {
      title: 'Play it again',
      modes: [
        {
          id: 'fun',
          title: 'Just for fun',
          label: 'New',
          description: 'See what happens if you choose differently. Nothing is saved.',
          icon: picture('fun'),
        },
        {
          id: 'main',
          title: 'Rewrite my story',
          description: 'Return to an earlier moment and go on from there.',
          icon: picture('rewrite'),
        },
      ],
      highlight: {
        icon: picture('safe'),
        title: 'Your story is safe',
        description: 'Playing <i>just for fun</i> never touches your own progress.',
      },
      cancelButton: 'Rewrite my story',
      okButton: 'Just for fun',
    },
    funModeWarningModal: {
      icon: picture('fun'),
      title: 'You are ahead of your story',
      description:
        'Your own story hasn’t come this far yet. You can read on <b>just for fun</b>: nothing is saved.',
      cancelButton: 'Not now',
      okButton: 'Read on',
    },
    streamDataWarningModal: {
      icon: picture('live'),
      title: 'Play it live',
      description: 'In a live session everybody decides together. <b>Your own story stays as it is.</b>',
      cancelButton: 'Not now',
      okButton: 'Go live',
    },
    toolTip: {
      conditions: { choices: { count: 12 }, episode: { number: 2, choice: 3 } },
      text: 'What if you had chosen differently? Tap here to go back and find out.',
      displayTimer: 6000,
    },
    choiceMemory: {
      progressPanel: 'You are playing just for fun. These values don’t change your own story.',
      alertModal: 'Just for fun: your own story doesn’t remember this.',
    },
  },
  choice_memory_progress_ui: {
    progressPanel: {
      icon: picture('memories'),
      title: 'My progress',
      description: 'What this story remembers of you',
    },
    hudMemoriesLimit: 4,
    modal: { title: { gained: 'Gained!', removed: 'Lost!' }, button: 'Continue' },
  },
});
