/*
 * Connects a room's events to what one screen shows of cheers and goals. A cheer becomes a card
 * and also counts in the meter, while a reached goal becomes a card only. The flags that switch
 * goals on arrive later than the constructor ends, so the screen starts as one without goals and
 * is updated once they are known. Room changes and new totals go through the same update.
 */
import type { Cheer } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { CHEER_POPUPS_TYPE } from '../../config/enumerations';
import { StatsigVariables } from '../../config/statsig-variables';
import { getJSON } from '../../core/data/get-json';
import type { Scope } from '../../core/scope';
import { partsOf, setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import type { SessionScreen } from '../../multiplayer/widgets/controls/multiplayer-controls';
import { onRoomChange } from '../../multiplayer/widgets/room-changes';
import { StoryStreamGoalsPanel } from '../goals/story-stream-goals-panel';
import { StreamGoalsPopup } from '../goals/stream-goals-popup';
import { CheerItemPopper } from './cheer-item-popper';

/**
 * A flag that can't be read counts as undefined, which leaves the goals off.
 */
const readFlag = (name: string) => app.Managers.statsigManager.get(name).catch(() => undefined);

/**
 * Shows the room's cheers and goals on one screen, until the scope ends. The screen has a ".cheer-broadcast",
 * a ".stream-goals-panel-section" and, in its top panel, a ".cheering-hearts-collected".
 */
export class StreamCheersAndGoalsManager {
  private isStreamGoalsActive = false;
  private readonly meter: StoryStreamGoalsPanel;

  constructor(
    private readonly scope: Scope,
    private readonly screen: HTMLElement,
    sourceType: SessionScreen,
  ) {
    const part = partsOf(screen);
    const info = new StreamGoalsPopup(scope, screen);
    // The host's name is passed as a function, so a card gets the name that holds when it is
    // drawn.
    const popper = new CheerItemPopper(scope, () => room.hostName);
    this.meter = new StoryStreamGoalsPanel(scope, sourceType === 'leaderboard', () => info.displayPopup());
    part('stream-goals-panel-section').append(this.meter.container);
    part('cheer-broadcast').append(popper.el);

    scope.listen(window, 'multiplayer_cheered', ({ detail: cheer }: CustomEvent<Cheer>) => {
      // The card reads fields of both the player and the cost, so an event that lacks either is
      // passed over.
      if (!cheer?.player || !cheer.cost) return;
      popper.spawn({ type: CHEER_POPUPS_TYPE.HEART_DONATION, data: cheer });
      // The meter counts the cheer at once, even when its card still waits in the queue.
      this.meter.addHearts(cheer);
    });
    scope.listen(window, 'streamgoalachieved', ({ detail: level }: CustomEvent<number>) =>
      popper.spawn({ type: CHEER_POPUPS_TYPE.STREAM_GOAL, data: level }),
    );
    scope.listen(window, 'multiplayer_room_cheering_hearts_collected', () => this.update());
    onRoomChange(scope, () => this.update());
    void this.initMultiplayer();
  }

  /** With goals the meter shows the hearts; without them only a host who is a creator sees their own. */
  update() {
    this.meter.updateHearts(room.roomCheeringHeartsCollectedSum);
    const counter = partsOf(this.screen)('cheering-hearts-collected');
    const isShown = !this.isStreamGoalsActive && room.host && room.isCreator;
    setShown(counter, isShown);
    if (isShown) counter.textContent = `+${room.cheersCollected}`;
  }

  private async initMultiplayer() {
    const [isActive, list] = await Promise.all([
      readFlag(StatsigVariables.StreamGoalsActive),
      readFlag(StatsigVariables.StreamGoalsList),
    ]);
    // The scope may have ended while the flags were loading, and the screen is then no longer this
    // object's to change.
    if (this.scope.isEnded) return;
    this.isStreamGoalsActive = Boolean(isActive);
    const goals = isActive ? getJSON(String(list)) : null;
    if (goals !== null) this.meter.initialize(goals, room.roomCheeringHeartsCollectedSum);
    // The flag also decides whether the host's own counter shows, so the update is needed even
    // when the meter got no goals.
    this.update();
  }
}
