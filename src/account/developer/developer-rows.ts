/*
 * Describes the buttons of the developer menu as data: a label and what a tap does. DeveloperMenu
 * makes a button from each row and asks for the labels again once a tap's promise has settled,
 * which is how a flipped switch shows its new value. Switches write straight to the shared runtime
 * object, and some add a step that brings the screen into line.
 */
import { app } from '../../app/registry';
import { runtime } from '../../config/runtime';
import { getRandomInt } from '../../core/data/random';
import { countdown, sleep } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { setShown } from '../../core/ui/parts';
import { AvailableBugTrackingStates } from '../../device/bug-tracking/bug-tracking-service';
import { norvanStorage } from '../../storage/norvan-storage';
import { startSignOut } from '../links/sign-out';

export interface DeveloperRow {
  /**
   * A function is called at each relabelling, so use one where the text depends on state.
   */
  label: string | (() => string);
  /**
   * May return a promise; the menu waits for it before relabelling and logs a rejection.
   */
  tap(button: HTMLButtonElement): unknown;
  /** Hidden from investors. */
  isInternal?: boolean;
}

/**
 * The names of the boolean entries in runtime. Others map to never, which drops out of the union,
 * so flip can't be handed a flag that isn't a boolean.
 */
type Switch = {
  [Name in keyof typeof runtime]: (typeof runtime)[Name] extends boolean ? Name : never;
}[keyof typeof runtime];

const { DEFAULT, FORCE_ENABLED, FORCE_DISABLED_VERBOSE } = AvailableBugTrackingStates;
const ERROR_SERVICE = 'Sentry';
const NOTIFICATION_PAUSE = 15_000;

/**
 * Looked up at each call, so building the rows when the module loads touches no manager.
 */
const server = () => app.Managers.serverGateway;
const tracker = () => app.Managers.bugTracking;
const row = (label: DeveloperRow['label'], tap: DeveloperRow['tap']): DeveloperRow => ({ label, tap });
const internal = (...rows: DeveloperRow[]) => rows.map(one => ({ ...one, isInternal: true }));

const flip = (name: string, flag: Switch, then?: () => void) =>
  row(
    () => `${name}: ${runtime[flag] ? 'True' : 'False'}`,
    () => {
      // The flag changes first, so the follow-up step already reads the new value.
      runtime[flag] = !runtime[flag];
      then?.();
    },
  );

/**
 * No tracker and a state that is still undefined read differently, as Default and Pending. The
 * default state also tells whether tracking is active now, as in Default [On].
 */
function trackerState() {
  const bugs = tracker();
  if (!bugs) return 'Default';
  const state = bugs.trackingState;
  if (state === undefined) return 'Pending...';
  if (state === DEFAULT) return `Default [${bugs.isActive ? 'On' : 'Off'}]`;
  if (state === FORCE_ENABLED) return 'Force On';
  return state === FORCE_DISABLED_VERBOSE ? 'Force Off' : 'Default';
}

function stepTracker() {
  const bugs = tracker();
  if (!bugs) return;
  // Goes from default to forced on, to forced off and back to default. An undefined state also
  // goes to default.
  if (bugs.trackingState === DEFAULT) bugs.trackingState = FORCE_ENABLED;
  else bugs.trackingState = bugs.trackingState === FORCE_ENABLED ? FORCE_DISABLED_VERBOSE : DEFAULT;
}

export const DEVELOPER_ROWS: DeveloperRow[] = [
  row('Reset User', async () => {
    // If this screen fails to show, nothing is cleared. The reload comes last, so the page starts
    // again on cleared storage.
    await app.getInstance().showDiscoveryNewScreen();
    norvanStorage.clear();
    location.reload();
  }),
  row('+ 500 Coins', () => app.coins.updateCoins(500)),
  row('+ 100 Hearts', () => app.hearts.setDevBalance(app.hearts.balance + 100)),
  ...internal(
    row('Zero Coins', () => app.coins.setBalance(0)),
    row('Zero Hearts', () => app.hearts.setDevBalance(0)),
    row('Clear Device Tag', async () => {
      await server().clearUserDeviceTag();
      showNotice('Device tag cleared');
    }),
    row('Reset Data Dump Flag', () => norvanStorage.resetDumpedDataFlag()),
    row('Reset Livestream Tooltip', () => norvanStorage.set('mpSeenTooltip', 0)),
  ),
  row('Daily Goals Uncompleted Task Notification', async button => {
    button.textContent = 'Notification will send in 10 seconds';
    button.disabled = true;
    // allSettled waits for both and doesn't reject, so the button comes back even when the
    // request's promise fails, and not before the pause is over. Until then relabelling skips the
    // disabled button and its message stays.
    await Promise.allSettled([server().sendDailyGoalsNotification(), sleep(NOTIFICATION_PAUSE)]);
    button.disabled = false;
  }),
  row('Logout - Skellan backend', startSignOut),
  ...internal(
    flip('Quick Click', 'QUICK_CLICK_ENABLED'),
    flip('Skip Story Steps', 'DEVELOPER_SKIP_STORY_STEPS'),
    {
      ...flip('', 'DISABLE_LOCKS', () => void app.getInstance().showMainScreen()),
      // Replaces the label from flip, because the flag has the opposite sense: true means that the
      // locks are disabled.
      label: () => `Story Locks ${runtime.DISABLE_LOCKS ? 'Disabled' : 'Enabled'}`,
    },
    flip('Show Continue Button', 'SHOW_CONTINUE_BUTTON', () => {
      // Buttons already on the page don't follow the flag by themselves, so they are shown or
      // hidden here.
      for (const button of document.querySelectorAll('.dev_continue_button')) {
        setShown(button, runtime.SHOW_CONTINUE_BUTTON);
      }
    }),
    flip('Play Multiplayer Alone', 'ALLOW_MULTIPLAYER_ALONE'),
    flip('Fast Multiplayer', 'FAST_MULTIPLAYER'),
    flip('Showcase Caching', 'USE_CACHED_STORY_LIST'),
    row('Daily Reward', () => server().sendUserDailyReward()),
    row('Mailbox Reward', () => server().sendUserMailReward({ hearts: getRandomInt(1, 6) })),
    flip('Show Last Episode', 'SHOW_LAST_CHAPTER'),
    flip('Show All Unreleased Episodes', 'SHOW_ALL_UNRELEASED_STORIES'),
    flip('Prefill Email Code', 'PREFILL_CODE'),
  ),
  flip('Renderer Mouse Events Enabled', 'RENDERER_MOUSE_EVENTS_ENABLED'),
  flip('Choice Memory Variables Show', 'CHOICE_MEMORY_VARIABLES_DISPLAYED'),
  flip('Choice Memory Buttons Debug Show', 'CHOICE_MEMORY_SHOW_HIDDEN_BUTTONS'),
  row(() => `${ERROR_SERVICE} ${trackerState()}`, stepTracker),
  row('Bug: Exception', () => {
    // Thrown from a plain function; an async one would turn it into a rejection, which the menu
    // catches and logs.
    throw new Error('Test Exception');
  }),
  row('Bug: Custom Message', () => tracker()?.captureMessage('Test Message')),
  row('Bug: Custom Error', () => tracker()?.captureException(new Error('Test BugTracking Error'))),
  row('Bug: 30s Delay', async () => {
    await countdown(30, left => console.log('[DEV]', left));
    tracker()?.captureMessage('Test Delayed Message');
  }),
  flip('Letterbox for all stories', 'IS_LETTERBOX_FOR_ALL_STORIES_ACTIVE'),
  flip('Competitive mode test', 'IS_COMPETITIVE_MODE_TEST'),
];

export const SOCIAL_ROWS: DeveloperRow[] = [
  row('Facebook Login', () => app.Managers.facebook.login()),
  row('Logout', () => app.Managers.facebook.logout()),
  row('Login Status', () => app.Managers.facebook.getLoginStatus()),
  row('Access Token', () => app.Managers.facebook.getAccessToken()),
  row('Friend Finder', () => app.Managers.facebook.openFriendFinder()),
];
