/*
 * Opens the My Progress page and lists pinned memories under its button. A reader alone, or a
 * guest, opens the page directly; a host at play sends it to the room instead, and the callback
 * set by `followRoom` shows what arrives. In a room, `followRoom` has to come before the
 * visibility methods, since they depend on the flag it sets. The pins in turn depend on the button
 * being shown.
 */
import type { RelayedEvents } from '../../../contracts/live/room-events';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { MultiplayerEvent } from '../../config/enumerations';
import { HUD_MEMORIES_LIMIT } from '../../config/limits';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { List } from '../../core/ui/components/list';
import { isShown, partsOf, setShown } from '../../core/ui/parts';
import { type Memory, MemoryDisplayMode } from '../../memory/variables/memory';
import { roleDetails } from '../live/live-session';
import {
  ChoiceMemoryMyProgress,
  type MyProgressInfo,
  progressPanelUi,
  setHostVideoSwitchUsable,
} from '../my-progress/choice-memory-my-progress';
import { ChoiceMemoryMyProgressHudListItem, setBackgroundPicture } from '../my-progress/memory-items';
import type { TopPanelHost } from './top-panel';

const LOCK_MS = 1000;

/** The button that opens My Progress, with the pinned memories hanging from it. */
export class MyProgressButton {
  /**
   * One list item per memory; an update passes the memory on to its pin.
   */
  private readonly pins = new List(ChoiceMemoryMyProgressHudListItem, (pin, memory: Memory) =>
    pin.update(memory),
  );
  private isMultiplayer = false;

  constructor(
    private readonly el: HTMLElement,
    private readonly host: TopPanelHost,
    private readonly scope: Scope,
  ) {
    this.pins.el.className = 'cm-hud-memories-list';
    this.pins.appendTo(el);
    scope.listen(el, 'click', event => this.onMyProgressClick(event.target));
    // The page is a shared instance outside this element, so it has to be closed when the scope
    // ends.
    scope.add(() => ChoiceMemoryMyProgress.sharedInstance.close());
  }

  /** From now on the host's tap opens the page here too. */
  followRoom(onGuestBack: () => unknown) {
    this.isMultiplayer = true;
    // The memories come from another client: anything but an array becomes an empty list, and
    // empty entries are dropped.
    const show = ({ progressPanelUi, memories }: RelayedEvents['showChoiceMemoryMyProgressPanel']) =>
      ChoiceMemoryMyProgress.sharedInstance.show({
        progressPanelUi: progressPanelUi as MyProgressInfo['progressPanelUi'],
        memories: Array.isArray(memories) ? memories.filter(Boolean) : [],
        // A room never plays on the main thread.
        thread: undefined,
        onGuestBack,
      });
    this.scope.add(this.host.live.room.addCallback(MultiplayerEvent.ShowChoiceMemoryMyProgressPanel, show));
  }

  hide() {
    setShown(this.el, false);
  }

  setMyProgressVisibility() {
    const { thread, live } = this.host;
    // Without a thread there is no progress to show, and in a room only the host gets the button.
    if (!thread || (this.isMultiplayer && !live.room.host)) return this.hide();
    const isWanted = app.Managers.choiceMemoryManager.checkIfProgressionStory();
    setShown(this.el, isWanted);
    if (!isWanted) return;
    const icon = partsOf(this.el)('story-top-panel-my-progress-icon');
    setBackgroundPicture(icon, progressPanelUi()?.icon);
    icon.classList.toggle('multiplayer', this.isMultiplayer);
  }

  /** The most recently pinned memories, the newest first. */
  setHudMemoriesVisibility() {
    // Pins belong to a single reader and hang from a visible button, so `setMyProgressVisibility`
    // has to run first.
    if (this.isMultiplayer || !isShown(this.el)) return;
    const { choiceMemoryManager: memory } = app.Managers;
    // A configured limit of 0 also falls back to the default, because `||` passes over it.
    const limit =
      app.clientConfig.getValue(CLIENT_CONFIG.ChoiceMemoryProgressUi, 'hudMemoriesLimit') ||
      HUD_MEMORIES_LIMIT;
    // Times 100, 300 and 200 are sorted to 300, 200, 100; with a limit of 2 the memory pinned at
    // 100 is left out.
    const pinned = memory
      .getMemoriesToShowIn(MemoryDisplayMode.HUD)
      .sort((one, other) => memory.getHudMemoryTime(other.key) - memory.getHudMemoryTime(one.key));
    this.pins.update(pinned.slice(0, limit));
  }

  updateHudMemory(key: string, value: unknown) {
    // A memory that is not pinned has no list item, and its new value is ignored here.
    this.pins.getListItemComponent('key', key)?.setValue(value);
  }

  private onMyProgressClick(target: Element) {
    const { el, host } = this;
    const { room, server } = host.live;
    // The class serves as the lock: a second tap within a second does nothing, whether or not the
    // page has opened by then.
    if (el.classList.contains('disabled-button')) return;
    el.classList.add('disabled-button');
    this.scope.after(LOCK_MS, () => el.classList.remove('disabled-button'));

    const { analytics, choiceMemoryManager } = app.Managers;
    // Pins sit inside the button, so their taps arrive here as well. They open the same page and
    // differ only in what is logged.
    const pin = target.closest<HTMLElement>('.cm-my-progress-hud-item');
    analytics.logEvent(pin ? 'gameplay_memory_pin_tap' : 'gameplay_button_progression_tap', {
      ...roleDetails(host.live),
      ...(pin && { game_name: host.state?.bookTitle, memory_name: pin.dataset.id }),
    });
    const page = {
      progressPanelUi: progressPanelUi(),
      memories: choiceMemoryManager.getMemoriesToShowIn(MemoryDisplayMode.PANEL),
      thread: host.thread,
    };
    if (!room.playing || !room.host) return void ChoiceMemoryMyProgress.sharedInstance.show(page);
    // Switched off before sending; if the broadcast fails, the switch is given back, as no page
    // has opened that could do so.
    setHostVideoSwitchUsable(false);
    server
      .broadcastToRoomFromClient(room.multiplayerId, MultiplayerEvent.ShowChoiceMemoryMyProgressPanel, page)
      .catch(error => {
        log.warn('[Story] The room was not shown My Progress.', error);
        setHostVideoSwitchUsable(true);
      });
  }
}
