/*
 * Shows a page with the values that a story remembers, and settles when that page is gone. show()
 * pushes the shared element, ties the back button, the back key and the room's dismissal to one
 * scope, then waits for the pop and undoes them. Closing is therefore just a pop, and the tidying
 * runs the same for each way out. Contents come in through setState(), which may run again on an
 * open page, so the list has a scope of its own. A host's way back tells the room before it closes
 * the page here; guests wait for that message.
 */
import type { ProgressPanelUi } from '../../../contracts/game-server/configuration';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { MultiplayerEvent } from '../../config/enumerations';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { List } from '../../core/ui/components/list';
import { icon } from '../../core/ui/icons';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { whenSeen } from '../../core/ui/when-seen';
import type { Thread } from '../../memory/progress/threads';
import { type LiveSession, playingSession, roleDetails } from '../live/live-session';
import {
  ChoiceMemoryMyProgressItem,
  type ShownMemory,
  setBackgroundPicture,
  valueOfMemory,
} from './memory-items';
import './choice-memory-my-progress.css';

export interface MyProgressInfo {
  progressPanelUi: Partial<ProgressPanelUi> | null | undefined;
  memories: readonly ShownMemory[];
  thread: Thread | undefined;
  /** Runs after the page has closed. */
  backButtonAction?(): void;
  /** Gets the back key of a room's guests, who can't close the page. */
  onGuestBack?(): unknown;
}

const template = html`
  <div class="cm-my-progress">
    <header class="cm-my-progress__header">
      <button type="button" class="icon-button cm-my-progress__back" aria-label="Back">${icon('back')}</button>
      <span class="cm-icon cm-my-progress__icon"></span>
      <h1 class="cm-my-progress__title" dir="auto"></h1>
      <p class="cm-my-progress__description" dir="auto"></p>
    </header>
    <div class="cm-my-progress__videos"></div>
    <div class="cm-my-progress__list" tabindex="0"><p class="cm-my-progress__alert"></p></div>
  </div>`;

export const progressPanelUi = () =>
  app.clientConfig.getValue(CLIENT_CONFIG.ChoiceMemoryProgressUi, 'progressPanel');

/** The host's video switch lies above every page, and must not be used under this one. */
export function setHostVideoSwitchUsable(isUsable: boolean) {
  // Both classes mean "off", so they are toggled with the opposite of isUsable. An element that
  // isn't in the document is passed over.
  document.getElementById('host-video-toggle-container')?.classList.toggle('transparent', !isUsable);
  document.getElementById('host-video-switch')?.classList.toggle('noTouch', !isUsable);
}

/**
 * Made at the first use. Whether the page is open is kept in the instance, so a second instance
 * would not know of the first.
 */
let shared: ChoiceMemoryMyProgress | undefined;

/** The page that lists what a story remembers. In a room everybody sees it, and the host closes it. */
export class ChoiceMemoryMyProgress implements PageView<MyProgressInfo> {
  readonly usesCustomHeader = true;
  private readonly el = createElement(template);
  private readonly part = partsOf(this.el);
  private info!: MyProgressInfo;
  /** From the push until the page leaves the stack, in whichever way. */
  private showing: Scope | undefined;
  /**
   * Ends with each new list as well as with the page, so rows that were replaced don't go on
   * waiting to be seen.
   */
  private filling = new Scope();

  static get sharedInstance() {
    shared ??= new ChoiceMemoryMyProgress();
    return shared;
  }

  /** Pushes the page; an open one only takes the new contents. */
  async show(info: MyProgressInfo) {
    // This call settles at once; the first one still waits for the closing, and then runs the
    // backButtonAction of the newest info.
    if (this.showing) return this.setState(info);
    const showing = new Scope();
    this.showing = showing;
    // Kept and awaited further down, since the listeners must be in place while the page is open.
    const popped = viewManager.push(this, info);
    // Read once for the whole showing: the way back goes to the room in which the page was opened.
    // makeRoomForVideos() asks anew each time.
    const live = playingSession();
    const isGuest = live.room.playing && !live.room.host;
    const back = this.part('cm-my-progress__back');
    setShown(back, !isGuest);
    back.focus({ preventScroll: true });
    showing.listen(back, 'click', () => this.goBack(live));
    showing.add(
      takeBackButton(() => {
        if (isGuest) this.info.onGuestBack?.();
        else this.goBack(live);
      }),
    );
    if (live.room.playing) {
      showing.add(
        live.room.addCallback(MultiplayerEvent.DismissChoiceMemoryMyProgressPanel, () => this.close()),
      );
    }
    app.Managers.analytics.logEvent('choice_memory_my_progress_panel_open', roleDetails(live));

    await popped;
    // The scope takes away the click listener, the back key's hook and the room's callback. With
    // showing cleared before backButtonAction runs, that action may open the page again and gets a
    // fresh push.
    showing.end();
    this.showing = undefined;
    this.filling.end();
    setHostVideoSwitchUsable(true);
    this.info.backButtonAction?.();
    app.Managers.analytics.logEvent('choice_memory_my_progress_panel_close');
  }

  /** Also closes the pages above it. Does nothing while the page isn't open. */
  close() {
    // Pops from the top until no page in the stack holds this element, so pages below it stay. A
    // second call finds nothing, which lets the host's own close and a dismissal from the room
    // both end here.
    while (viewManager._getChildren().some(page => page.contains(this.el))) viewManager.pop();
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  setState(info: MyProgressInfo) {
    const { part } = this;
    // The defaults also clear what an earlier showing left in the shared element.
    const { title = '', description = '' } = info.progressPanelUi ?? {};
    this.info = info;
    // A host's phone may name any address; all phones have the same configuration.
    setBackgroundPicture(part('cm-my-progress__icon'), progressPanelUi()?.icon);
    part('cm-my-progress__title').textContent = title;
    part('cm-my-progress__description').textContent = description;

    const alert = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'choiceMemory')?.progressPanel ?? '';
    part('cm-my-progress__alert').textContent = alert;
    // A missing thread counts as not being the main one, so the alert shows then too, provided
    // that the configuration has a text for it.
    setShown(part('cm-my-progress__alert'), alert !== '' && !info.thread?.threadDefinition?.isMain);
    this.makeRoomForVideos();
    this.fillList(info.memories);
  }

  private makeRoomForVideos() {
    const videos = this.part('cm-my-progress__videos');
    // False when reading alone, which hides the strip just as a missing size does.
    const size = playingSession().room.playing && app.Managers.videoBroadcaster.calculateVideoSize();
    setShown(videos, Boolean(size));
    this.el.classList.toggle('cm-my-progress--in-room', Boolean(size));
    if (!size) return;
    this.el.style.setProperty('--videos-top', `${size.startY - size.yBuffer}px`);
    // The buffer lies above and below the videos: a height of 80 with a buffer of 4 makes a strip
    // of 88px, and the top moves up by one buffer to match.
    videos.style.height = `${size.height + 2 * size.yBuffer}px`;
  }

  private fillList(memories: readonly ShownMemory[]) {
    // Must come before the new list is built, because its rows register with this.filling.
    this.filling.end();
    this.filling = new Scope();
    const list = new List(ChoiceMemoryMyProgressItem, (row, memory: ShownMemory) => {
      row.update(memory);
      whenSeen(this.filling, row.el, () => row.loadIcon());
    });
    // Text that isn't a number ranks as 0, as does false, while "12" ranks as 12. Equal ranks keep
    // the order in which they came.
    const rank = (memory: ShownMemory) => Number(valueOfMemory(memory)) || 0;
    list.el.className = 'memory-list';
    list.el.role = 'list';
    // Sorts a copy, as the memories belong to the caller.
    list.update([...memories].sort((one, other) => rank(other) - rank(one)));
    this.el.querySelector('.memory-list')?.remove();
    list.appendTo(this.part('cm-my-progress__list'));
  }

  /**
   * The message is sent without waiting for it, so a failing connection is logged and the host's
   * page closes all the same.
   */
  private goBack({ room, server }: LiveSession) {
    if (room.playing) {
      server
        .broadcastToRoomFromClient(
          room.multiplayerId,
          MultiplayerEvent.DismissChoiceMemoryMyProgressPanel,
          {},
        )
        .catch(error => log.warn('[Story] The room was not told to close My Progress.', error));
    }
    this.close();
  }
}
