/*
 * Turns a share type into the title and description of a link. Known types come from a fixed
 * table, and the rest get the app's own invitation.
 */
import type { ShareTemplate } from '../../contracts/game-server/content';

type Texts = [title: string, description: string];

/**
 * The backslash keeps the placeholder as literal text. Without it, the name would be evaluated as
 * soon as the module loads.
 */
const STORY = `\${title} by \${author}`;
const EVENT = `\${event_name}, live with \${username}`;
const APP: Texts = [
  'Read with me on Norvan',
  'Stories that you steer. Come by this link, and we both get a gift.',
];

/** The app fills the placeholders. */
const TEXTS = new Map<string, Texts>([
  ['episode', [STORY, `Come and play \${title} on Norvan.`]],
  ['prompt', [STORY, `Write your own story after \${title} on Norvan.`]],
  ['profile', [`\${username} on Norvan`, 'See what they read and write.']],
  ['schedule', [EVENT, `Save your seat in \${username_possessive} room.`]],
  ['competitive', [EVENT, `One wrong answer and you are out of \${username_possessive} game.`]],
  ['chat_message', ['A message on Norvan', 'See what was said, and join in.']],
  ['chat_channel', ['A chat on Norvan', 'Readers are talking here. Join in.']],
]);

/** The texts of a shared link; any other share type invites to the app. */
export function shareTemplate(shareType: string): ShareTemplate {
  // A Map finds only its own keys, so a type such as "constructor" also falls back to the app's
  // texts.
  const [title, description] = TEXTS.get(shareType) ?? APP;
  return { name: shareType, category: shareType, title, description, canonicalUrl: '', imageUrl: '' };
}
