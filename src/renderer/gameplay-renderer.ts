import './typefaces.css';
import type { CharacterProperties } from '../../contracts/story-content';
import { Waiters } from '../core/timing/waiters';
import { CanvasStage } from './canvas/canvas-stage';
import { AnalyticsViewType, AvatarState, LetterboxRenderingType, SIDE } from './enumerations';
import { defineElements } from './overlay/define-elements';
import { GameplayClickArea } from './overlay/gameplay-click-area';
import { GameplayDropoffAnalytics } from './overlay/gameplay-dropoff-analytics';
import { GameplayTextBubble } from './overlay/gameplay-text-bubble';
import { GameplayTournamentInfo } from './overlay/gameplay-tournament-info';
import { GameplayTournamentInfoBadge } from './overlay/gameplay-tournament-info-badge';
import { createOverlay } from './overlay/overlay';
import { afterPaint } from './overlay/overlay-group';
import type {
  StepAnalytics,
  TextBubbleAnswer,
  TextBubbleBounds,
  TextBubbleDisplay,
  TextBubbleUpdate,
  TournamentAnswerResult,
  TournamentInfo,
  UpcomingTextBubble,
} from './records';
import type { GameplayRendererInitOptions } from './renderer-options';
import { GameplayScene } from './scene/gameplay-scene';

/** All that one `init` builds and one `destroy` ends. */
function buildGame(options: GameplayRendererInitOptions) {
  const { letterboxRenderingType, letterboxViewportSettings, avatarResolver, debug } = options;
  defineElements();
  const { width, height, ratio } = canvasSize(options);
  const stage = new CanvasStage({
    width,
    height,
    backgroundColor: options.backgroundColor ?? '#000000',
    targetFpsRate: options.targetFpsRate,
    forceSetTimeOut: options.forceSetTimeOut,
  });
  stage.canvas.style.cssText = `display: block; ${options.canvasStyle ?? 'width: 100%;'}`;
  const isLetterbox = letterboxRenderingType === LetterboxRenderingType.Letterbox;
  const scene = new GameplayScene(stage, {
    avatarResolver,
    debug,
    letterbox: isLetterbox ? letterboxViewportSettings : undefined,
    getDevicePixelRatio: options.getDevicePixelRatio ?? (() => ratio),
  });
  const overlay = createOverlay(options);
  overlay.layer.before(stage.canvas);
  return {
    stage,
    scene,
    overlay,
    clickArea: new GameplayClickArea(overlay),
    textBubble: new GameplayTextBubble(overlay),
    dropoffAnalytics: new GameplayDropoffAnalytics(overlay),
    tournament: new GameplayTournamentInfo(overlay),
    tournamentBadge: new GameplayTournamentInfoBadge(overlay),
  };
}

/** As dense as the screen, up to the limit in height, in the shape of the logical size. */
function canvasSize({
  width,
  height,
  maxHeightOfCanvas,
  alwaysRealDevicePixelRatio,
  getDevicePixelRatio,
}: GameplayRendererInitOptions) {
  const screenRatio = window.devicePixelRatio || 1;
  const wanted =
    maxHeightOfCanvas === undefined
      ? height * (getDevicePixelRatio?.() ?? screenRatio)
      : Math.min(maxHeightOfCanvas, height * (alwaysRealDevicePixelRatio ?? screenRatio));
  const canvasWidth = Math.floor((wanted * width) / height);
  return { width: canvasWidth, height: Math.floor(wanted), ratio: canvasWidth / width };
}

/**
 * The stage on which stories are played: a canvas with a place and two characters, and over it an overlay of
 * bubbles, answers and the tap area. `init` it, drive it, `destroy` it; calls that come after that change nothing.
 */
export class GameplayRenderer {
  private static instance: GameplayRenderer | undefined;
  private game: ReturnType<typeof buildGame> | undefined;
  private owner: object | undefined;
  private readonly ready = new Waiters<true>();

  /** The one stage of the app: no two stories are shown at a time. */
  static getInstance(): GameplayRenderer {
    GameplayRenderer.instance ??= new GameplayRenderer();
    return GameplayRenderer.instance;
  }

  private constructor() {
    console.log('GameplayRenderer instance created');
  }

  /** Ends the story that was on stage before. */
  init(options: GameplayRendererInitOptions, owner?: object) {
    this.destroy();
    this.owner = owner;
    this.game = buildGame(options);
    this.ready.open(true);
  }

  /** Destroys the stage, unless somebody else has taken it since that owner's `init`. */
  release(owner: object) {
    if (owner === this.owner) this.destroy();
  }

  destroy() {
    this.owner = undefined;
    if (!this.game) return;
    const { stage, scene, overlay } = this.game;
    this.game = undefined;
    this.ready.close();
    stage.destroy();
    scene.destroy();
    overlay.destroy();
  }

  waitUntilReady(): Promise<true> {
    return this.ready.when();
  }

  /** A sleeping stage draws nothing; the overlay stays as it is. */
  sleep() {
    this.game?.stage.sleep();
  }

  wake() {
    this.game?.stage.wake();
  }

  /** The scene with its sounds; undefined while there is no story on stage. */
  get mainScene(): GameplayScene | undefined {
    return this.game?.scene;
  }

  get domLayer(): HTMLElement | undefined {
    return this.game?.overlay.layer;
  }

  get stylesAlias() {
    return this.game?.overlay.stylesAlias;
  }

  get dialogueStyleFilter() {
    return this.game?.overlay.dialogueStyleFilter ?? null;
  }

  set dialogueStyleFilter(filter: string | null) {
    this.game?.textBubble.updateStyleFilter(filter);
  }

  get isMultiplayer() {
    return this.game?.overlay.isMultiplayer ?? false;
  }

  get isTournament() {
    return this.game?.overlay.isTournament ?? false;
  }

  /** Holds for what is shown from now on. */
  set isTournament(isTournament: boolean) {
    if (this.game) this.game.overlay.isTournament = isTournament;
  }

  updateStyleAlias(alias: string) {
    this.game?.textBubble.updateStylesAlias(alias);
  }

  /** Resolves when the picture shows, when a newer one took its place, or when it can't be had and the old one stays. */
  async setBackgroundImage(url: string): Promise<void> {
    await this.game?.scene.bg.setUrl(url);
  }

  /** Brings a place's picture closer that is needed soon. */
  preloadBackgroundImage(url: string) {
    this.game?.scene.preloadBackground(url);
  }

  /** Darkens the place for good; resolves when the curtain has fallen. */
  async showCurtainOverBackground(): Promise<void> {
    await this.game?.scene.showCurtainOverBackground();
  }

  /**
   * Shows a character. True: it stands on its side, or is sliding in. False: a newer request for either side took
   * over, or `stopAvatarLoading` was called; nothing was drawn.
   */
  async updateAvatar(
    properties: CharacterProperties,
    side: SIDE,
    immediate = false,
  ): Promise<boolean | undefined> {
    if (side === SIDE.CENTER) return undefined;
    return this.game?.scene.updateAvatar(side, properties, immediate) ?? false;
  }

  /** Characters are shown by `updateAvatar`; this only answers. */
  async showAvatar(side: SIDE, immediate = false) {
    return { side, immediate };
  }

  async hideAvatar(side: SIDE, immediate = false): Promise<void> {
    if (side !== SIDE.CENTER) this.game?.scene.avatarOn(side).hide(immediate);
  }

  stopAvatarLoading() {
    this.game?.scene.stopAvatarLoading();
  }

  /** Resolves when `updateAvatar` can show the character without delay. */
  async preloadAvatarResources(properties: CharacterProperties): Promise<void> {
    await this.game?.scene.preloadAvatar(properties);
  }

  get leftAvatarState(): AvatarState {
    return this.game?.scene.leftAvatar.state ?? AvatarState.Hidden;
  }

  get rightAvatarState(): AvatarState {
    return this.game?.scene.rightAvatar.state ?? AvatarState.Hidden;
  }

  get isLeftAvatarVisible() {
    return this.game?.scene.leftAvatar.isOnScreen ?? false;
  }

  get isRightAvatarVisible() {
    return this.game?.scene.rightAvatar.isOnScreen ?? false;
  }

  /** Whether that side's character is drawn at all, wherever it stands. */
  set leftAvatarEnabled(visible: boolean) {
    this.game?.scene.leftAvatar.place({ visible });
  }

  set rightAvatarEnabled(visible: boolean) {
    this.game?.scene.rightAvatar.place({ visible });
  }

  /** Takes the place of what was said before. */
  async displayTextBubble<Answer extends TextBubbleAnswer>(record: TextBubbleDisplay<Answer>): Promise<void> {
    this.game?.textBubble.display(record as unknown as TextBubbleDisplay);
    this.game?.clickArea.offerFocus();
  }

  /**
   * Builds the texts that may be shown next, as soon as the present one has been painted. The first that says the
   * same as the next `displayTextBubble` then shows without delay; the others are dropped.
   */
  prepareTextBubbles(records: UpcomingTextBubble[]) {
    this.game?.textBubble.prepare(records);
  }

  /**
   * Shows a prepared text before its step plays: `displayTextBubble` with the same record takes it over. True when
   * it has been painted, false when it isn't prepared.
   */
  async showPreparedTextBubble(record: UpcomingTextBubble): Promise<boolean> {
    // A page that nobody sees isn't painted.
    if (document.hidden || !this.game?.textBubble.showAhead(record)) return false;
    await new Promise<void>(afterPaint);
    return true;
  }

  async hideTextBubble(): Promise<void> {
    this.game?.textBubble.hide();
  }

  /** Takes the choice off the screen; anything else stays. */
  hideChoice() {
    if (this.game?.textBubble.choice) this.game.textBubble.hide();
  }

  /** Changes the choice on screen; ignored while something else is shown. */
  async updateTextBubble(update: TextBubbleUpdate): Promise<void> {
    this.game?.textBubble.updateBubbleData(update);
  }

  async updateTextBubbleTextOnly(text: string): Promise<void> {
    this.game?.textBubble.updateBubbleTextOnly(text);
  }

  /** By the buttons' order. */
  async updateChoiceButtonsTextOnly(texts: string[]): Promise<void> {
    this.game?.textBubble.choice?.updateChoiceTexts(texts);
  }

  /** Where the texts stand right now: an editor lays its text fields over them. */
  getTextBubbleBounds(): TextBubbleBounds | false {
    return this.game?.textBubble.getBoundsData() ?? false;
  }

  updateChoiceButtonsAnalytics(analytics: StepAnalytics) {
    this.game?.textBubble.choice?.updateChoiceAnalytics(analytics);
  }

  updateChoiceButtonsAnalyticsViewType(viewType: AnalyticsViewType) {
    for (const button of this.game?.textBubble.choice?.buttons ?? []) button.changeViewType(viewType);
  }

  hideChoiceButtonsAnalytics() {
    for (const button of this.game?.textBubble.choice?.buttons ?? []) button.hideAnalytics();
  }

  displayDropoffAnalytics(analytics: StepAnalytics, viewType: AnalyticsViewType = AnalyticsViewType.COUNTS) {
    this.game?.dropoffAnalytics.init(analytics, viewType);
  }

  hideDropoffAnalytics() {
    this.game?.dropoffAnalytics.uninit();
  }

  updateDropoffAnalyticsViewType(viewType: AnalyticsViewType) {
    this.game?.dropoffAnalytics.changeViewType(viewType);
  }

  updateAnalyticsViewType(viewType: AnalyticsViewType) {
    this.updateDropoffAnalyticsViewType(viewType);
    this.updateChoiceButtonsAnalyticsViewType(viewType);
  }

  /** Prepares the banner without showing it. */
  displayTournamentInfo() {
    this.game?.tournament.init();
  }

  updateTournamentInfo(info: TournamentInfo) {
    this.game?.tournament.updateInfo(info);
  }

  hideTournamentInfo() {
    this.game?.tournament.uninit();
  }

  updateTournamentSpectatorBadge(isShown = true, title?: string | null) {
    this.game?.tournamentBadge.updateSpectatorBadge(isShown, title);
  }

  hideTournamentSpectatorBadge() {
    this.game?.tournamentBadge.uninit();
  }

  updateTournamentChoiceButtons(results: TournamentAnswerResult[]) {
    this.game?.textBubble.choice?.setTournamentAnswersResults(results);
  }

  /** The one listener of the tap area. */
  setClickAreaCallback(callback: (side: SIDE) => void) {
    this.game?.clickArea.setClickCallback(callback);
  }

  /** The tap area starts disabled. */
  setClickAreaEnabled(enabled: boolean) {
    this.game?.clickArea.setEnabled(enabled);
  }

  enableClickArea() {
    this.setClickAreaEnabled(true);
  }

  disableClickArea() {
    this.setClickAreaEnabled(false);
  }
}
