/*
 * Shows the host everybody in the room and lets the host mute or unmute all of them at once.
 * Opening builds on the base dialog, which fills the list straight away and again after each room
 * change, while this class fits the dialog's height to the videos. Clicks on the mute buttons go
 * to the room manager and change nothing here; the buttons and rows are redrawn from the manager's
 * state in `updateList`.
 */
import { app } from '../../../app/registry';
import { createElement, html } from '../../../core/markup';
import { List } from '../../../core/ui/components/list';
import { setShown } from '../../../core/ui/parts';
import { multiplayerManager } from '../../multiplayer-manager';
import { sessionIcon } from '../session-icons';
import type { Participant } from '../show-participant';
import { hasFreePlace, MPListOrder, MultiplayerPlayerItem } from './multiplayer-player-item';
import { RoomDialog } from './room-dialog';

const audienceHeader = () => html`
  <header class="room-dialog-header" style="order: ${MPListOrder.AudienceHeader}">
    <h3>Audience</h3>
    <button type="button" class="mp-audience-count" title="Audience list">${sessionIcon('eye')}<span></span></button>
    <p>Click ${sessionIcon('promote')} to add as a broadcaster.</p>
  </header>`;

/** Everybody in the room, broadcasters first, each with the host's controls. */
export class MultiplayerHostModal extends RoomDialog {
  /**
   * Assigned in `createModalView`, so `updateList` must not run before the view is built.
   */
  private list!: List<Participant, MultiplayerPlayerItem, boolean>;

  constructor(private readonly onAudienceCountClick: () => void) {
    super(['room-dialog', 'mp-host-controls-override']);
  }

  override createModalView() {
    const content = createElement(html`
      <div class="room-dialog-content">
        <header class="room-dialog-header">
          <h2>Broadcasters</h2>
          <p>Click ${sessionIcon('demote')} to remove a broadcaster.</p>
        </header>
        <div class="modal-buttons">
          <button type="button" class="button button--small button--capitals mp-mute-all">Mute all</button>
          <button type="button" class="button button--small button--capitals mp-unmute-all">Unmute all</button>
        </div>
      </div>`);
    this.list = new List(MultiplayerPlayerItem, (row, player, isFull) => row.update(player, isFull));
    this.list.el.className = 'room-dialog-list';
    // The header sits among the player rows and is placed by its CSS order: 5 falls between
    // broadcasters (2) and audience (6), wherever it stands in the DOM.
    this.list.el.append(createElement(audienceHeader()));
    content.firstElementChild?.after(this.list.el);
    return content;
  }

  override open() {
    const closed = super.open();
    this.keepClearOfVideos();
    // Registered on the scope of this opening, the same one that carries the room's events.
    this.opening.listen(window, 'resize', () => this.keepClearOfVideos());
    return closed;
  }

  /**
   * `closest` also catches clicks on an icon or number inside a button. What matches none of the
   * three goes to the base dialog.
   */
  override handleEvent(event: Event) {
    const target = event.target as Element;
    if (target.closest('.mp-mute-all')) multiplayerManager.hostSetMuteAll(true);
    else if (target.closest('.mp-unmute-all')) multiplayerManager.hostSetMuteAll(false);
    else if (target.closest('.mp-audience-count')) this.onAudienceCountClick();
    else super.handleEvent(event);
  }

  protected updateList() {
    const { players, allAreMuted, totalViewsCount, leaderboardOpen } = multiplayerManager;
    // Fullness is worked out once and handed to every row. With 4 broadcasters and a maximum of 4,
    // `4 < 4` is false, so the rows get `isFull` true.
    this.list.update(players, !hasFreePlace());
    this.part('.mp-audience-count > span').textContent = String(totalViewsCount);
    setShown(this.part('.mp-audience-count'), !leaderboardOpen);
    this.markChoice('.mp-mute-all', allAreMuted);
    this.markChoice('.mp-unmute-all', !allAreMuted);
  }

  private keepClearOfVideos() {
    const { height, startY, safeTop, safeBottom } = app.Managers.videoBroadcaster.calculateVideoSize();
    // With a window height of 800, `startY` 50, `height` 200 and `safeTop` 20, this gives 800 - 2
    // * 250 - 20 = 280px.
    this.$modal.style.height = `${window.innerHeight - 2 * (startY + height) - safeTop}px`;
    this.$modal.style.marginTop = `${Math.max(10, safeTop + safeBottom)}px`;
  }

  /**
   * Called with opposite values for the two mute buttons, so exactly one of them is pressed and
   * primary.
   */
  private markChoice(selector: string, isChosen: boolean) {
    const button = this.part(selector);
    button.ariaPressed = String(isChosen);
    button.classList.toggle('button--primary', isChosen);
    button.classList.toggle('button--secondary', !isChosen);
  }
}
