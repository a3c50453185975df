/*
 * Lays a room's controls, chat, audience, emojis and cheers over a story or leaderboard screen and
 * keeps them in step with the room. The constructor builds the pieces, ties taps to them, follows
 * the room and mounts the chat last. Room events lead either to `update`, which redraws counts,
 * role and buttons from the room's present state, or to the host handling in `followRoom`, which
 * also tells the screen of a new host. The pieces and the room listeners are bound to the caller's
 * `scope`, and its end takes the layer off the screen.
 */
import { app } from '../app/registry';
import type { EpisodeMetadata } from '../catalog/episode-metadata';
import { isUUID } from '../core/data/is-uuid';
import { createElement, html } from '../core/markup';
import type { Scope } from '../core/scope';
import { partsOf, setShown } from '../core/ui/parts';
import { whileLocked } from '../core/ui/while-locked';
import { multiplayerManager as room } from '../multiplayer/multiplayer-manager';
import { AudiencePanel } from '../multiplayer/widgets/audience/audience-panel';
import { ChatWindow } from '../multiplayer/widgets/chat-window';
import { MultiplayerControls } from '../multiplayer/widgets/controls/multiplayer-controls';
import { EmojiPanel } from '../multiplayer/widgets/emoji-panel';
import { onRoomChange } from '../multiplayer/widgets/room-changes';
import { addBreadcrumb } from '../story/reading-reports';
import type { StoryTopPanel } from '../story/top-panel/story-top-panel';
import type { CheerContext } from './cheers/multiplayer-cheers-panel';
import { SessionCheers } from './cheers/session-cheers';
import './session-chrome.css';

export interface ChromeOptions {
  screen: 'story' | 'leaderboard';
  /** The screen's element; it holds the top panel already. */
  el: HTMLElement;
  topPanel: StoryTopPanel;
  episode: EpisodeMetadata;
  /**
   * Passed on as a function, so that the cheers can ask for the context when they need it and not
   * only at the start.
   */
  getCheerContext(): CheerContext;
  /**
   * Runs last in a change of host, after the panels are closed and the name is drawn. Drawing the
   * host who is known at the opening doesn't call it.
   */
  onNewHost(): void;
}

const template = (screen: ChromeOptions['screen']) => html`
  <div class="session-chrome session-chrome--${screen}">
    <div class="emoji-broadcast emoji-${screen}-broadcast"></div>
    <div class="session-chrome-top">
      <p class="session-host-left removed" role="status">
        ${screen === 'story' ? html`The host has left this session.<br>Find another stream to join!` : 'The host has left this session'}
      </p>
      <div class="stream-goals-panel-section"></div>
      <div class="cheer-broadcast cheer-${screen}-broadcast"></div>
    </div>
    <div class="competitive-mode-panel-section"></div>
    <div class="live-chat-section"></div>
    <div class="settings-section"></div>
  </div>`;

/** What a room lays around its story and its leaderboard: controls, emojis, chat, audience, cheers and goals. */
export class SessionChrome {
  readonly controls: MultiplayerControls;
  readonly cheers: SessionCheers;
  private readonly chat: ChatWindow;
  private readonly audience: AudiencePanel;
  private readonly emojis: EmojiPanel;
  private readonly part: ReturnType<typeof partsOf>;

  constructor(
    private readonly scope: Scope,
    private readonly options: ChromeOptions,
  ) {
    const { screen, el } = options;
    const chrome = createElement(template(screen));
    const part = partsOf(chrome);
    this.part = part;
    el.append(chrome);
    scope.add(() => chrome.remove());

    // Comes before the controls, which take the panel as an option.
    this.audience = new AudiencePanel(scope);
    const { volumeLevel } = room;
    this.controls = new MultiplayerControls(scope, { screen, audiencePanel: this.audience, volumeLevel });
    this.cheers = new SessionCheers(scope, el, screen, options.getCheerContext);
    this.chat = new ChatWindow(scope, {
      container: part('live-chat-section'),
      // A grown chat and the controls exclude each other: growing hides the settings section,
      // shrinking brings it back.
      onGrow: isGrown => {
        this.showControls(!isGrown);
        part('live-chat-section').classList.toggle('bottom', isGrown);
      },
      onCheersClick: () => void this.cheers.openCheersPanel(),
    });
    // Undoes what the emoji button did in `attachControls`: the panel closes, then the controls
    // and the chat return.
    this.emojis = new EmojiPanel(scope, () => {
      addBreadcrumb('Emoji container close button clicked');
      this.emojis.close();
      this.showControls(true);
      void this.chat.show();
    });
    part('settings-section').append(this.controls.el);
    chrome.append(this.emojis.el, this.audience.el);

    // These calls use the fields assigned above, so they can't move up: `followRoom` ends in an
    // `update`, which needs both the controls and the chat.
    this.attachControls();
    this.followRoom();
    this.keepRoomForVideos();
    void this.emojis.populateEmojis();
    this.chat.mount(
      screen === 'story' ? 'Story' : 'LeaderboardModal',
      !this.controls.shouldHideCheerButton(),
    );
  }

  /**
   * Keeps nothing between calls, so it may run after any change in the room. The notice that the
   * host has left depends on an empty `hostId`; a null one leaves it hidden.
   */
  update() {
    const { topPanel } = this.options;
    this.controls.update();
    this.chat.setCheersButton(!this.controls.shouldHideCheerButton());
    topPanel.updatePlayerCount(room.totalViewsCount);
    topPanel.part('role').textContent = room.getRoleText().roleText;
    // Null only until the room has named its host.
    setShown(this.part('session-host-left'), room.hostId === '');
  }

  private attachControls() {
    const { scope, controls, chat } = this;
    const { screen, topPanel, episode } = this.options;
    for (const name of ['opencheerspanel', 'togglelivechat'])
      scope.listen(controls.el, name, () => addBreadcrumb(name));
    scope.listen(controls.el, 'opencheerspanel', () => this.cheers.openCheersPanel());
    scope.listen(controls.el, 'togglelivechat', () =>
      whileLocked(controls.button('chat'), () => chat.toggleLiveChatWindow()),
    );
    scope.listen(controls.button('emoji'), 'click', async () => {
      addBreadcrumb('MP Emoji button clicked');
      // At once: a tap on another control would open a second panel.
      this.showControls(false);
      // The emojis open only once the chat has finished hiding, so the two don't overlap.
      await chat.hide();
      this.emojis.open();
    });
    // The chat is told to close before the audience panel is toggled, as both are opened over the
    // same screen.
    topPanel.setOnClickStoryCount(() => {
      chat.toggleLiveChatWindow(false);
      this.audience.toggleAudiencePanel({ button: 'player_count', screen });
    });
    topPanel.setOnClickModeration(() => app.reportMenus.openLivestreamMenu());
    const { id, version } = episode;
    // The room's id is read at the tap, not when the handler is set; without one, an empty string
    // goes along.
    topPanel.setOnClickShare(() =>
      app.storyManager.shareEpisode(null, id, version, screen, !isUUID(id), String(room.multiplayerId ?? '')),
    );
  }

  private followRoom() {
    const { scope, audience } = this;
    const { topPanel, onNewHost } = this.options;
    const updateHost = () => {
      topPanel.part('host-name').textContent = room.hostName ?? '';
      void topPanel.updateHost();
    };
    // The host who was last dealt with. It is compared with the room's present host to tell a real
    // change from a repeated event.
    let knownHostId = room.hostId;
    const changeHost = () => {
      // Stored first, so that a later `playerLeftWaitingRoom` with the same host doesn't count as
      // a second change.
      knownHostId = room.hostId;
      this.cheers.closePanels();
      updateHost();
      onNewHost();
    };
    room.on('newHost', scope, changeHost);
    // A phone that was away learns of another host only from the list of participants.
    room.on('playerLeftWaitingRoom', scope, () => {
      // A host who was still unnamed at the start is filled in here without counting as new. From
      // null, a room host "a" is merely noted; if the room then holds "b", `changeHost` runs.
      knownHostId ??= room.hostId;
      if (knownHostId !== room.hostId) changeHost();
      else if (room.hostName === null) updateHost();
    });
    room.on('initializeAudienceList', scope, () => {
      audience.updateAudienceList();
      // A latecomer's story may open before the room has named its people.
      if (!topPanel.part('host-name').textContent) updateHost();
    });
    room.on('updateAudienceList', scope, audience.updateAudienceList);
    onRoomChange(scope, () => this.update());
    scope.listen(window, 'heartsbalanceupdated', () => this.controls.update());
    topPanel.changeHudItemBalancesVisibility(false);
    topPanel.changeMultiplayerHudVisibility(true);
    // The listeners above report only later changes, so what the room holds already is drawn once
    // by hand.
    updateHost();
    this.update();
  }

  private showControls(isShown: boolean) {
    setShown(this.part('settings-section'), isShown);
  }

  /**
   * Gives the styles the lower edge of the videos: a `startY` of 100, a height of 150 and a
   * `yBuffer` of 10 make 260px. The property is set on the screen's element, so content outside
   * the chrome inherits it as well.
   */
  private keepRoomForVideos() {
    const { style } = this.options.el;
    const measure = () => {
      const { height, yBuffer, startY } = room.video.calculateVideoSize();
      style.setProperty('--videos-bottom', `${startY + height + yBuffer}px`);
    };
    measure();
    this.scope.listen(window, 'resize', measure);
  }
}
