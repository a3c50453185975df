import { feature } from '../app/feature';
import { createStoryScreen, prepareStoryPlayer } from './create-story-screen';

export const story = feature({
  screens: { Story: createStoryScreen },
  whenQuiet: prepareStoryPlayer,
});
