/** How a book shows the character that the reader plays. */
export const AVATAR_STYLES = {
  /** As the author designed it, else as the reader's own avatar. */
  AUTHORS: 'authors',
  /** The reader's own built avatar. */
  NORVAN: 'norvan',
  /** Not at all. */
  TRANSPARENT: 'transparent',
  /** The reader's own picture. */
  CUSTOM: 'custom',
} as const;
export type AvatarStyle = (typeof AVATAR_STYLES)[keyof typeof AVATAR_STYLES];
