/*
 * Runs the lobby's invite panel: it fetches friends, filters them by name, sends invitations and
 * leads to sharing and contacts. Opening the panel starts a fetch; the result, less the players
 * already in the room, is kept and goes through the search to `show`, which draws the rows and one
 * state element. Invitations are kept by friend id apart from the list, so they outlast filtering
 * and reopening. Hiding the panel or ending the scope cancels a pending fetch.
 */
import type { SocialUser } from '../../account/social-user';
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { StatsigVariables } from '../../config/statsig-variables';
import { isUUID } from '../../core/data/is-uuid';
import { sameId } from '../../core/data/same-id';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { createElement } from '../../core/markup';
import { getLevelDataByXp } from '../../core/rules/progression';
import type { Scope } from '../../core/scope';
import { swipeInit } from '../../core/touch/swipes';
import { List } from '../../core/ui/components/list';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { setPicture } from '../../core/ui/framed-picture';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { SlidingPanel } from '../../multiplayer/widgets/sliding-panel';
import { friendRow, invitePanel } from './invite-panel.template';
import './invite-panel.css';

/**
 * A friend without an entry has not been invited, or the attempt failed.
 */
type Invitation = 'sending' | 'sent';

class InviteToGroupListItem {
  readonly el = createElement(friendRow());

  /**
   * Has to set every piece each time, since the row may have shown another friend before.
   * Assigning `onclick` replaces the earlier handler, where an added listener would stay and act
   * on the former friend as well.
   */
  update({ id, name, pic, experience }: SocialUser, invitation: Invitation | undefined, invite: () => void) {
    const part = partsOf(this.el);
    const button = part<HTMLButtonElement>('invite-friend');
    setShown(this.el, Boolean(id));
    setPicture(this.el, pic);
    part('itg-friend-li-pic').onclick = () => app.viewPlayerProfile(id);
    part('itg-friend-li-name').textContent = name;
    part('itg-friend-li-level').textContent = `Lv. ${getLevelDataByXp(experience)?.level ?? 1}`;
    button.textContent = invitation === 'sent' ? 'SENT' : 'INVITE';
    // Blocked both while sending and once sent.
    button.disabled = invitation !== undefined;
    button.onclick = invite;
  }
}

/** Friends to invite into the room, share links and the way to the phone's contacts. */
export class InvitePanel {
  /** A tap beside the open panel closes it and reaches nothing else. */
  readonly el = El('div', 'itg-backdrop');
  private readonly panel: SlidingPanel;
  private readonly part: ReturnType<typeof partsOf>;
  private readonly search: HTMLInputElement;
  private readonly fetching = new Latest();
  /** By the friend's id: rows are reused by position. */
  private readonly invitations = new Map<string, Invitation>();
  /**
   * Undefined while loading and after a failure, when a search has nothing to work on; an empty
   * array means that nobody is left to invite.
   */
  private _friendsList: SocialUser[] | undefined;
  /**
   * The friends that pass the filter, kept so that a changed invitation can redraw the same rows.
   */
  private shown: SocialUser[] = [];
  private readonly inviteList = new List<SocialUser, InviteToGroupListItem>(
    InviteToGroupListItem,
    (row, friend) => row.update(friend, this.invitations.get(friend.id), () => this.invite(friend.id)),
  );

  /** `shareId` is the episode that share links name. */
  constructor(
    scope: Scope,
    private readonly shareId: string | number,
  ) {
    this.panel = new SlidingPanel(scope, invitePanel(), () => this.hideInviteList());
    this.el.append(this.panel.el);
    // The panel is inside `el` by now, which matters because its parts are looked up from there.
    const part = partsOf(this.el);
    this.part = part;
    this.search = part('textfield');
    this.inviteList.appendTo(part('itg-friends-list'));
    scope.add(() => this.fetching.cancel());

    // Clicks inside the panel bubble up with another target and are ignored.
    scope.listen(this.el, 'click', ({ target }) => target === this.el && this.hideInviteList());
    for (const area of ['itg-header', 'itg-share-link-container']) {
      swipeInit(scope, part(area), { swipedown: () => this.hideInviteList() });
    }
    scope.listen(part('itg-search'), 'submit', event => {
      // Otherwise the browser would submit the form itself and load a page.
      event.preventDefault();
      this.searchInviteList();
    });
    scope.listen(part('itg-web-client-share-link'), 'click', () => this.share(true));
    scope.listen(part('itg-share-link-button'), 'click', () => this.share(false));
    scope.listen(part('lobby-contacts-button'), 'click', () => app.showContacts(SCREEN_TYPE.Lobby, false));
    if (app.Managers.serverGateway.platformName !== 'browser') {
      scope.listen(this.search, 'focus', () => this.el.classList.add('is-typing'));
      scope.listen(this.search, 'blur', () => this.el.classList.remove('is-typing'));
    }
    // The button starts hidden and stays so unless the switch comes back on.
    void app.Managers.statsigManager
      .get(StatsigVariables.ShowWebClientShareButton)
      .then(isOn => setShown(part('itg-web-client-share-link'), Boolean(isOn)));
  }

  toggleInviteList() {
    if (this.panel.isOpen) this.hideInviteList();
    else this.showInviteList();
  }

  /** The panel is open, and can share and close, whatever becomes of the friends. */
  showInviteList() {
    // Opening again would wipe the search text and fetch a second time.
    if (this.panel.isOpen) return;
    this.search.value = '';
    this.panel.open();
    void this.fetchFriends();
    const parameters = { player_id: app.user.id, screen: SCREEN_TYPE.Lobby, icon_button: false };
    app.Managers.analytics.logEvent('social_contacts_button_shown', parameters);
  }

  hideInviteList() {
    // Leaving the field also takes off `is-typing` on platforms that set it.
    this.search.blur();
    this.fetching.cancel();
    this.panel.close();
  }

  private async fetchFriends(): Promise<void> {
    const run = this.fetching.start();
    this._friendsList = undefined;
    this.show([], loadingShapes('rows', 3));
    // A rejection becomes undefined, which keeps a failure apart from an empty list of friends.
    const friends = await app.friends.listLobbyFriends().catch(() => undefined);
    if (run.isStale) return;
    if (!friends)
      return this.show(
        [],
        failureState(() => this.fetchFriends()),
      );
    // Read after the wait, so players who joined in the meantime are left out too.
    const { playerIds } = multiplayerManager;
    this._friendsList = friends.filter(friend => !playerIds.some(id => sameId(id, friend.id)));
    // Goes through the search to apply whatever was typed during loading.
    this.searchInviteList();
  }

  private searchInviteList() {
    if (!this._friendsList) return;
    const wanted = this.search.value.toLowerCase();
    // Case is ignored: typing `AN` finds `Banana`. Without a search text every friend matches.
    const found = this._friendsList.filter(({ name }) => name.toLowerCase().includes(wanted));
    const text = wanted ? 'No friend has that name.' : 'No friends to invite. Share a link instead!';
    this.show(found, found.length ? '' : emptyState({ drawing: 'person', text }));
  }

  private show(friends: SocialUser[], state: HTMLElement | '') {
    this.shown = friends;
    this.inviteList.update(friends);
    this.part('itg-friends-state').replaceChildren(state);
  }

  private async invite(friendId: string) {
    const { storyId, multiplayerId, server } = multiplayerManager;
    if (!multiplayerId) return;
    this.invitations.set(friendId, 'sending');
    // Disables the button before the request goes out, so a second tap can't send another
    // invitation.
    this.inviteList.update(this.shown);
    try {
      await server.inviteToGroup(friendId, Number(storyId), multiplayerId);
      this.invitations.set(friendId, 'sent');
    } catch {
      // Brings the button back to INVITE for another try.
      this.invitations.delete(friendId);
      showNotice('Uh oh, something went wrong.');
    }
    // Draws `shown` as it stands now, since a new filter may have replaced it during the request.
    this.inviteList.update(this.shown);
  }

  private share(namesRoom: boolean) {
    const { shareId } = this;
    void whileLocked(this.part('itg-share-row'), async () => {
      // The web link button asks for the room in any case; the app button does so only when the
      // switch is on. Outside a room none is named.
      const withRoom =
        namesRoom || (await app.Managers.statsigManager.get(StatsigVariables.GenerateWebClientLink));
      const room = String((withRoom && multiplayerManager.multiplayerId) || '');
      // Whoever joins a room knows its episode by the number alone.
      const id = (await app.episodes.getStoryInfo(shareId, true))?.id ?? String(shareId);
      await app.storyManager.shareEpisode(null, id, null, SCREEN_TYPE.Lobby, !isUUID(id), room);
      // The share tells the player of its own failure.
    }).catch(() => undefined);
  }
}
