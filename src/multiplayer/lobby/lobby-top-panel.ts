/*
 * Builds the bar from a template and keeps its parts current. Taps leave through the callbacks
 * given to the constructor, except for the one on the host, which opens the host's profile
 * directly. The panel doesn't listen to the room: its owner has to call `updateHost` and
 * `updatePlayerCount` after a change, and until then the name is empty and the count reads 1.
 */
import { app } from '../../app/registry';
import { StatsigVariables } from '../../config/statsig-variables';
import { createElement, html } from '../../core/markup';
import { portrait, setPicture } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { multiplayerManager } from '../multiplayer-manager';
import { partsOf, setShown } from '../widgets/parts';
import { sessionIcon } from '../widgets/session-icons';
import './lobby-top-panel.css';

export interface TopPanelTaps {
  back(): unknown;
  share(): unknown;
  moderation(): unknown;
  storyCount(): unknown;
}

const template = () => html`
  <div class="lobby-top-panel">
    <button type="button" class="icon-button story-back-button" aria-label="Leave the session">${icon('back')}</button>
    <button type="button" class="host-container">
      ${portrait()}
      <span class="host-name"></span>
      <span class="player-role"><span class="role"></span> <b class="cheering-hearts-collected removed"></b></span>
    </button>
    <button type="button" class="story-player-count-container" title="Audience list">
      ${icon('person')}<span class="story-player-count">1</span>
    </button>
    <button type="button" class="icon-button stream-share-button removed" aria-label="Share">${sessionIcon('share')}</button>
    <button type="button" class="icon-button moderation-button" aria-label="More">${icon('more')}</button>
  </div>`;

/** The bar over the lobby: the way out, the host, the player's role, the viewer count, sharing and reporting. */
export class LobbyTopPanel {
  readonly el = createElement(template());
  private readonly part = partsOf(this.el);

  constructor(taps: TopPanelTaps) {
    this.part('story-back-button').onclick = () => taps.back();
    this.part('stream-share-button').onclick = () => taps.share();
    this.part('moderation-button').onclick = () => taps.moderation();
    this.part('story-player-count-container').onclick = () => taps.storyCount();
    this.part('host-container').onclick = () => {
      // The host is looked up at the tap, so a change of host needs no new handler. Without a
      // host, or without a registered profile page, the tap does nothing.
      if (multiplayerManager.hostId) app.viewPlayerProfile?.(multiplayerManager.hostId);
    };
    // The button carries `removed` from the template until the setting's answer arrives; the
    // constructor doesn't wait for it.
    void app.Managers.statsigManager
      .get(StatsigVariables.ShowWebClientShareButton)
      .then(isOn => setShown(this.part('stream-share-button'), Boolean(isOn)));
  }

  toggleClickBackVisibility(isHidden: boolean) {
    // True hides the button. `visibility` keeps its space, so the rest of the bar stays where it
    // is.
    this.part('story-back-button').style.visibility = isHidden ? 'hidden' : '';
  }

  updatePlayerCount(count: number) {
    this.part('story-player-count').textContent = String(count);
  }

  updateHost() {
    // With no host among the players the name becomes empty instead of keeping the former one.
    const host = multiplayerManager.players.find(player => player.host);
    setPicture(this.el, host?.avatarUrl);
    this.part('host-name').textContent = host?.username ?? '';
  }
}
