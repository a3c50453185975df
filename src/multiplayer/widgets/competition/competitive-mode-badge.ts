/*
 * Puts a trophy button with a head count on the given screen and opens the survivors' dialog when
 * it is clicked. update() reads the number and the wording from the competition manager, once at
 * construction and again when the manager reports a change in its user list. The badge keeps hold
 * of one dialog at a time, and the end of the scope takes away both that dialog and the button.
 */
import { createElement, html } from '../../../core/markup';
import type { Scope } from '../../../core/scope';
import { partsOf } from '../../../core/ui/parts';
import { competitiveModeManager as competition } from '../../competition/competitive-mode-manager';
import { sessionIcon } from '../session-icons';
import { CompetitiveModeSurvivalModal, fullscreenContainer } from './competitive-mode-modals';

/** The trophy with the number of competitors, on the leaderboard of winners, until the scope ends. */
export class CompetitiveModeBadge {
  readonly el = createElement(html`
    <button type="button" class="competitive-mode-badge">
      ${sessionIcon('trophy')}
      <span><b class="competitive-mode-badge-count"></b> <small class="competitive-mode-badge-title"></small></span>
    </button>`);
  private survivalModal: CompetitiveModeSurvivalModal | undefined;

  constructor(scope: Scope, screen: HTMLElement) {
    partsOf(screen)('competitive-mode-panel-section').append(this.el);
    scope.listen(this.el, 'click', () => {
      // The earlier dialog goes first, along with any rules opened from it, so that layers don't
      // pile up.
      this.survivalModal?.destroy();
      this.survivalModal = new CompetitiveModeSurvivalModal(fullscreenContainer());
    });
    scope.add(competition.addOnUsersListChangeCallback(() => this.update(), 'onBadgeUserListUpdate'));
    scope.add(() => {
      this.survivalModal?.destroy();
      this.el.remove();
    });
    this.update();
  }

  private update() {
    const part = partsOf(this.el);
    const count = competition.getCompetitorsNum();
    const title = competition.isLeaderboard ? 'winner' : 'competitor';
    part('competitive-mode-badge-count').textContent = String(count);
    // 1 reads "1 winner", while 0 and 3 read "0 winners" and "3 winners".
    part('competitive-mode-badge-title').textContent = count === 1 ? title : `${title}s`;
  }
}
