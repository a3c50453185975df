/*
 * Adds to the lobby what a tournament needs for the length of a scope: a class on the screen, a
 * badge, the count of competitors and the event's banner. The constructor does the first update
 * itself; later ones come from the owner and from changes in the list of users. The banner is
 * loaded apart, because its request needs the room's number.
 */
import { app } from '../../app/registry';
import type { Scope } from '../../core/scope';
import { counted } from '../../core/text/formats';
import { partsOf } from '../../core/ui/parts';
import {
  competitiveModeManager as competition,
  USER_TYPES,
} from '../../multiplayer/competition/competitive-mode-manager';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { CompetitiveModeBadge } from '../../multiplayer/widgets/competition/competitive-mode-badge';
import { TournamentLobbyBanner } from './tournament-lobby-banner';

export const getTournamentUserType = () =>
  multiplayerManager.host ? USER_TYPES.HOST : USER_TYPES.COMPETITOR;

/** What the lobby of a tournament story adds: the count of competitors, the badge and the event's banner. */
export class LobbyTournament {
  private readonly part: ReturnType<typeof partsOf>;

  constructor(
    private readonly scope: Scope,
    screen: HTMLElement,
  ) {
    this.part = partsOf(screen);
    screen.classList.add('lobby-tournament');
    new CompetitiveModeBadge(scope, screen);
    scope.add(
      competition.addOnUsersListChangeCallback(() => this.updateAudienceCount(), 'onBadgeUserListUpdate'),
    );
    scope.add(() => screen.classList.remove('lobby-tournament'));
    this.update();
  }

  update() {
    // Set on each update, because the player can become the host, or stop being it, during the
    // stay.
    competition.userType = getTournamentUserType();
    this.updateAudienceCount();
  }

  /** A room without an event, or a failed request, leaves the banner out. */
  async initTournamentBanner(multiplayerId: number, cover: string, onClickInvite: () => void) {
    const answer = await app.Managers.serverGateway
      .getCompetitiveScheduledEvent(multiplayerId)
      .catch(() => null);
    // A failed request, an answer without events and an empty list all end as undefined here.
    const event = answer?.event?.[0];
    // The lobby may have closed during the request; the reward and the banner must then be left
    // alone.
    if (!event || this.scope.isEnded) return;
    competition.setReward(event.rewardData);
    const banner = new TournamentLobbyBanner(this.scope, cover, event, onClickInvite);
    // Replaces the content, so a second call doesn't leave two banners.
    this.part('lobby-tournament-banner-container').replaceChildren(banner.el);
  }

  private updateAudienceCount() {
    const count = competition.getCompetitorsNum();
    this.part('lobby-players-role-title').textContent = `${counted(count, 'Competitor')} Joined`;
  }
}
