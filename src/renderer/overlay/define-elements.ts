/*
 * Registers the overlay's element classes with the browser under their tags. `buildGame` calls it
 * ahead of building the overlay, because the browser refuses to construct an element class that
 * has no tag yet.
 */
import { ChoiceElement } from './choice-element';
import { CommentsCountElement } from './comments-count-element';
import { DialogueElement } from './dialogue-element';
import { ClickAreaElement } from './gameplay-click-area';
import { DropoffAnalyticsElement } from './gameplay-dropoff-analytics';
import { TournamentElement } from './gameplay-tournament-info';
import { TournamentElementBadge } from './gameplay-tournament-info-badge';
import { MetaElement } from './meta-element';

// The elements are only made by this folder's code, with arguments; never from markup.
const ELEMENTS: [string, unknown][] = [
  ['nrv-meta', MetaElement],
  ['nrv-click-area', ClickAreaElement],
  ['nrv-dialogue', DialogueElement],
  ['nrv-choice', ChoiceElement],
  ['nrv-comments-count', CommentsCountElement],
  ['nrv-dropoff-analytics', DropoffAnalyticsElement],
  ['nrv-tournament', TournamentElement],
  ['nrv-tournament-badge', TournamentElementBadge],
];

/** Once a page. */
export function defineElements() {
  // `define` throws on a tag that is already taken, and this runs at each `init`. One tag answers
  // for the whole list, since all are defined in the same loop.
  if (customElements.get('nrv-meta')) return;
  for (const [tag, element] of ELEMENTS) customElements.define(tag, element as CustomElementConstructor);
}
