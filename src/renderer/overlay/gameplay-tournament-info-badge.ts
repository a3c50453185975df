/*
 * Shows or hides one line of text in a badge on the overlay's layer. The first
 * `updateSpectatorBadge` builds the element, later calls reuse it, and after `uninit` the next
 * call builds a new one.
 */
import { html } from '../../core/markup';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

const template = html`<div class="tournamentBadge isHidden"><div class="tournamentBadgeTitle"></div></div>`;

const TITLE = 'Spectators can’t vote in elimination round';

export class TournamentElementBadge extends MetaElement {
  constructor(overlay: Overlay) {
    super(template, overlaySheets('tournament', overlay.stylesAlias));
  }
}

/** Tells a spectator why the answers don't react. */
export class GameplayTournamentInfoBadge {
  private element: TournamentElementBadge | undefined;

  constructor(private readonly overlay: Overlay) {}

  updateSpectatorBadge(isShown = true, title?: string | null) {
    this.element ??= new TournamentElementBadge(this.overlay);
    // Appending it again lifts it over everything that came since.
    this.overlay.layer.append(this.element);
    this.element.find('tournamentBadge').classList.toggle('isHidden', !isShown);
    // Null or undefined gives the standard title, while an empty string is kept and leaves the
    // badge without text.
    this.element.find('tournamentBadgeTitle').textContent = title ?? TITLE;
  }

  uninit() {
    this.element?.remove();
    this.element = undefined;
  }
}
