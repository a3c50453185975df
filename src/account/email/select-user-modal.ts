/*
 * Lets the reader pick which of an address's players to go on with. A click finds its player
 * through the row's data attribute; SELECT leads to choose, the picture to showProfile. After
 * playAs has switched the player, choose opens the next screen, closes the dialog and announces
 * the change. If playAs fails, the list comes back with a message and the dialog stays open.
 */
import './email.css';
import type { LinkedPlayer } from '../../../contracts/game-server/account';
import { app } from '../../app/registry';
import { USERNAME_MIN_LIMIT } from '../../config/limits';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { getLevelDataByXp } from '../../core/rules/progression';
import { timeAgo } from '../../core/text/time-ago';
import { waitUntil } from '../../core/timing/waits';
import { portrait } from '../../core/ui/framed-picture';
import { OVERLAY_LEVEL } from '../../core/ui/overlay';
import { viewManager } from '../../core/ui/pages/view-manager';
import { setShown } from '../../core/ui/parts';
import { LastingModal } from '../start/lasting-modal';
import { announceMainPlayer, playAs } from './link-account';

const figure = (label: string, count: number) => html`<div><dt>${label}</dt><dd>${count || 0}</dd></div>`;

function playerRow(player: LinkedPlayer) {
  const name = (player.username ?? '').length < USERNAME_MIN_LIMIT ? '<new user>' : player.username;
  // Without a numeric experience, or without level data for it, the player shows as level 1.
  const level = typeof player.experience === 'number' ? (getLevelDataByXp(player.experience)?.level ?? 1) : 1;
  return html`
    <li data-player="${player.player_id}">
      <button type="button" class="select-user__picture" aria-label="Profile of ${name}">${portrait(player.avatar_url)}</button>
      <div class="select-user__name"><b dir="auto">${name}</b>Lv. ${level}</div>
      <button type="button" class="button button--primary button--small select-user__select">SELECT</button>
      <dl>
        ${figure('XP', player.experience)}${figure('Episodes', player.story_count)}${figure('Decisions', player.decision_count)}
      </dl>
      <p>Last updated: ${timeAgo(player.updated_at)}</p>
    </li>`;
}

/** Lists an address's players; only a successful choice closes it. */
export class SelectUserModal extends LastingModal {
  /** A profile's page opens above the dialog. */
  protected override level = OVERLAY_LEVEL.page;

  constructor(
    private readonly players: LinkedPlayer[],
    private readonly currentId?: string,
  ) {
    super('select-user');
  }

  override open() {
    // Most experience first, then the latest update. This reorders the caller's array itself.
    // ftueGetPrimaryUser prefers the earlier date among equals, so the two orders aren't
    // interchangeable.
    this.players.sort(
      (one, other) =>
        (other.experience || 0) - (one.experience || 0) ||
        Date.parse(other.updated_at) - Date.parse(one.updated_at),
    );
    app.Managers.analytics.logEvent('multidevice_select_screen');
    return super.open();
  }

  override createModalView() {
    return html`
      <h1>Select a User</h1>
      <p>You have multiple users associated with the email:<br><b>${this.players[0]?.email}</b></p>
      <p>Only one user is allowed per email. Please select the user for this account.</p>
      <p class="select-user__failure" role="alert"></p>
      <ul class="select-user__list">${this.players.map(playerRow)}</ul>
      <div class="select-user__sync removed" role="status"><div class="spinner"></div>Syncing with server. Please wait.</div>`;
  }

  override handleEvent(event: Event) {
    const button = (event.target as Element).closest('button');
    const playerId = button?.closest('li')?.dataset.player;
    // Clicks beside the buttons or outside a row have no player, and those during an animation are
    // dropped.
    if (!button || !playerId || this._isAnimating) return;
    if (button.matches('.select-user__select')) void this.choose(playerId);
    else void this.showProfile(playerId);
  }

  private async choose(playerId: string) {
    // Hiding the list also takes its buttons away, so no second choice can start during the
    // switch. The default empty text clears the message of an earlier failure.
    this.showSync(true);
    try {
      // An undefined `currentId` makes playAs fall back to the player of this device.
      await playAs(playerId, this.currentId);
    } catch (error) {
      log.warn('[ACCOUNT] The player was not selected.', error);
      return this.showSync(false, GENERIC_FAILURE);
    }
    const view = app.getInstance();
    // The main screen opens only if redirectForFTUE hasn't led elsewhere and the address isn't
    // that of publishing an episode.
    if (!(await view.redirectForFTUE()) && !location.href.includes('publish_episode'))
      void view.showMainScreen();
    // Awaited, so that listeners of the announcement run after the dialog has closed.
    await this.closeSelf();
    announceMainPlayer('multidevice_player_selected');
  }

  private showSync(isSyncing: boolean, failure = '') {
    setShown(this.part('.select-user__list'), !isSyncing);
    setShown(this.part('.select-user__sync'), isSyncing);
    this.part('.select-user__failure').textContent = failure;
  }

  private async showProfile(playerId: string) {
    // Must be counted before the profile opens. With 2 pages before and 3 with the profile, the
    // wait ends at 2 or fewer; counted afterwards, it would end at once.
    const pagesBefore = viewManager._getChildren().length;
    this.$container.classList.add('is-below-pages');
    try {
      await app.viewPlayerProfile(playerId);
      const isBack = () => viewManager._getChildren().length <= pagesBefore;
      await waitUntil(isBack, 100, () => false);
    } finally {
      // Also runs when the profile fails to open, or the dialog would stay below the pages.
      this.$container.classList.remove('is-below-pages');
    }
  }
}
