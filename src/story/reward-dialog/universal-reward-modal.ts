import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { MultiplayerEvent } from '../../config/enumerations';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { Scope } from '../../core/scope';
import { enterOverlay, isScreenCovered, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { UniversalRewardModalViewData } from '../../memory/choice-memory-manager';
import { AvailableThreads } from '../../memory/progress/threads';
import { readingAlone } from '../live/live-session';
import { universalReward } from './universal-reward.template';
import '../../core/ui/controls.css';
import './universal-reward.css';

/** The style sheet plays the motions within these times. */
const BUTTON_APPEARS_MS = 750;
const CLOSE_MS = 1000;

interface Showing {
  element: HTMLElement;
  scope: Scope;
  isActionDelayed: boolean;
  isClosing: boolean;
  /** Runs the action and settles the promise of `open`. */
  finish(): void;
  /** Settles the promise without the action. */
  giveUp(): void;
}

/** The app's one celebration: a changed memory in a story, or the reward of a daily goal. */
export class UniversalRewardModal {
  private showing: Showing | undefined;

  /** In a room the host dismisses the dialog for everybody. */
  private get live() {
    return app.liveSession ?? readingAlone;
  }

  /** Until the closing motion has ended. */
  get isOpen() {
    return this.showing !== undefined;
  }

  /** Resolves after the action, which runs as the dialog starts to close or, when delayed, once it has gone. */
  open(data: UniversalRewardModalViewData, buttonAction?: () => unknown, isButtonActionDelayed = false) {
    this.makeWay();
    viewManager._popAll();
    const scope = new Scope();
    const { room } = this.live;
    // A room's alerts, which come with modifications, are closed by the room: a dismissal may mean an earlier one.
    if (room.playing && !data.uiModifications)
      scope.add(room.addCallback(MultiplayerEvent.DismissChoiceMemoryAlertModal, () => this.close()));
    const element = this.show(data, scope);
    app.Managers.analytics.logEvent('modal_reward_load');
    return new Promise<void>((resolve, reject) => {
      const finish = () => {
        try {
          buttonAction?.();
          resolve();
        } catch (error) {
          reject(error);
        }
      };
      const isActionDelayed = isButtonActionDelayed;
      this.showing = { element, scope, isActionDelayed, isClosing: false, finish, giveUp: resolve };
    });
  }

  close() {
    const { showing } = this;
    if (!showing || showing.isClosing) return;
    showing.isClosing = true;
    showing.element.classList.add('universal-reward--closing');
    showing.scope.after(CLOSE_MS, () => this.clear());
    if (!showing.isActionDelayed) showing.finish();
  }

  /** Takes the dialog away at once. Its action runs only when the reader had already asked for it. */
  makeWay() {
    if (this.showing && !this.showing.isClosing) this.showing.giveUp();
    this.clear();
  }

  private clear() {
    const { showing } = this;
    this.showing = undefined;
    showing?.scope.end();
    if (showing?.isClosing && showing.isActionDelayed) showing.finish();
  }

  /** Each showing has its own element, so none inherits the look of the one before. */
  private show(data: UniversalRewardModalViewData, scope: Scope) {
    const { thread, uiModifications } = data;
    const isInRoom = Boolean(uiModifications) && this.live.room.playing;
    // A thread that came through a room is plain data.
    const isSideThread = thread && thread.threadDefinition.id !== AvailableThreads.Main.id;
    const alert =
      isSideThread && app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'choiceMemory')?.alertModal;
    const element = createElement(universalReward(data, alert || undefined, isInRoom));
    setBackgroundImageURL(element.querySelector('.universal-reward__picture')!, data.image);
    (document.getElementById('app-view') ?? document.body).append(element);
    scope.add(() => element.remove());

    const backButton = document.querySelector('.story-back-button');
    if (isInRoom && backButton && !uiModifications?.isBackButtonHidden) {
      backButton.classList.add('move-front');
      scope.add(() => backButton.classList.remove('move-front'));
    }

    // The tap that led here may be a double tap, or one of a reader's quick taps through a story.
    const button = element.querySelector('button')!;
    scope.after(BUTTON_APPEARS_MS, () => {
      button.disabled = false;
      // In a room the focus is still on the stage, which has stopped, or where the player is typing or being asked.
      const { activeElement: active } = document;
      const isFree = !isScreenCovered() && !active?.matches('input, textarea');
      if (active === element || (this.live.room.playing && isFree)) button.focus({ preventScroll: true });
    });
    scope.listen(button, 'click', () => this.press(button));
    const dismiss = () => {
      button.click();
      return true;
    };
    // In a room the back key stays the story screen's: it is the way out of the session.
    if (!this.live.room.playing) scope.add(enterOverlay({ element, level: OVERLAY_LEVEL.page, dismiss }));
    return element;
  }

  private press(button: HTMLElement) {
    if (button.classList.contains('disabled')) return;
    button.classList.add('disabled');
    const { room, server } = this.live;
    if (!room.playing || !room.host) return this.close();
    server
      .broadcastToRoomFromClient(room.multiplayerId, MultiplayerEvent.DismissChoiceMemoryAlertModal, {})
      .catch(error => {
        log.warn('[Story] The room did not hear the dismissal.', error);
        button.classList.remove('disabled');
      });
  }
}

export const universalRewardModal = new UniversalRewardModal();
