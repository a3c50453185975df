/*
 * Builds the bar's element from a template and connects its buttons, counters and hints to
 * whatever screen holds it. The screen constructs the panel, runs one of the two init methods, and
 * registers callbacks that are looked up at the moment of a tap, so they may be set or replaced at
 * any time. Hosting, progress, replay and fading live in helper objects that share the panel's
 * element and one scope. In the single-player mode the fade calls back into the panel, which then
 * switches classes on the parts.
 */
import { app } from '../../app/registry';
import { StatsigVariables } from '../../config/statsig-variables';
import { createElement } from '../../core/markup';
import { Scope } from '../../core/scope';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { HostBlock } from './host-block';
import { HudFade } from './hud-fade';
import { MyProgressButton } from './my-progress-button';
import { ReplayButton } from './replay-button';
import { startRewardsIcon } from './rewards-icon';
import { storyTopPanel } from './story-top-panel.template';
import type { TopPanel, TopPanelHost } from './top-panel';
import '../../core/ui/controls.css';
import './story-top-panel.css';

type Callback = () => unknown;

/**
 * Parts that fade as one group. The replay button is left out because it has a say of its own in
 * whether it fades.
 */
const FADING = [
  'story-top-panel-back-button-container',
  'story-top-panel-buttons-share',
  'story-top-panel-buttons-edit',
  'story-top-panel-rewards-icon',
];
const HIDDEN = 'single-player-hud-hidden';

/** The bar across the top of a story, a lobby or a leaderboard. It starts in one of two modes, and keeps it. */
export class StoryTopPanel implements TopPanel {
  readonly el = createElement(storyTopPanel);
  /** Screens write the role and the collected cheers themselves. */
  readonly part = partsOf(this.el);
  /**
   * Must stay above the fade, whose initializer already reads it: fields are set up in the order
   * they are written.
   */
  private readonly scope = new Scope();
  private readonly fade = new HudFade(this.scope, isVisible =>
    this.changeSinglePlayerHudVisibility(isVisible),
  );
  private readonly hostBlock: HostBlock;
  private readonly myProgress: MyProgressButton;
  private readonly replay: ReplayButton;
  /**
   * An entry that is not set makes its tap do nothing, hence the optional calls.
   */
  private callbacks: Partial<Record<'share' | 'back' | 'moderation' | 'storyCount', Callback>> = {};
  private isMultiplayer = false;

  constructor(parentView: TopPanelHost) {
    const { el, scope, part } = this;
    this.hostBlock = new HostBlock(el, parentView.live.room, scope);
    this.myProgress = new MyProgressButton(part('story-top-panel-my-progress-container'), parentView, scope);
    // Comes last because it takes the progress button built just before.
    this.replay = new ReplayButton(el, parentView, scope, this.fade, this.myProgress);
  }

  initSingleplayer() {
    const { part, scope } = this;
    part('story-top-panel-background').classList.add('single-player');
    part('story-top-panel-watermark').classList.add('story-top-panel-watermark-single-player');
    part('story-top-panel-hud-item-balances').classList.add(
      'story-top-panel-hud-item-balances-single-player',
    );
    setShown(part('episode-share-button'), true);
    // Not awaited, so the listeners below are attached in the same turn.
    void this.replay.start();
    this.attachListeners();
    scope.listen(part('show-single-player-hud-click-area'), 'click', () => this.fade.show());
    // Brings the faded bar back for someone moving by keyboard. Unlike focus, focusin bubbles, so
    // one listener on the root covers the parts inside it.
    scope.listen(this.el, 'focusin', ({ target }) => target.matches(':focus-visible') && this.fade.show());
    startRewardsIcon(part('story-top-panel-rewards-icon'), scope);
    this.setMyProgressVisibility();
    this.setHudMemoriesVisibility();
    this.toggleSinglePlayerHudItemBalancesVisibility(false);
    this.startFadeOutTimer();
  }

  /**
   * Everything before the await runs at once, so the bar already responds while the share flag is
   * being looked up.
   */
  async initMultiplayer(withVideoTooltip = true) {
    this.isMultiplayer = true;
    this.el.classList.add('story-top-panel--live');
    this.part('story-back-button').ariaLabel = 'Leave the session';
    if (withVideoTooltip) this.createVideoHostToolTip();
    this.hostBlock.start();
    setShown(this.replay.el, false);
    this.myProgress.followRoom(() => this.callbacks.back?.());
    this.setMyProgressVisibility();
    this.attachListeners();
    const { statsigManager } = app.Managers;
    // A failed lookup counts as false and leaves the share button hidden.
    const canShare = await statsigManager.get(StatsigVariables.ShowWebClientShareButton).catch(() => false);
    setShown(this.part('stream-share-button'), canShare === true);
  }

  destroy() {
    this.scope.end();
    this.clearCallbacks();
    this.el.remove();
  }

  /** In a room the button shows a spinner until a returned promise has settled. */
  setOnClickShare(callback: Callback) {
    this.callbacks.share = callback;
  }

  setOnClickBack(callback: Callback) {
    this.callbacks.back = callback;
  }

  /**
   * Registering the callback is also what reveals the button.
   */
  setOnClickModeration(callback: Callback) {
    this.callbacks.moderation = callback;
    setShown(this.part('moderation-button'), true);
  }

  setOnClickStoryCount(callback: Callback) {
    this.callbacks.storyCount = callback;
  }

  clearCallbacks() {
    this.callbacks = {};
  }

  toggleClickBackTouch(takesTaps: boolean) {
    this.part('story-back-button').classList.toggle('noTouch', !takesTaps);
  }

  /** True hides the back arrow. */
  toggleClickBackVisibility(isHidden: boolean) {
    setShown(this.part('story-back-button'), !isHidden);
  }

  changeMultiplayerHudVisibility(isVisible = false) {
    for (const name of ['host-picture-wrapper', 'host-description-wrapper', 'story-player-count-container']) {
      setShown(this.part(name), isVisible);
    }
    // Hints end together with the parts hidden above; showing those parts again does not restart
    // them here.
    if (!isVisible) this.hostBlock.endHints();
  }

  changeHudItemBalancesVisibility(isVisible = false) {
    setShown(this.part('story-top-panel-hud-item-balances'), isVisible);
  }

  toggleSinglePlayerHudItemBalancesVisibility(isVisible = false) {
    const balances = this.part('story-top-panel-hud-item-balances');
    // Undoes an earlier changeHudItemBalancesVisibility(false). Hiding skips this step and relies
    // on the class.
    if (isVisible) setShown(balances, true);
    balances.classList.toggle('story-top-panel-hud-item-balances-single-player-hidden', !isVisible);
    // Keeps the balances out of reach of taps and focus while the class hides them.
    balances.toggleAttribute('inert', !isVisible);
  }

  updatePlayerCount(count = 0) {
    this.part('story-player-count').textContent = String(count);
  }

  updateHost() {
    return this.hostBlock.updateHost();
  }

  hideCheerHeartsPanel() {
    setShown(this.part('cheering-hearts-collected'), false);
  }

  createVideoHostToolTip() {
    this.hostBlock.createVideoHostToolTip();
  }

  createReplayToolTip(choiceCount: number) {
    this.replay.createReplayToolTip(choiceCount);
  }

  onClickReplay() {
    this.replay.onClickReplay();
  }

  startFadeOutTimer() {
    // In a room this call does nothing, so the bar stays up.
    if (!this.isMultiplayer) this.fade.startFadeOutTimer();
  }

  startFadeInTimer() {
    this.fade.startFadeInTimer();
  }

  setMyProgressVisibility() {
    this.myProgress.setMyProgressVisibility();
  }

  setHudMemoriesVisibility() {
    this.myProgress.setHudMemoriesVisibility();
  }

  updateHudMemory(key: string, value: unknown) {
    this.myProgress.updateHudMemory(key, value);
  }

  /**
   * Run once per panel: a second run would add a second set of listeners, and one tap on back
   * would call its callback twice.
   */
  private attachListeners() {
    const { part, scope } = this;
    const onTap = (name: string, action: Callback) => scope.listen(part(name), 'click', action);
    onTap('episode-share-button', () => this.onClickShare());
    onTap('stream-share-button', () => this.onClickShare());
    onTap('story-back-button', () => this.callbacks.back?.());
    onTap('moderation-button', () => this.callbacks.moderation?.());
    const count = part('story-player-count-container');
    // A double tap would close the list again.
    const toggleAudience = async () => {
      this.hostBlock.endAudienceHint();
      this.callbacks.storyCount?.();
    };
    scope.listen(count, 'click', () => void whileLocked(count, toggleAudience));
    // The area comes back when the bar fades out.
    setShown(part('show-single-player-hud-click-area'), false);

    const showHearts = () => {
      part('user-heart-amount').textContent = app.hearts.text;
    };
    scope.listen(window, 'heartsbalanceupdated', showHearts);
    // The event reports later changes, so the first amount is written by hand.
    showHearts();
  }

  private async onClickShare() {
    // Both share buttons use this one element's class as their lock, so a tap on either is ignored
    // while a share is pending.
    const { classList } = this.part('stream-share-button');
    if (classList.contains('loading')) return;
    classList.add('loading');
    // Whoever shares tells the reader of a failure.
    await Promise.allSettled([this.callbacks.share?.()]);
    // Also reached after a rejected promise, because allSettled does not reject. With no callback
    // set it follows almost at once.
    classList.remove('loading');
  }

  private changeSinglePlayerHudVisibility(isVisible: boolean) {
    for (const name of FADING) this.part(name).classList.toggle(HIDDEN, !isVisible);
    // With isVisible false, the class is added if the button fades and removed if not; with true,
    // it is removed either way.
    this.replay.el.classList.toggle(HIDDEN, !isVisible && this.replay.fades);
    // While the bar is hidden, this area catches the tap that shows it again.
    setShown(this.part('show-single-player-hud-click-area'), !isVisible);
  }
}
