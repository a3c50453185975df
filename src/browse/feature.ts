import { feature } from '../app/feature';
import { Showcase } from './showcase/showcase';

export const browse = feature({
  screens: { Showcase: () => Showcase.create() },
});
