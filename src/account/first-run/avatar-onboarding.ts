/*
 * Leads a newcomer through the first run and on to a story, a creator, an event or the main
 * screen. loadTutorial walks the table of steps by `tutorialIndex`. The login prompt halts the
 * walk until the reader has chosen; other steps check for an invitation and go on by themselves. A
 * choice comes back through a callback to goOnTo, which stores what should follow as `ending` and
 * resumes the walk. `ending` runs when no step is left.
 */
import type { BookId } from '../../../contracts/story-content';
import './first-run.css';
import { LoadingScreenManager } from '../../app/loaders/loading-screen-manager';
import { hasPendingLink } from '../../app/opening-link';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';
import { setDefaultAvatarForStory } from '../../avatar/player/default-avatar';
import { setFTUEChapter } from '../../catalog/set-ftue-chapter';
import { ACTIONS, STORY_STATE } from '../../config/enumerations';
import {
  CREATE_ACCOUNT_FOLLOW_CREATORS,
  DEFAULT_SUGGESTED_CONTENT_STORY_PATH,
  LANDING_PAGE_SUGGESTED_CONTENT_VS_ACCOUNT_SETUP,
} from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { avatar_tutorial_data_v2 } from '../../config/tables';
import { isUUID } from '../../core/data/is-uuid';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { html, setMarkup } from '../../core/markup';
import { getTutorialStep } from '../../core/rules/progression';
import type { Scope } from '../../core/scope';
import { sleep } from '../../core/timing/waits';
import { viewManager } from '../../core/ui/pages/view-manager';
import { norvanStorage } from '../../storage/norvan-storage';
import { saveAllHashtags } from '../hashtags/view-user-hashtags';
import { whenAccountIsSettled } from '../start/when-account-is-settled';
import { type FirstEpisode, findFirstEpisode, PickPreparation } from './pick-preparation';
import { SuggestedContent, type SuggestedPick } from './suggested-content';

/**
 * Pages that already put the choice to the reader; the prompt doesn't open a second one over them.
 */
const CHOICE_PAGES = '.suggestedcontent, .ftue-account-setup';
/**
 * Indices from 0 of steps that log no event. Index 1 does, as Avatar_Tutorial_Step_2.
 */
const UNLOGGED_STEPS = new Set([0, 2]);
const RELOAD_MS = 300;

/**
 * A failed read gives undefined, so callers fall back to their defaults and the first run goes on.
 */
const readFlag = (name: string) => app.Managers.statsigManager.get(name).catch(() => undefined);

/** Repeats a step that the first run can't do without; the reader hears of every failure. */
async function untilDone<Result>(step: () => Promise<Result>): Promise<Result> {
  // Only a success ends the loop. Waiting for the notice keeps failed tries from following each
  // other without a pause.
  for (;;) {
    try {
      return await step();
    } catch (error) {
      log.warn('[FTUE] A step failed.', error);
      await tellNetworkFailure();
    }
  }
}

async function becomeGuest() {
  // A new user gets a name before being marked as a guest, however many tries that takes.
  if (app.user.isNewUser()) await untilDone(() => app.user.generateDefaultName());
  norvanStorage.set('guest', true);
}

/** In one group of the experiment the server follows its suggested creators for the newcomer. */
async function joinFollowExperiment() {
  const type =
    (await readFlag(StatsigVariables.CreateAccountFollowCreators)) || CREATE_ACCOUNT_FOLLOW_CREATORS;
  norvanStorage.set('ftueFollowType', String(type));
  if (type !== 'auto_follow') return;
  // The server has done the following; the device then adds the same creators to its own list.
  const { creatorIds } = await app.Managers.serverGateway.autoFollowCreators();
  app.user.addMultipleLocalCreatorSubscriptions(creatorIds);
}

/** The first run: an account or a first pick, a pending invitation, then the reader's destination. */
export class AvatarOnboarding {
  tutorialIndex = 0;
  /**
   * Made by the first call of suggest. Paths that never suggest anything leave it undefined, hence
   * the optional access elsewhere.
   */
  private prepared: PickPreparation | undefined;
  /** Runs once after the last step; the reader's choice replaces it. */
  private ending: () => Promise<unknown> = () => {
    this.finishTutorial(false, { path: 'normal' });
    return this.showMainScreen();
  };

  /** A newer run takes the place of one that still waits for something. */
  private readonly choosing = new Latest();
  /** Once the newcomer has chosen, nothing asks them again. */
  private readonly endChoice: () => void;

  constructor(
    private readonly screen: { isTutorial: boolean },
    private readonly overlay: HTMLElement,
    /** Ends when the screen is left or drawn again. */
    private readonly scope: Scope,
  ) {
    // The event starts the prompt anew, and `choosing` makes a run that still waits stale. The
    // function returned by listen stops this.
    this.endChoice = scope.listen(window, 'first_run_asked', () => void this.tutorialStepLoginPrompt());
  }

  setupTutorial() {
    // Also after a reload in its middle, when the player's record is no longer new.
    app.user.isFirstAppSession = true;
    setMarkup(this.overlay, html`<div class="spinner" role="status" aria-label="Loading"></div>`);
    this.overlay.classList.remove('removed');
    this.tutorialIndex = 0;
    return this.loadTutorial();
  }

  nextTutorialStep() {
    // Records the step that is being left, so it must come before the index moves on.
    app.user.updateTutorialStep(getTutorialStep('avatar', this.tutorialIndex));
    this.tutorialIndex++;
    return this.loadTutorial();
  }

  private async loadTutorial(): Promise<unknown> {
    const step = avatar_tutorial_data_v2[this.tutorialIndex];
    // `step` is undefined past the end of the table. finishTutorial clears `isTutorial`, after
    // which no step can run either.
    if (!step || !this.screen.isTutorial) return this.ending();
    if (!UNLOGGED_STEPS.has(this.tutorialIndex)) {
      app.Managers.analytics.logEvent(`Avatar_Tutorial_Step_${this.tutorialIndex + 1}`);
    }
    app.debug?.log(`First run: step ${this.tutorialIndex + 1}`);
    if (step.type === STORY_STATE.LoginPrompt) return this.tutorialStepLoginPrompt();
    this.showSpinner(true);
    // A failed check is logged and doesn't stop the run, which goes on after 300 ms.
    await this.grantInvitation().catch(error => {
      log.warn('[FTUE] The invitation was not checked.', error);
      // A reload breaks the request off, too, and must not end the first run: its page won't see the end of this.
      return sleep(RELOAD_MS);
    });
    return this.nextTutorialStep();
  }

  private async tutorialStepLoginPrompt() {
    // The screen may be left, or a newer prompt may start, during any wait below. isOver is asked
    // after such waits, so that an outdated run doesn't open pages.
    const run = this.choosing.start();
    const isOver = () => this.scope.isEnded || run.isStale;
    await whenAccountIsSettled();
    if (isOver()) return;
    const loading = LoadingScreenManager.getInstance();
    loading.hideLoadingScreen();
    // A pending link outranks the choice: open pages are removed, and the null pick below leads to
    // the main screen.
    const isLinked = hasPendingLink();
    if (isLinked) viewManager._popAll();
    else if (viewManager._getPreviousView()?.matches(CHOICE_PAGES)) return;
    // The login may have shown that the reader finished on another device.
    if (app.user.isTutorialComplete('avatar')) return this.ending();
    if (isLinked) return this.suggestedContentCallback(null);
    if (await this.willStartStoryImmediately(isOver)) return;

    const landing =
      (await readFlag(StatsigVariables.LandingPageSuggestedContentVsAccountSetup)) ??
      LANDING_PAGE_SUGGESTED_CONTENT_VS_ACCOUNT_SETUP;
    if (isOver()) return;
    // Stays off until finishTutorial turns it on again.
    loading.setAutoProgress(false);
    if (landing !== 'account_setup')
      return this.suggest(choice => this.suggestedContentCallback(choice), true);
    // A reload came between the registration and the pick.
    if (app.user.isUserRegistered()) return this.accountSetupCallback(true);
    const { AccountSetUp } = await untilDone(() => import('../set-up/account-set-up'));
    void viewManager.push(AccountSetUp.sharedInstance, {
      formData: { form: 'createAccount', data: { state: 'nuf' } },
      isNuf: true,
      callback: isNewUserCreated => void this.accountSetupCallback(isNewUserCreated),
    });
  }

  private async willStartStoryImmediately(isOver: () => boolean): Promise<boolean> {
    const bookId = await readFlag(StatsigVariables.FtueLaunchStoryImmediately);
    // Only a UUID names a book to start with; any other value of the flag leads to the usual
    // choice.
    if (typeof bookId !== 'string' || !isUUID(bookId)) return false;
    const episode = await this.loadFirstEpisode(bookId, 'error FtueLaunchStoryImmediately');
    // Nothing has changed for the reader yet, so false lets the prompt go on. If the run is over,
    // the caller's next isOver test stops it.
    if (!episode || isOver()) return false;
    this.showSpinner(true);
    await becomeGuest();
    // Completion is part of the ending, so the remaining steps still run before the tutorial
    // counts as finished.
    await this.goOnTo(() => {
      this.finishTutorial(true, { path: 'skip_suggest_story', storyId: bookId });
      return this.startStory(bookId, episode);
    });
    return true;
  }

  /** Nothing when the book can't be loaded or has no episode. */
  private loadFirstEpisode(bookId: BookId, failure: string) {
    const loading = this.prepared?.firstEpisode(bookId) ?? findFirstEpisode(bookId);
    // `void` turns the logged failure into undefined, so callers test for an episode and needn't
    // catch anything.
    return loading.catch(error => void log.warn(failure, error));
  }

  private async suggestedContentCallback(choice: SuggestedPick | null) {
    // Called before the waits, so that an event during them can't bring the question back.
    this.endChoice();
    this.showSpinner(true);
    await this.prepared?.account;
    await becomeGuest();
    await this.goOnTo(() => this.processSuggestedContentItem(choice));
  }

  private accountSetupCallback(isNewUserCreated: boolean) {
    // Without a new account the walk simply goes on, to the default ending. With one, the reader
    // picks next, and becomeGuest is left out.
    if (!isNewUserCreated) return this.nextTutorialStep();
    this.suggest(choice => this.goOnTo(() => this.processSuggestedContentItem(choice)));
  }

  private suggest(onChoice: (choice: SuggestedPick | null) => unknown, isGuest = false) {
    // Kept when the prompt comes again, so the preparation isn't repeated. `isGuest` therefore
    // counts only in the first call.
    this.prepared ??= new PickPreparation(isGuest);
    const { prepared } = this;
    void viewManager.push(SuggestedContent.sharedInstance, {
      callback: onChoice,
      onOffer: item => prepared.offer(item),
    });
  }

  /** Runs the remaining steps while the daily goals load, then the ending. */
  private goOnTo(ending: () => Promise<unknown>) {
    this.endChoice();
    // Not awaited: the first run doesn't depend on the following, and a failure is only logged.
    joinFollowExperiment().catch(error => log.warn('[FTUE] Nobody was followed.', error));
    // An existing preparation supplies its own promise, which saves a second load of the goals.
    // The load runs beside the remaining steps, and the ending waits for both.
    const goals = this.prepared?.account ?? app.user.loadDailyGoals(true);
    this.ending = () => goals.then(ending);
    return this.nextTutorialStep();
  }

  private async grantInvitation() {
    // A link that has come since may have brought one.
    const early = hasPendingLink() ? undefined : await this.prepared?.invitation.catch(() => undefined);
    // An early answer stands even if it names no player. The server is asked again only when there
    // is no early answer, because it failed, was never requested or was set aside for a link.
    const { invitedPlayerId: playerId } =
      early ?? (await app.Managers.serverGateway.checkPendingInvite('ftue'));
    if (!playerId) return;
    app.Managers.analytics.logEvent('invite_found', { source: 'ftue', inviter_player_id: playerId });
    app.rewardCodes.queueItem({ type: 'invite', playerId });
    await app.rewardCodes.grantQueuedItems();
  }

  private async processSuggestedContentItem(choice: SuggestedPick | null) {
    const view = app.getInstance();
    switch (choice?.type) {
      case 'story': {
        const bookId = String(choice.id);
        // The tutorial counts as finished before the flag and the episode load, so a failure there
        // doesn't repeat it.
        this.finishTutorial(true, { path: 'suggest_story', storyId: bookId });
        const path =
          (await readFlag(StatsigVariables.SuggestedContentStoryPath)) ??
          DEFAULT_SUGGESTED_CONTENT_STORY_PATH;
        const episode =
          path === 'story' && (await this.loadFirstEpisode(bookId, '[FTUE] The pick did not load.'));
        // With another path, or an episode that didn't load, the showcase opens at the chosen book
        // instead.
        if (episode) return this.startStory(bookId, episode);
        return view.showShowcaseScreen({ storyId: bookId, action: ACTIONS.SkipCarousel });
      }
      case 'creator':
        this.finishTutorial(true, { path: 'suggest_creator', shared_player_id: choice.id });
        // Set before the main screen opens. Fields in `extra` come last and replace those above.
        app.branchRedirectData = {
          shared_player_id: String(choice.id),
          share_type: 'profile',
          ...choice.extra,
        };
        return this.showMainScreen();
      case 'stream':
        this.finishTutorial(true, { path: 'suggest_stream', eventId: choice.id });
        return view.showEventScheduleScreen({ eventId: choice.id, isFtue: true });
      default:
        this.finishTutorial(true, { path: 'normal' });
        return this.showMainScreen();
    }
  }

  /**
   * The chapter and the avatar are set up first, and the avatar is awaited, so the story opens
   * with both in place.
   */
  private async startStory(bookId: BookId, { id, characters }: FirstEpisode) {
    norvanStorage.set('ftue_avatar_name_popup_eligible', true);
    setFTUEChapter(id);
    app.prepareOpening(id);
    await setDefaultAvatarForStory(bookId, AVATAR_STYLES.TRANSPARENT, characters);
    await app.getInstance().showStoryScreen(id);
  }

  private showMainScreen() {
    const view = app.getInstance();
    // Takes the place of the 'showcase' route that finishTutorial has just set.
    view.router.replace('');
    return view.showMainScreen();
  }

  /**
   * `savesTags` is false only for the default ending, which runs when the reader was never offered
   * a pick.
   */
  private finishTutorial(savesTags: boolean, parameters: Record<string, unknown>) {
    if (savesTags) void saveAllHashtags();
    document.getElementById('dev-player-id')?.remove();
    this.screen.isTutorial = false;
    app.user.setTutorialComplete('avatar', true, parameters);
    LoadingScreenManager.getInstance().setAutoProgress(true);
    // Or a step back would open the closet.
    app.getInstance().router.replace('showcase');
  }

  private showSpinner(isShown: boolean) {
    this.overlay.classList.toggle('is-waiting', isShown);
  }
}
