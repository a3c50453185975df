import { Avatar, type AvatarOptions } from '../../avatar/editor/avatar';
import { AvatarOnboarding } from './avatar-onboarding';

/** The avatar's screen with the first run, which takes it over for a newcomer. */
export const createAvatarScreen = (options: AvatarOptions) =>
  new Avatar(options, (...place) => new AvatarOnboarding(...place).setupTutorial());
