/*
 * Shows how far a room's hearts are from the next goal and announces each goal that is reached.
 * Nothing is shown or counted until initialize() has built the ladder. From then on totals enter
 * through updateHearts() and single cheers through addHearts(); the ladder reconciles the two, and
 * update() redraws the meter from it. Cheers also bring the announcements and a short message with
 * the hearts still missing.
 */
import type { Cheer } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { STREAM_GOAL_MESSAGE_SHOW_TIME } from '../../config/timers';
import { createElement, html, setMarkup } from '../../core/markup';
import { raise } from '../../core/raise';
import type { Scope } from '../../core/scope';
import { formatHearts } from '../../core/text/formats';
import { partsOf, setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { heartIcon } from '../cheers/heart-icon';
import { isHostACreator } from '../cheers/is-host-a-creator';
import { goalBadge } from './goal-badge';
import { DEFAULT_GOALS, formatHeartsNum, GoalLadder } from './goal-ladder';
import './goals.css';

declare global {
  interface WindowEventMap {
    /** With the goal's level. */
    streamgoalachieved: CustomEvent<number>;
  }
}

const PREFIX = 'story-stream-goals-panel';
const ANNOUNCEMENT_DELAY = 1000;
const MESSAGE_FADE_MS = 1000;

const template = () => html`
  <div class="${PREFIX}-wrapper removed">
    <button type="button" class="${PREFIX}-counter" title="Stream goal">
      <span class="${PREFIX}-progress">
        <span class="${PREFIX}-numbers"></span>${heartIcon()}
        <span class="${PREFIX}-progress-bar"><span class="${PREFIX}-progress-bar-inside"></span></span>
      </span>
      <span class="${PREFIX}-badge"></span>
    </button>
    <p class="${PREFIX}-message removed"></p>
  </div>`;

/** The goal meter of a room whose host is a creator. It announces goals also while it is hidden. */
export class StoryStreamGoalsPanel {
  readonly container = createElement(template());
  private ladder: GoalLadder | undefined;
  private startTime = 0;
  /**
   * Below the ladder's lowest level, 1, so that the first visible update draws the badge.
   */
  private shownLevel = 0;
  private isAnalyticsSent = false;
  /**
   * Does nothing until a message has been shown; after that it ends the latest one.
   */
  private endMessage = () => {};

  constructor(
    private readonly scope: Scope,
    /** The meter never shows. */
    private readonly isOldUI: boolean,
    onTap: () => void,
  ) {
    const badge = this.part('badge');
    scope.listen(this.part('counter'), 'click', onTap);
    // The class has to go after each run, or adding it for the next goal would not restart the
    // animation.
    scope.listen(badge, 'animationend', () => badge.classList.remove(`${PREFIX}-badge-animate`));
    scope.add(() => this.container.remove());
  }

  /** Anything but a list keeps the built-in goals. */
  initialize(goals: unknown, total: number) {
    this.ladder = new GoalLadder(Array.isArray(goals) ? goals.map(Number) : DEFAULT_GOALS, total);
    this.startTime = Date.now();
    this.update();
  }

  update() {
    const { ladder } = this;
    const isShown = ladder !== undefined && !this.isOldUI && isHostACreator();
    setShown(this.container, isShown);
    if (!isShown) return;
    if (room.host && !this.isAnalyticsSent) {
      this.isAnalyticsSent = true;
      app.Managers.analytics.logEvent('stream_goal_meter_displayed');
    }
    // The badge is rebuilt when the level changes, not at each cheer or total.
    if (this.shownLevel !== ladder.level) setMarkup(this.part('badge'), goalBadge(ladder.level));
    this.shownLevel = ladder.level;
    // The hearts and the bar follow the last total, while the goal and the badge already count
    // cheers that no total contains yet. With the default goals, a total of 90 and then a cheer of
    // 20 give 90 of 500 and a bar at 18%, until the next total comes.
    this.part('numbers').textContent =
      `${formatHeartsNum(ladder.heartsCollected)}/${formatHearts(ladder.heartsGoal, true)}`;
    this.part('progress-bar-inside').style.width = `${ladder.percent}%`;
  }

  updateHearts(total: number) {
    this.ladder?.takeTotal(total);
    this.update();
  }

  addHearts({ cost }: Cheer) {
    const { ladder } = this;
    if (!ladder) return;
    // One cheer can pass several goals. Level 2 is reached at the first goal, hence the offset of
    // 2: with the default goals, a cheer of 450 on top of 90 yields levels 2 and 3, for goals 100
    // and 500.
    for (const level of ladder.takeCheer(cost.hearts))
      this.onGoalAchieved(level, ladder.goalsList[level - 2]);
    this.update();
    // The previous message ends before a new one starts; otherwise its timers would fade and hide
    // the new text too early. At the last level no new one follows.
    this.endMessage();
    if (!ladder.isMaxLevelReached) this.displayHeartsMessage(ladder.missing);
  }

  private part(name: string) {
    return partsOf(this.container)(`${PREFIX}-${name}`);
  }

  private onGoalAchieved(level: number, levelHearts: number | undefined) {
    this.part('badge').classList.add(`${PREFIX}-badge-animate`);
    this.scope.after(ANNOUNCEMENT_DELAY, () => {
      const time = Date.now() - this.startTime;
      // The host's client alone logs the goal, while the window event is raised for everyone with
      // a panel.
      if (room.host) app.Managers.analytics.logEvent('stream_goal_achieved', { levelHearts, level, time });
      raise('streamgoalachieved', level);
    });
  }

  private displayHeartsMessage(missing: number) {
    const message = this.part('message');
    // A scope of its own for each message holds both timers and the hiding, so that ending it
    // early cleans up all three together.
    const showing = this.scope.inner();
    this.endMessage = () => showing.end();
    message.textContent = `Only ${missing} more hearts to go!`;
    // The fade class is still there from a message that ran its full time, and would make this one
    // start faded.
    message.classList.remove('removed', 'messageFadeOut');
    message.classList.toggle('tournament-story', app.Managers.competitiveModeManager.isTournament);
    showing.add(() => setShown(message, false));
    showing.after(STREAM_GOAL_MESSAGE_SHOW_TIME, () => message.classList.add('messageFadeOut'));
    showing.after(STREAM_GOAL_MESSAGE_SHOW_TIME + MESSAGE_FADE_MS, this.endMessage);
  }
}
