/*
 * Opens a room's waiting place, joins or creates the room, and keeps the player there until the
 * story starts or the room is left. Each opening gets a fresh scope, which the listeners, the view
 * and the asynchronous join all hold. Closing ends that scope, so a join that is still waiting
 * notices it after its next await and stops. Being removed, a shutdown, a disconnection and a
 * failed load all leave by the same exit, which closes the room's screen. The isOpen flag turns
 * true only at the end of a successful join.
 */
import { app } from '../../app/registry';
import type { LobbyParameters } from '../../app/root-view/navigation';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { type SCREEN_TYPE, StoryType } from '../../config/enumerations';
import { GENERIC_FAILURE, NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { pushBackButtonHook } from '../../core/ui/back-button';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { Screen } from '../../core/ui/screen';
import { Toast } from '../../core/ui/toast';
import {
  competitiveModeManager as competition,
  USER_TYPES,
} from '../../multiplayer/competition/competitive-mode-manager';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { REMOVED_BY_HOST, SHUT_DOWN_NOTICE_MS } from '../../multiplayer/room/room-notices';
import { countdownModal } from '../../multiplayer/widgets/countdown-modal';
import { prepareLiveSession } from '../entry/prepare-live-session';
import { startRoomStory } from '../start-room-story';
import { getTournamentUserType } from './lobby-tournament';
import { LobbyView } from './lobby-view';

declare module '../../app/registry' {
  interface Views {
    lobby: Lobby;
  }
}

/** Where a room's people wait until the host starts the story. Each opening has a scope and a view of its own. */
export class Lobby extends Screen {
  /** Only for the screen's address; each opening brings its own. */
  declare readonly options: Pick<LobbyParameters, 'backToScreenType'>;
  /** The opening has finished; until then the back action is refused. */
  isOpen = false;
  /**
   * Replaced at each opening and ended in didClose. Asynchronous work must keep the scope that it
   * began with instead of reading this field again, or a reopened lobby would pass for the old
   * one.
   */
  private opening = new Scope();
  private view: LobbyView | undefined;
  private storyInfo: EpisodeMetadata | undefined;
  private backToScreenType: SCREEN_TYPE | undefined;

  override get className() {
    return 'lobby-screen';
  }

  override get showsHeader() {
    return false;
  }

  override get showsFooter() {
    return false;
  }

  override didOpen(parameters: LobbyParameters) {
    log.flow('[Lobby] didOpen');
    const opening = new Scope();
    this.opening = opening;
    this.backToScreenType = parameters.backToScreenType as SCREEN_TYPE | undefined;
    app.Managers.streamsFeedManager.stop();
    prepareLiveSession();
    room.leaveBefore(parameters.multiplayerId);
    closeAllModals();
    Toast.hide();
    opening.add(pushBackButtonHook(() => this.onBackButtonClick()));
    app.isJoiningMultiplayer = false;

    this.view = new LobbyView(opening, this.el, parameters.episodeId ?? parameters.storyId, {
      back: () => this.onBackButtonClick(),
      start: () => this.startGame(),
    });
    opening.listen(window, 'multiplayermanager_kicked', () => this.exit(REMOVED_BY_HOST));
    opening.listen(window, 'multiplayer_shut_down', ({ detail }) =>
      this.exit(detail.message, SHUT_DOWN_NOTICE_MS),
    );
    opening.listen(window, 'multiplayer_disconnected', () => this.exit());
    // Not awaited, so didOpen returns while the join still runs. An error that comes after the
    // lobby has closed is logged but not shown, since the player is already elsewhere.
    this.join(opening, this.view, parameters).catch(error => {
      log.error('[Lobby] The lobby could not be opened.', error);
      if (!opening.isEnded) this.exit(NETWORK_FAILURE);
    });
  }

  /** Leaves the room, or cancels the join, unless the room's story takes over. */
  override didClose() {
    log.flow('[Lobby] didClose');
    this.isOpen = false;
    // Ended before the view is dropped: a pending join checks this scope before it touches its
    // view or the room.
    this.opening.end();
    this.view = undefined;
    this.el.replaceChildren();
    countdownModal.remove();
    // When the story screen takes over a room that is playing, room and video channel must survive
    // the change of screen. In every other case the lobby leaves both.
    if (room.playing && app.getInstance().screenClassName === 'story') return;
    // The videos must not linger over the next screen until the server confirms the leave.
    room.video.showVideoChat(false);
    if (room.video.joined) room.video.leaveChannel();
    room.leaveRoom();
  }

  offline() {
    this.view?.showOffline(true);
  }

  online() {
    this.view?.showOffline(false);
  }

  /** The room has announced its start. */
  startMultiplayerTimer(multiplayerId: number) {
    log.flow('[Lobby] startMultiplayerTimer');
    // While this modal exists startGame does nothing, so the host can't start the room a second
    // time during the countdown. Closing the lobby removes it.
    countdownModal.create();
    countdownModal.startCountdown(multiplayerId);
  }

  private async join(opening: Scope, view: LobbyView, parameters: LobbyParameters) {
    // Without an episodeId the storyId serves as the episode too. The story's information and the
    // camera permission are then fetched side by side, and a failure of either ends the join.
    const { storyId, episodeId = storyId, multiplayerId, newRoom, goesLive } = parameters;
    const { video } = room;
    const [episode] = await Promise.all([
      app.episodes.getStoryInfo(storyId, true),
      video.hasPermission() || video.getPermissionStatus(),
    ]);
    if (opening.isEnded) return;
    if (!episode) return this.exit(GENERIC_FAILURE);
    // The current revision, which the room's story will find in memory.
    const storyData = await app.episodeFiles.getStoryData(episode.id);
    // Checked again because the story's data took time as well. Past this point the join writes to
    // the competition manager, which outlives this lobby, and enters a room.
    if (opening.isEnded) return;

    this.storyInfo = episode;
    competition.setStoryData(storyData);
    competition.screenType = 'lobby';
    const { isTournament } = competition;
    const storyType = isTournament ? StoryType.Competitive : StoryType.Regular;
    video.setConfig();
    view.follow(episode, isTournament);

    // Only a player who joins an existing tournament room uses this role. Without a multiplayerId
    // a new room request goes out, and its sender is the host in a tournament too.
    const role = isTournament ? getTournamentUserType() : undefined;
    const isSent = multiplayerId
      ? await room.joinMultiplayerRoom({ multiplayerId, storyId, storyType, role })
      : await room.joinRoom({ storyId, episodeId, newRoom, storyType, role: USER_TYPES.HOST, goesLive });
    // A join that fails has told the player, and closes the lobby.
    if (!isSent || opening.isEnded) return;
    view.showMedia();
    view.update();
    view.topPanel.toggleClickBackVisibility(false);
    this.isOpen = true;
    log.flow('[Lobby] didOpen finished');
  }

  private async startGame() {
    // The scope is read once, at the click, so the start stays tied to this opening. Until the
    // join has stored the episode there is nothing to start.
    const { opening, storyInfo } = this;
    if (!storyInfo || countdownModal.isCreated) return;
    log.flow('[Lobby] startGame');
    const memory = app.Managers.choiceMemoryManager;
    const { bookId, id, version } = storyInfo;
    // Passed as a function, so the choice memory isn't checked out here but when startRoomStory
    // calls for it.
    const checkOut = () => memory.checkoutForHosting(bookId, id, version);
    await startRoomStory(opening, checkOut, place => room.startGame(place));
  }

  private async onBackButtonClick() {
    if (!this.isOpen) return undefined;
    await this.view?.panels.controls.leaveMultiplayer(this.backToScreenType);
    return true;
  }

  /**
   * Without a notice the room closes silently, as after a disconnection. Closing goes through the
   * room manager, not through didClose directly.
   */
  private exit(notice?: string, timeout?: number) {
    if (notice) showNotice(notice, timeout);
    room.closeRoomScreen();
  }
}
