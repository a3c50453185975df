import { generateDefaultProfilePic } from './initials-picture';

declare module '../../app/registry' {
  interface Managers {
    imageCreator: ProfilePictureGenerator;
  }
}

/** Draws profile pictures: from a name or from an avatar's face. */
export class ProfilePictureGenerator<Avatar = unknown> {
  readonly generateDefaultProfilePic = generateDefaultProfilePic;

  /** Takes an avatar; gives its face in a circle, a PNG as a data URL. */
  constructor(readonly generateURL: (avatar: Avatar) => Promise<string>) {}
}
