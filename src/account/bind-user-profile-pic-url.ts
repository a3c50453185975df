import type { Scope } from '../core/scope';

interface PictureOwner {
  profilePicUrl: string;
  on(event: 'profilePicUpdate', listener: () => void): () => void;
}

/** Tells the address of the player's picture at once and whenever it changes. */
export function bindUserProfilePicUrl(scope: Scope, user: PictureOwner, tell: (address: string) => void) {
  const update = () => tell(user.profilePicUrl);
  scope.add(user.on('profilePicUpdate', update));
  update();
}
