/*
 * Runs the lobby's screen during one opening: it puts in the markup, builds the panels, the
 * players' rows and the top panel, and redraws them as the room changes. The owner constructs it,
 * calls `follow()` before the join and `showMedia()` once the join is sent. Events of the room
 * lead to `update()`, which reads the state anew and hands it to the parts. Taps go the other way,
 * through callbacks to the panels, the dialogs or `actions`. Listeners and clean-up hang on the
 * scope, so they end with the opening.
 */
import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { setMarkup } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { partsOf, setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { AudiencePlayerList } from '../../multiplayer/widgets/host/audience-player-list';
import { onRoomChange } from '../../multiplayer/widgets/room-changes';
import { VideoMode } from '../../platform/ports/video-port';
import { StoryTopPanel } from '../../story/top-panel/story-top-panel';
import { SessionCheers } from '../cheers/session-cheers';
import { lobby, WAITING_FOR_OTHERS } from './lobby.template';
import { getIconSettings, setEpisodeInfo } from './lobby-episode';
import { LobbyPanels } from './lobby-panels';
import { LobbyPlayers } from './lobby-players';
import { LobbyTournament } from './lobby-tournament';
import './lobby.css';

const HOST_HAS_LEFT = 'The host has left this session.\nFind another stream to join!';
const NO_CAMERAS = 'There are no audience members with audio and video on';
const NO_CAMERAS_MS = 5000;
/** A player who has scrolled further needs no hint. */
const SCROLLED_PX = 25;

export interface LobbyActions {
  back(): unknown;
  start(): unknown;
}

/** What the lobby shows during one opening. It reads the room's state and keeps none of its own. */
export class LobbyView {
  readonly panels: LobbyPanels;
  /**
   * Made before the constructor's body runs, so the live session must exist by the time the view
   * is created.
   */
  readonly topPanel = new StoryTopPanel({ live: app.liveSession! });
  private readonly part: ReturnType<typeof partsOf>;
  private readonly players: LobbyPlayers;
  private readonly audiencePopup = new AudiencePlayerList();
  /**
   * This and `tournament` are undefined until `follow()`, and `tournament` stays so for other
   * stories; hence the optional calls.
   */
  private cheers: SessionCheers | undefined;
  private tournament: LobbyTournament | undefined;
  /**
   * Once true it stays true, which keeps the hint away for the rest of this opening.
   */
  private hasScrolled = false;

  constructor(
    private readonly scope: Scope,
    private readonly el: HTMLElement,
    shareId: string | number,
    actions: LobbyActions,
  ) {
    // Must come first, as the parts looked up below are in this markup.
    setMarkup(el, lobby());
    const part = partsOf(el);
    this.part = part;
    // Reads `cheers` at the tap and not now, because `follow()` creates it later.
    const panels = new LobbyPanels(scope, el, shareId, () => this.cheers?.openCheersPanel());
    this.panels = panels;
    this.players = new LobbyPlayers(part('lobby-players-container'), {
      addBroadcaster: () => this.showAudiencePopup(),
      invite: () => panels.invite.showInviteList(),
    });
    this.topPanel.setOnClickBack(actions.back);
    this.topPanel.setOnClickShare(() => panels.invite.toggleInviteList());
    this.topPanel.setOnClickModeration(() => app.reportMenus.openLivestreamMenu());
    this.topPanel.setOnClickStoryCount(() => panels.onClickStoryCount());
    this.topPanel.changeHudItemBalancesVisibility(false);
    void this.topPanel.initMultiplayer(false);
    scope.add(() => this.topPanel.destroy());
    this.topPanel.toggleClickBackVisibility(true);
    part('lobby-header-tournament').append(this.topPanel.el);

    scope.listen(part('lobby-start-button'), 'click', actions.start);
    scope.listen(part('lobby-body-main'), 'scroll', ({ target }) => {
      // At 25 px the hint stays, at 26 it goes. After that the handler returns at once.
      if (this.hasScrolled || target.scrollTop <= SCROLLED_PX) return;
      this.hasScrolled = true;
      this.updateScrollHint();
    });
    scope.listen(window, 'resize', () => this.keepRoomForVideos());
    scope.add(() => this.audiencePopup.close());
    // The resize event comes only with a change, so the first measure is taken here.
    this.keepRoomForVideos();
  }

  /** Shows the episode and follows the room from here on: before the join, so that no answer is missed. */
  follow(episode: EpisodeMetadata, isTournamentStory: boolean) {
    const { scope, el, part, panels } = this;
    // A tournament has its banner where other stories show the cover, whose container then stays
    // hidden as in the template.
    if (isTournamentStory) this.tournament = new LobbyTournament(scope, el);
    else setEpisodeInfo(el, episode);
    // A function, so that the host is read when it is called: the host may be unknown now and may
    // change later.
    this.cheers = new SessionCheers(scope, el, 'lobby', () => ({
      cheeredPlayerId: room.hostId ?? '',
      episodeUid: episode.id,
      nodeId: null,
      branchId: null,
      revision: episode.version,
      gameState: 'lobby',
    }));

    // The two channel events matter because the chat button is enabled only while the channel is
    // connected.
    onRoomChange(
      scope,
      () => this.update(),
      'multiplayer_room_cheering_hearts_collected',
      'live_chat_channel_connected',
      'live_chat_channel_disconnected',
    );
    scope.listen(window, 'videobroadcast_started', () => setShown(part('lobby-join-video-text'), false));
    room.on('multiplayerInited', scope, ({ multiplayerId }) => {
      setShown(part('lobby-join-video-text'), true);
      void panels.emojis.populateEmojis();
      const invite = () => panels.invite.toggleInviteList();
      void this.tournament?.initTournamentBanner(multiplayerId, getIconSettings(episode).picture, invite);
    });
    room.on('newHost', scope, () => {
      // Cheers go to the host of the moment, so panels opened for the former one are closed.
      this.cheers?.closePanels();
      void this.topPanel.updateHost();
      part('lobby-join-video-text-msg').textContent = room.hostId ? WAITING_FOR_OTHERS : HOST_HAS_LEFT;
    });
    room.on('playerLeftWaitingRoom', scope, () => {
      if (room.hostName === null) void this.topPanel.updateHost();
    });
    room.on('initializeAudienceList', scope, () => {
      panels.audience.clear();
      this.topPanel.createVideoHostToolTip();
      void this.topPanel.updateHost();
    });
    room.on('updateAudienceList', scope, panels.audience.updateAudienceList);
  }

  /** The join is sent: the videos and the chat come in. */
  showMedia() {
    const { chat, controls } = this.panels;
    room.video.showVideoChat(true);
    room.video.setVideoMode(VideoMode.Lobby);
    chat.mount('Lobby', !controls.shouldHideCheerButton());
  }

  update() {
    // Everything below is derived from the room's present state, so repeated calls do no harm to
    // what is shown.
    const { part, panels } = this;
    // Until the room has named its people the status stays "Loading...".
    if (room.playerCount === 0) return;
    const { host, canStartGame } = room;
    // The controls come first, since the lines below ask them which buttons and panels to show.
    panels.controls.update();
    panels.chat.setCheersButton(!panels.controls.shouldHideCheerButton());
    setShown(part('lobby-chat-button'), panels.chat.isAvailable);
    part<HTMLButtonElement>('lobby-chat-button').disabled = !panels.chat.isChannelConnected;
    setShown(part('lobby-settings-button'), panels.controls.hasVisibleControl);
    // Without controls the panel would be empty, and the button that opens it has just been
    // hidden.
    if (!panels.controls.hasVisibleControl) panels.closeSettings();

    const start = part<HTMLButtonElement>('lobby-start-button');
    // The host sees the button greyed until the game can start; the others don't see it at all.
    start.disabled = !canStartGame;
    setShown(start, host);
    const waitingText = host ? 'Waiting for Friends' : 'Waiting for Host';
    // Until the game can start, the host reads "Waiting for Friends" and a guest "Waiting for
    // Host"; after that both read "Ready for start".
    part('lobby-status-text').textContent = canStartGame ? 'Ready for start' : waitingText;

    this.tournament?.update();
    this.players.update();
    setShown(part('lobby-players-container'), true);
    setShown(part('lobby-join-video-text'), room.broadcasterIds.length === 0);
    // Keeps the level of a player who may broadcast in step with a muted microphone.
    if (room.canBroadcast && room.video.audioMuted) room.volumeLevel = 0;
    room.enableLargeVideoSwitch(room.canBroadcast);
    this.updateTopPanel();
    this.updateScrollHint();
    // The role can change while something is open: cheering is for the audience and the popup for
    // the host, so whichever no longer fits is closed.
    if (host) this.cheers?.closePanels();
    else this.audiencePopup.close();
  }

  showOffline(isOffline: boolean) {
    setShown(this.part('network-offline'), isOffline);
  }

  private updateTopPanel() {
    const { roleText, cheersCollectedText, isCheersCollectedTextVisible } = room.getRoleText();
    // These are the top panel's own parts, not the lobby's from `this.part`.
    const { part } = this.topPanel;
    this.topPanel.updatePlayerCount(room.totalViewsCount);
    part('role').textContent = roleText;
    part('cheering-hearts-collected').textContent = cheersCollectedText;
    setShown(part('cheering-hearts-collected'), isCheersCollectedTextVisible);
  }

  private updateScrollHint() {
    const body = this.part('lobby-body-main');
    // Asked again on each update, because new content can make the body scroll: 900 px in a body
    // of 600 show the hint, 600 in 600 don't.
    setShown(this.part('scroll-gesture'), !this.hasScrolled && body.scrollHeight > body.clientHeight);
  }

  /**
   * Leaves a gap in the page where the videos lie. With startY 100, yBuffer 10 and height 200, the
   * header is 90px high and the section 220px: it spans 90 to 310 around videos from 100 to 300.
   */
  private keepRoomForVideos() {
    const { height, yBuffer, startY } = room.video.calculateVideoSize();
    this.part('lobby-header-tournament').style.height = `${startY - yBuffer}px`;
    this.part('lobby-video-section').style.height = `${height + 2 * yBuffer}px`;
  }

  private showAudiencePopup() {
    // An empty popup would leave the host guessing, so a notice takes its place. Only the host
    // gets here, as the free places of others have no tap.
    if (room.audiencePlayersWithCamera.length === 0) showNotice(NO_CAMERAS, NO_CAMERAS_MS);
    else void this.audiencePopup.openBelow(this.part('lobby-video-section'));
  }
}
