import { IS_LOCAL } from './environments';

/** The developer menu, the debug tools and test hooks. */
export const DEVELOPER_MODE: boolean = import.meta.env?.VITE_DEVELOPER_MODE === 'true';
/** The stage shows its frame rate, resolution and cache. */
export const RENDERER_DEVELOPER_MODE: boolean = false;
/** Developer builds block the context menu outside text fields. */
export const DISABLE_CONTEXT_MENU: boolean = false;
/** The on-screen log and the hidden tap area that opens it. */
export const ALLOW_DEBUG_VIEW: boolean = import.meta.env?.VITE_ALLOW_DEBUG_VIEW === 'true';
/** Developer builds check for updates too. */
export const ALLOW_DEV_APP_UPDATE_CHECKS: boolean = false;
/** Nothing reads it. */
export const PRINT_GET_STORY_LIST_ORDER: boolean = false;
/** Nothing reads it: the developer menu has no row for investor mode. */
export const HIDE_INVESTOR_MODE_BUTTON: boolean = true;
/** Investor mode keeps every row of the developer menu. */
export const INVESTOR_DEVELOPER_MODE: boolean = false;

/** Asks the game server for updates, not the phone's store. */
export const ENABLE_UPDATER: boolean = false;
export const UPDATE_WITH_NATIVE_PROMPTS: boolean = true;

/** The account must be verified before anything is synced. */
export const REQUIRE_VERIFICATION: boolean = true;
/** Nothing reads these two: verification is the same for everybody. */
export const PRIVATE_BETA: boolean = false;
export const VERIFY_TOKEN: boolean = false;

/** Nothing reads it: the first run has no story of its own. */
export const ENABLE_FTUE_STORY: boolean = false;
/** Answers of the first-run story have prices. */
export const ALLOW_FTUE_MONETIZATION: boolean = false;
/** A promotion between the first-run tutorial and the main screen. */
export const SHOW_POST_FTUE_SCREEN: boolean = false;
export const SHOW_EVENTS_PROMO: boolean = true;
export const SHOW_MULTIPLAYER_PROMO: boolean = false;

export const HIDE_TRAITS: boolean = true;
export const DISABLE_HEARTS: boolean = false;
export const DISABLE_COFFEE: boolean = true;
export const DISABLE_IAP: boolean = false;
/** Nothing reads it: avatar items are shown and sold at their full price. */
export const ALLOW_DISCOUNTS: boolean = false;

/** Books of the style "mirevale" are letterboxed. */
export const IS_LETTERBOX_FOR_MIREVALE_ACTIVE: boolean = true;
/** Nothing reads it: a filtered list keeps the server's order. */
export const IP_PAGE_CLICKED_STORY_FIRST: boolean = false;
/** Stories are written in the app itself, not on the web. */
export const ENABLE_CREATION_TOOLS: boolean = IS_LOCAL;
/** Off, each look-up asks again, so a new picture shows at once. */
export const PROFILE_PIC_CACHE_ENABLED: boolean = false;
/** A failed camera and microphone request counts as granted. */
export const IGNORE_VIDEO_PERMISSION: boolean = false;

/** From here on: defaults of experiments and remote entries. Readers ask there first. */
export const MAIN_SCREEN: 'showcase' | 'discovery' = 'showcase';
export const DEFAULT_SUGGESTED_CONTENT_STORY_PATH: 'fyp' | 'story' = 'fyp';
export const DEFAULT_VALUE_PROP_UI: 'value_prop_a' | 'value_prop_b' = 'value_prop_a';
export const CREATE_ACCOUNT_FOLLOW_CREATORS: 'manual_follow' | 'auto_follow' = 'manual_follow';
export const PLAY_SCREEN_TAB: 'for_you' | 'following' = 'for_you';
export const SHOW_DAILY_GOALS_NEW_USERS: string = 'hide_daily_goals';
export const SHOW_DAILY_GOALS_EXISTING_USERS: string = 'hide_daily_goals';
export const IAP_SORT_ORDER: string = 'order_a';
export const IAP_ITEMS_GROUP: string = 'control';
export const LANDING_PAGE_SUGGESTED_CONTENT_VS_ACCOUNT_SETUP: 'suggested_content' | 'account_setup' =
  'suggested_content';
export const REPLAY_BUTTON_VISIBILITY: 'replay_fade' | 'replay_hidden' | 'replay_persistent' = 'replay_fade';
export const FUN_MODE_SAVE_POINTS: 'remote' | 'local' = 'remote';
export const REWARDS_SCREEN_DEFAULT_TAB: 'events' | 'giveaways' = 'events';
export const DEFAULT_AVATAR_NAME = 'Alex';

/** When a start counts as slow, and what the error screen then says. */
export const BANDWIDTH_ERROR_CONFIG = {
  threshold: 10_000,
  title: { noNetwork: 'No internet connection', slowNetwork: 'Slow Connection Detected' },
  message: {
    noNetwork: 'Please check your internet settings and try again.',
    slowNetwork: 'Please switch to a faster internet connection for optimal performance.',
  },
};

/** Always shown with the verified badge; nobody unless a setting names them. */
export const TEMP_VERIFIED_AUTHOR_ID = Number(import.meta.env?.VITE_VERIFIED_AUTHOR_ID) || undefined;
/** A book that is shared under its publisher's name. */
export const PARTNER_FEST_BOOK_ID = '00000000-0000-4000-8000-000000000000';
export const PARTNER_FEST_AUTHOR_NAME = 'Partner Fest';
