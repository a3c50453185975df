/*
 * Lets a player send hearts to the host from a sheet with one button for each size of cheer.
 * Opening loads the sizes, builds or reuses the buttons and only then shows the sheet. A tap sends
 * a request under an attempt number, which is kept until an answer or the room's own event
 * confirms it, so that a repeat after a failure isn't paid twice. Balance events switch off the
 * sizes that the player can't afford.
 */
import type { CheerCost } from '../../../contracts/game-server/economy';
import { app } from '../../app/registry';
import { CHEER_DELAY_BETWEEN_CHEERS } from '../../config/timers';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, html, setMarkup } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { formatHearts } from '../../core/text/formats';
import { waitAtMost } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { partsOf, setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import type { CheerDetails } from '../../multiplayer/server-multiplayer';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { panelCloseButton } from '../../multiplayer/widgets/sliding-panel';
import { heartIcon } from './heart-icon';
import { RoomSheet } from './room-sheet';

/** Whom a cheer goes to, and where the story stands. */
export type CheerContext = Omit<CheerDetails, 'multiplayerId' | 'cheerId' | 'attempt'>;

export interface CheersPanelPartners {
  /**
   * Called at each tap and not when the sheet opens, so the cheer carries the state of that
   * moment.
   */
  getContext(): CheerContext;
  onDismiss(): void;
  onBalanceTap(): void;
}

const FAILURE = 'Something went wrong';
/** Nobody is kept in a room for a last cheer. */
const EXIT_PATIENCE = 3000;

const template = () => html`
  <section class="mp-cheer-panel" role="dialog" aria-label="Cheer">
    <button type="button" class="room-sheet-balance user-heart-amount-container" data-needs="purchases">
      ${heartIcon(20)}<span class="room-sheet-hearts"></span>
      <span role="img" aria-label="Get more hearts">${sessionIcon('add')}</span>
    </button>
    ${panelCloseButton('mp-cheer-panel-close-button')}
    <h2 class="room-sheet-title mp-cheer-exit-title">Don't forget to show your support!</h2>
    <p class="mp-cheer-title"></p>
    <div class="mp-cheer-item-list"></div>
  </section>`;

/**
 * While the leaderboard is open the name comes from the room's cheer host, otherwise from its
 * host. It is read at each opening, since either may have changed.
 */
function title(isExitPrompt: boolean) {
  const name = html`<b class="cheered-name" dir="auto">${room.leaderboardOpen ? room.cheerHost?.name : room.hostName}</b>`;
  return isExitPrompt
    ? html`Let ${name} know you loved their stream by cheering with hearts!`
    : html`Love ${name}? Help them continue doing what they love by sending hearts!`;
}

/**
 * Nobody waits for this: a sync that fails is dropped without a notice.
 */
const syncHearts = () => void app.hearts.syncWithServer().catch(() => undefined);

/** One size of cheer. It rests for a second after each request; other sizes don't. */
class MultiplayerCheersPanelListItem {
  readonly el: HTMLButtonElement;
  private isResting = false;
  /** The number of a cheer that nobody has confirmed: the next tap repeats it, and pays once. */
  private attempt: string | undefined;
  /** The player was told that it failed, and will repeat it even if the room hears of it after all. */
  private isToldFailed = false;

  constructor(
    private readonly scope: Scope,
    readonly cost: CheerCost,
    private readonly getContext: () => CheerContext,
  ) {
    this.el = createElement(html`
      <button type="button" class="mp-cheer-item" aria-label="Send ${formatHearts(cost.hearts)} hearts">
        ${heartIcon(60)}<b class="mp-cheer-item-value">${formatHearts(cost.hearts)}</b>
      </button>`);
    this.el.onclick = () => this.cheer();
    // The event carries no attempt number, so a cheer is recognised by its player and its hearts.
    // Before a failure was told, it confirms the cheer and the next tap is a new one. After that
    // the number is kept, because the player will tap again for the same cheer, and only the
    // balance is fetched.
    scope.listen(window, 'multiplayer_cheered', ({ detail: { player, cost: paid } }) => {
      if (!room.isSelf(player?.playerId) || paid?.hearts !== cost.hearts) return;
      if (this.isToldFailed) syncHearts();
      else this.attempt = undefined;
    });
  }

  /**
   * An unknown balance leaves the button enabled. A balance of 10 still pays for a cheer of 10;
   * with 9 the button is disabled.
   */
  update() {
    this.el.disabled = app.hearts.isKnown && app.hearts.balance < this.cost.hearts;
  }

  private async cheer() {
    if (this.isResting) return;
    this.isResting = true;
    this.el.classList.add('fade-in');
    const { id: cheerId, hearts } = this.cost;
    // A number left over from an unconfirmed cheer is used again; only a confirmed one makes way
    // for a new number.
    this.attempt ??= crypto.randomUUID();
    this.isToldFailed = false;
    // The room's event may clear the field during the request, so the number sent is kept aside to
    // compare with later.
    const { attempt } = this;
    try {
      const { balance } = await room.cheer({ ...this.getContext(), cheerId, hearts, attempt });
      app.hearts.setHearts(balance);
      this.attempt = undefined;
    } catch (error) {
      log.warn('[Cheers] The cheer has no answer.', error);
      // Without an answer it is unknown whether the hearts were taken, so the balance is asked
      // for.
      syncHearts();
      // The room may have told of it all the same.
      this.isToldFailed = this.attempt === attempt && !this.scope.isEnded;
      if (this.isToldFailed) showNotice(FAILURE);
    }
    // The rest is counted from the end of the request, so a slow answer can't let a second tap
    // start beside the first.
    this.scope.after(CHEER_DELAY_BETWEEN_CHEERS, () => {
      this.isResting = false;
      this.el.classList.remove('fade-in');
    });
  }
}

/** The sheet from which a player sends hearts to the host. */
export class MultiplayerCheersPanel {
  private readonly sheet: RoomSheet;
  private readonly opening = new Latest();
  private items: MultiplayerCheersPanelListItem[] = [];

  constructor(
    private readonly scope: Scope,
    screen: HTMLElement,
    private readonly partners: CheersPanelPartners,
  ) {
    this.sheet = new RoomSheet(scope, screen, template(), partners.onDismiss);
    scope.listen(partsOf(this.sheet.el)('user-heart-amount-container'), 'click', partners.onBalanceTap);
    scope.listen(window, 'heartsbalanceupdated', () => this.update());
    scope.add(() => this.opening.cancel());
  }

  /** False when the sizes could not be loaded. */
  async open(isExitPrompt: boolean): Promise<boolean> {
    const run = this.opening.start();
    const asked = app.Managers.serverGateway.getCheerCosts();
    // The exit prompt waits 3000 ms at most. Whatever arrives here that isn't a list counts as a
    // failure below.
    const costs = await (isExitPrompt ? waitAtMost(asked, EXIT_PATIENCE) : asked.catch(() => undefined));
    // A later opening or a close has overtaken this one. It still answers true, because the caller
    // closes its panels on false and would take away what the player sees now.
    if (run.isStale) return true;
    if (!Array.isArray(costs)) {
      // A player on the way out isn't held up by a notice.
      if (!isExitPrompt) showNotice(FAILURE);
      return false;
    }
    const part = partsOf(this.sheet.el);
    setShown(part('mp-cheer-exit-title'), isExitPrompt);
    setMarkup(part('mp-cheer-title'), title(isExitPrompt));
    // A button with the same id and hearts is kept, because it holds the unconfirmed attempt
    // number and the rest. A new one would forget both, and a repeated cheer could be paid twice.
    this.items = costs.map(
      cost =>
        this.items.find(({ cost: { id, hearts } }) => id === cost.id && hearts === cost.hearts) ??
        new MultiplayerCheersPanelListItem(this.scope, cost, this.partners.getContext),
    );
    part('mp-cheer-item-list').replaceChildren(...this.items.map(({ el }) => el));
    this.update();
    this.sheet.open();
    return true;
  }

  close() {
    // Sizes that are still loading would otherwise open the sheet again after it was closed.
    this.opening.cancel();
    this.sheet.close();
  }

  private update() {
    for (const item of this.items) item.update();
  }
}
