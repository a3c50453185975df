/** Milliseconds, unless a name or comment says otherwise. */

/** Cooldown of the double-tap guard. */
export const BUTTON_CLICK_DELAY = 750;
/** The two taps of an impatient finger are at most this far apart. */
export const DOUBLE_TAP_MS = 500;
/** Least time between two taps that move a story on. */
export const CLICK_DELAY_NORMAL = 500;
export const CLICK_DELAY_QUICK = 50;
export const EMOJI_CLICK_DELAY = 500;

/** Delay of the late part of start-up. */
export const DELAYED_INIT_TIMER = 5000;
export const START_CLEANUP_TIMEOUT_TIME_MS = 1000;
export const LOADING_CHARACTER_TEXT_DISPLAY_DELAY = 1000;

/** Pauses after typing. */
export const AVATAR_NICKNAME_CHECK_TYPE_DELAY = 500;
export const DISCOVER_SEARCH_DELAY = 500;

/** After this a report or flag service that hangs gives its connection back to the app. */
export const REPORTING_PATIENCE = 10_000;

/** How long the results of a vote stay. */
export const CHOICE_POINT_DELAY = 3000;
export const FAST_MULTIPLAYER_CHOICE_POINT_DELAY = 1500;
/** A timed room advances after this; the short one for under 50 characters, the long one for over 110. */
export const AUTO_PROGRESS_DELAY = 5000;
export const AUTO_PROGRESS_DELAY_SHORT = 3000;
export const AUTO_PROGRESS_DELAY_LONG = 6000;
export const FAST_MULTIPLAYER_AUTO_PROGRESS_DELAY = 500;
export const MULTIPLAYER_START_COUNTDOWN_TIMER = 6000;
export const MULTIPLAYER_HEARTBEAT = 60_000;
/** Seconds of pause after which a live story restarts on resume. */
export const MULTIPLAYER_ONRESUME_RESTART_TRESHOLD = 5;

/** Least time between two toggles. */
export const MULTIPLAYER_VIDEO_MUTE_COOLDOWN = 1000;
export const MULTIPLAYER_AUDIO_MUTE_COOLDOWN = 1000;
/** The button that resets the audio appears after this. */
export const AUDIO_RESET_COOLDOWN = 5000;

export const CHEER_ITEM_SHOW_DURATION = 3000;
export const CHEER_DELAY_BETWEEN_CHEERS = 1000;
export const STREAM_GOAL_MESSAGE_SHOW_TIME = 20_000;
/** Nothing reads it. */
export const STREAM_GOAL_CHEER_ITEM_SHOW_DURATION = 7000;

/** Story and favourite counts are asked again after this, the client configuration at most once in it. */
export const CACHED_STAT_COUNT_REFRESH_TIME = 60_000;
export const CACHED_CONFIG_TIME = 30_000;

export const FYP_SCROLL_INDICATOR_TIMER = 4000;
/** A switch of the notification settings stays busy at least this long. */
export const NOTIFICATION_SETTINGS_SAVE_DELAY = 1500;

/** Waits between two readings of the live sessions; the last one repeats, a resume starts over. */
export const MULTIPLAYER_LIVES_LIST_POLL_INTERVALS: readonly number[] = [1000, 4000, 8000, 12_000, 15_000];

/** A request that a reader may be waiting for counts as unanswered after this. */
export const REQUEST_PATIENCE = 15_000;
/** An answer's payment gets less, which leaves time to see from the balance what became of it. */
export const PAYMENT_PATIENCE = 10_000;
