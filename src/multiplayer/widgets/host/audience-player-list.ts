/*
 * Shows the host a dialog of audience members to choose from and makes the chosen one a
 * broadcaster. openBelow() fetches the friends first, since the order of the rows depends on them,
 * and then opens the dialog. createModalView() builds the list that updateList() fills, so it has
 * to run first. Choosing a row changes the role and closes the dialog.
 */
import { app } from '../../../app/registry';
import { El } from '../../../core/elements';
import { Latest } from '../../../core/latest';
import { createElement, html } from '../../../core/markup';
import { List } from '../../../core/ui/components/list';
import { portrait } from '../../../core/ui/framed-picture';
import { multiplayerManager } from '../../multiplayer-manager';
import { sessionIcon } from '../session-icons';
import { type Participant, showParticipant } from '../show-participant';
import { changeRole, participantText } from './multiplayer-player-item';
import { RoomDialog } from './room-dialog';

class AudienceMultiplayerPlayerItem {
  readonly el = createElement(html`
    <button type="button" class="mp-player">${portrait()}${participantText()}${sessionIcon('promote')}</button>`);

  update(player: Participant, onSelect: (playerId: string) => void) {
    showParticipant(this.el, player);
    // Assigning `onclick` replaces the handler of the previous update; addEventListener would add
    // another each time, and one tap could select several players.
    this.el.onclick = () => onSelect(player.playerId);
  }
}

/** The host picks a new broadcaster among the audience members who have granted their camera, friends first. */
export class AudiencePlayerList extends RoomDialog {
  private list!: List<Participant, AudienceMultiplayerPlayerItem>;
  private friendIds = new Set<string>();
  private readonly asking = new Latest();

  constructor() {
    super(['room-dialog', 'audience-list-modal']);
  }

  /** Opens under the lobby's videos, once the friends are known. */
  async openBelow(videoSection: HTMLElement) {
    const run = this.asking.start();
    // A failed request counts as having no friends: the dialog still opens, just without anyone
    // moved to the front.
    const friends = await app.friends.listFriendPlayerIds().catch(() => []);
    // Closing the dialog or asking again during the wait makes this run stale, so a late answer
    // can't open it unexpectedly.
    if (run.isStale || this.isOpen()) return;
    // Ids are lower-cased here and in updateList(), so a difference in case doesn't hide a friend.
    this.friendIds = new Set(friends.map(id => id.toLowerCase()));
    void this.open();
    // The padding pushes the content beneath the videos: a section whose bottom edge is at 320
    // gives "320px". It is measured at opening and not followed afterwards.
    this.$container.style.paddingTop = `${videoSection.getBoundingClientRect().bottom}px`;
  }

  override close() {
    this.asking.cancel();
    super.close();
  }

  override createModalView() {
    const select = (playerId: string) => {
      changeRole(playerId, true);
      this.close();
    };
    this.list = new List(AudienceMultiplayerPlayerItem, (row, player) => row.update(player, select));
    this.list.el.className = 'room-dialog-list';
    const title = El('header', 'room-dialog-header', El('h2', '', 'Select to add a new broadcaster'));
    return El('div', 'room-dialog-content', [title, this.list.el]);
  }

  protected updateList() {
    const rank = ({ playerId }: Participant) => (this.friendIds.has(playerId.toLowerCase()) ? 0 : 1);
    // Sorts a copy, leaving the manager's array in its order. The sort is stable, so with B and D
    // as friends, A, B, C, D becomes B, D, A, C.
    this.list.update([...multiplayerManager.audiencePlayersWithCamera].sort((a, b) => rank(a) - rank(b)));
  }
}
