/*
 * Draws one member's row in the audience panel and keeps it true to the room. Each update compares
 * the member with the shared room manager to tell a guest entry, a departed member and the host
 * apart, then sets the classes, marks and tap target anew, so nothing of an earlier member
 * remains.
 */
import { app } from '../../../app/registry';
import { AUDIENCE_TYPE } from '../../../config/enumerations';
import { sameId } from '../../../core/data/same-id';
import { createElement, html } from '../../../core/markup';
import { portrait, setPicture } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { partsOf, setShown } from '../../../core/ui/parts';
import { multiplayerManager } from '../../multiplayer-manager';
import type { AudienceProfile } from '../../room/room-callbacks';
import { sessionIcon } from '../session-icons';

const template = () => html`
  <button type="button" class="audience-item">
    ${portrait()}
    <span class="audience-mark audience-host-star">${sessionIcon('star')}</span>
    <span class="audience-mark competitive-mode-survival-user-badge">${icon('check')}</span>
    <span class="audience-item-name" dir="auto"></span>
    <small class="audience-item-gone">Has left</small>
  </button>`;

/** One member in the audience panel; a tap opens their profile. */
export class AudienceItem {
  readonly el = createElement<HTMLButtonElement>(template());
  /**
   * Relies on `el`, so it has to be declared after it: fields are set in order.
   */
  private readonly part = partsOf(this.el);

  update(member: AudienceProfile) {
    const { playerId, avatarUrl, username, audienceType } = member;
    // The web guests share one profile, which isn't looked up among the players and so never shows
    // as gone.
    const isWebGuests = playerId === multiplayerManager.guestUserProfile.playerId;
    const isGone = !isWebGuests && !multiplayerManager.findPlayer(playerId);
    // A host who has left loses the star, even while the room still holds that id.
    const isHost = !isGone && sameId(playerId, multiplayerManager.hostId);
    setPicture(this.el, avatarUrl);
    this.part('audience-item-name').textContent = username;
    this.el.classList.toggle('is-broadcaster', audienceType === AUDIENCE_TYPE.broadcaster);
    this.el.classList.toggle('is-gone', isGone);
    setShown(this.part('audience-item-gone'), isGone);
    setShown(this.part('audience-host-star'), isHost);
    this.updateChallengePlayer(member, isHost);
    // Neither an entry without a player id nor the web guests' entry has a profile to open.
    this.el.disabled = !playerId || isWebGuests;
    // Assigning the handler replaces the previous one; adding listeners would open a profile for
    // each past update.
    this.el.onclick = () => app.viewPlayerProfile(playerId);
  }

  private updateChallengePlayer({ isPlayer, norvanId }: AudienceProfile, isHost: boolean) {
    const competition = app.Managers.competitiveModeManager;
    // Marks appear only in a tournament, and the host gets neither.
    const isMarked = competition.isTournament && !isHost;
    // A member competes as a player or as a winner. In a tournament a guest with isPlayer false
    // whose account is a winner gets the badge; without that win the row is a spectator's.
    const competes = Boolean(isPlayer || (norvanId && competition.isUserAWinner(norvanId)));
    this.el.classList.toggle('is-competitor', isMarked && competes);
    this.el.classList.toggle('is-spectator', isMarked && !competes);
    setShown(this.part('competitive-mode-survival-user-badge'), isMarked && competes);
  }
}
