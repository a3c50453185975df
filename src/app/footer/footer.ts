import type { EngineEvent } from '../../../contracts/engine/accounts';
import { FooterButton } from '../../config/enumerations';
import { setMarkup } from '../../core/markup';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { app } from '../registry';
import { FOOTER_BUTTONS, footer } from './footer.template';
import { SeenIds } from './seen-ids';
import './footer.css';

declare module '../registry' {
  interface App {
    footer: Footer;
    /** The story engine's running events, once they are known. */
    engineEvents?: EngineEvent[];
  }
}

const TAP_GUARD = 100;

const isRunning = ({ active, startTime, endTime }: EngineEvent, now = Date.now()) =>
  active && new Date(startTime).getTime() <= now && new Date(endTime).getTime() >= now;

/** The bar at the bottom. It names the place that a tap asks for; the root view opens it. */
export class Footer extends EventTarget {
  private readonly container = document.getElementById('footer-container') as HTMLElement;
  /** When the finger came whose tap counted last. A busy page hears several taps at the same time. */
  private lastTap = Number.NEGATIVE_INFINITY;
  /** The place in front. */
  private place: string = FooterButton.Home;
  private readonly seenEvents = new SeenIds('eventIdsSeen');
  private readonly seenGoals = new SeenIds('dailyGoalsSeen');

  constructor() {
    super();
    setMarkup(this.container, footer());
    this.container.addEventListener('click', event => this.tap(event));
    this.activateButton(FooterButton.Home);
    this.unlockButtons(false);
  }

  /** A name without a button leaves no button active. */
  activateButton(name: string) {
    this.place = name;
    this.mark(name);
  }

  /** Marks the place that is about to open. Until it has, the one in front can still be tapped. */
  expect(name: string) {
    this.mark(name);
    if (!this.isLocked) this.unlockButtons(true);
  }

  /** The expected place didn't come. */
  keepPlace() {
    this.mark(this.place);
    if (!this.isLocked) this.unlockButtons(true, true);
  }

  private mark(name: string) {
    this.deactivateButtons();
    const button = this.button(name);
    button?.classList.add('is-active');
    button?.setAttribute('aria-current', 'page');
    const indicator = button?.querySelector<HTMLElement>('.footer__indicator');
    if (indicator) indicator.hidden = false;
  }

  setActiveButtonInactive() {
    this.deactivateButtons();
  }

  deactivateButtons() {
    for (const button of this.buttons) {
      button.classList.remove('is-active');
      button.removeAttribute('aria-current');
      (button.querySelector('.footer__indicator') as HTMLElement).hidden = true;
    }
  }

  /** The button of the current place stays disabled unless `keepEnabled`. */
  unlockButtons(isUnlocked: boolean, keepEnabled = false) {
    for (const button of this.buttons) button.disabled = !isUnlocked;
    (this.container.querySelector('.footer-overlay') as HTMLElement).hidden = isUnlocked;
    if (isUnlocked && !keepEnabled && this.activeButton) this.activeButton.disabled = true;
  }

  get isShown() {
    return !this.container.hidden;
  }

  show(isShown: boolean) {
    this.container.hidden = !isShown;
  }

  /** Takes the bar out of the layout, whether it is shown or not. */
  remove(isRemoved: boolean) {
    this.container.classList.toggle('removed', isRemoved);
  }

  /** Draws attention to the rewards while something there waits for the player. */
  async checkForWiggle() {
    const hasNewEvents = await this.checkEvents();
    const goals = app.dailyGoalsManager;
    const hasNews = goals.isActive && (this.hasUnseenGoal() || goals.isWaitingToClaimReward);
    this.setRewardsButtonWiggle(hasNewEvents || hasNews);
  }

  setRewardsButtonWiggle(isOn: boolean) {
    (this.container.querySelector('.daily-goals-hud-badge') as HTMLElement).hidden = !isOn;
    this.icon(FooterButton.Rewards).classList.toggle('footer__icon_wiggle', isOn);
  }

  startScheduleAnimation() {
    this.icon(FooterButton.Schedule).classList.add('footer__icon_pulse');
  }

  stopScheduleAnimation() {
    this.icon(FooterButton.Schedule).classList.remove('footer__icon_pulse');
  }

  private get buttons() {
    return this.container.querySelectorAll<HTMLButtonElement>('.footer__button');
  }

  private get isLocked() {
    return !(this.container.querySelector('.footer-overlay') as HTMLElement).hidden;
  }

  private get activeButton() {
    return this.container.querySelector<HTMLButtonElement>('.footer__button.is-active');
  }

  private button(name: string) {
    return [...this.buttons].find(({ id }) => id === name);
  }

  private icon(name: string) {
    return this.container.querySelector(`.footer-${name}-icon`) as HTMLElement;
  }

  private tap({ target, timeStamp }: MouseEvent) {
    const button = (target as Element).closest<HTMLButtonElement>('.footer__button');
    if (!button || timeStamp - this.lastTap < TAP_GUARD) return;
    this.lastTap = timeStamp;
    closeAllModals();
    this.dispatchEvent(new CustomEvent('footer-button-clicked', { detail: button.id }));
    const event = FOOTER_BUTTONS.find(({ name }) => name === button.id)?.event;
    if (event) app.Managers.analytics.logEvent(event);
  }

  /** Whether there are running events that the player hasn't seen. Fails when they can't be loaded. */
  private async checkEvents() {
    const { events } = await app.Managers.engineService.loadEvents();
    const running = events
      .filter(event => isRunning(event))
      .sort((one, other) => (one.priority && other.priority ? other.priority - one.priority : 0));
    app.engineEvents = running;
    const seen = this.seenEvents.read();
    return running.some(({ id }) => !seen.includes(id));
  }

  private hasUnseenGoal() {
    const id = app.dailyGoalsManager.userProgress?.id;
    if (!id || this.seenGoals.read().includes(id)) return false;
    const isOnRewards = document.querySelector('.rewards-screen.is-active') !== null;
    if (isOnRewards) this.seenGoals.add(id);
    return !isOnRewards;
  }
}
