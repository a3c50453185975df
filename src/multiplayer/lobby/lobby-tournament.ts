/*
 * Dresses a lobby screen for a tournament. The constructor marks the screen, creates the badge and
 * subscribes to the list of competitors; the end of the scope undoes these three. The count then
 * follows the list by itself, whereas the user's type is set in `update` alone, which therefore
 * has to run again when the host changes.
 */
import { app } from '../../app/registry';
import type { Scope } from '../../core/scope';
import { partsOf } from '../../core/ui/parts';
import { multiplayerManager } from '../multiplayer-manager';
import { TournamentLobbyBanner } from './tournament-lobby-banner';

/** The roles that a join names. */
export const USER_TYPES = { HOST: 1, COMPETITOR: 2 } as const;

/**
 * The subscription is removed by this key, so adding and removing must use the same one.
 */
const LISTENER = 'onBadgeUserListUpdate';

export const getTournamentUserType = () =>
  multiplayerManager.host ? USER_TYPES.HOST : USER_TYPES.COMPETITOR;

/** What the lobby of a tournament story adds: the count of competitors, the badge and the event's banner. */
export class LobbyTournament {
  private readonly competition = app.Managers.competitiveModeManager;
  private readonly part: ReturnType<typeof partsOf>;
  private readonly badge: { update(count: number): void; destroy(): void } | undefined;

  constructor(
    private readonly scope: Scope,
    screen: HTMLElement,
  ) {
    const { competition } = this;
    this.part = partsOf(screen);
    screen.classList.add('lobby-tournament');
    if (competition) competition.isTournamentStory = true;
    this.badge = competition?.createBadge(this.part('competitive-mode-panel-section'));
    competition?.addOnUsersListChangeCallback(() => this.updateAudienceCount(), LISTENER);
    scope.add(() => {
      screen.classList.remove('lobby-tournament');
      this.badge?.destroy();
      competition?.removeOnUsersListChangeCallback(LISTENER);
    });
    // Comes last, since it writes to `part` and `badge`.
    this.update();
  }

  update() {
    // Host gives 1, everybody else 2.
    if (this.competition) this.competition.userType = getTournamentUserType();
    this.updateAudienceCount();
  }

  /** A room without an event, or a failed request, leaves the banner out. */
  async initTournamentBanner(multiplayerId: number, cover: string, onClickInvite: () => void) {
    const answer = await app.Managers.serverGateway
      .getCompetitiveScheduledEvent(multiplayerId)
      .catch(() => null);
    const event = answer?.event?.[0];
    // The lobby may have closed during the request; then neither reward nor banner is set.
    if (!event || this.scope.isEnded) return;
    this.competition?.setReward(event.rewardData);
    const banner = new TournamentLobbyBanner(this.scope, cover, event, onClickInvite);
    this.part('lobby-tournament-banner-container').replaceChildren(banner.el);
  }

  private updateAudienceCount() {
    const count = this.competition?.getCompetitorsNum() ?? 0;
    // 1 gives "1 Competitor Joined", while 0 and 2 take the plural.
    this.part('lobby-players-role-title').textContent = `${count} Competitor${count === 1 ? '' : 's'} Joined`;
    this.badge?.update(count);
  }
}
