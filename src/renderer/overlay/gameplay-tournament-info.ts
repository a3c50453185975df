/*
 * Shows a title for a tournament result on the overlay's layer. `init` puts a hidden element
 * there, and `updateInfo` fills and reveals it, calling `init` itself when there is none. Nothing
 * hides it again in place: another `init` swaps in a hidden one, and `uninit` removes it.
 */
import { html } from '../../core/markup';
import { TournamentInfoType } from '../enumerations';
import type { TournamentInfo } from '../records';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

const template = html`<div class="tournament isHidden"><div class="tournamentBg"></div><div class="tournamentTitle"></div></div>`;

const TITLES: Record<TournamentInfoType, string> = {
  [TournamentInfoType.eliminated]: 'Eliminated!',
  [TournamentInfoType.survivied]: 'You Survived!',
  [TournamentInfoType.timesUp]: "Time's Up!",
};

export class TournamentElement extends MetaElement {
  constructor(overlay: Overlay) {
    super(template, overlaySheets('tournament', overlay.stylesAlias));
  }
}

/** The banner with a player's result in an elimination round. */
export class GameplayTournamentInfo {
  private element: TournamentElement | undefined;

  constructor(private readonly overlay: Overlay) {}

  /** Puts the banner in its place, hidden. */
  init() {
    // A second call replaces the banner, so two from this object never lie on the layer.
    this.uninit();
    this.element = new TournamentElement(this.overlay);
    this.overlay.layer.append(this.element);
    return this.element;
  }

  updateInfo({ type, title }: TournamentInfo) {
    const element = this.element ?? this.init();
    element.find('tournament').classList.remove('isHidden');
    element.find('tournamentTitle').textContent = title ?? TITLES[type];
    // The type's class goes on the host, while `isHidden` sits on the part inside; assigning it
    // drops the type shown before.
    element.className = `tournamentType${type}`;
  }

  uninit() {
    this.element?.remove();
    this.element = undefined;
  }
}
