import type { BookTagGroup } from '../../contracts/engine/catalogue';
import type { HashtagGroup } from '../../contracts/game-server/configuration';

/** What changes while the app runs. Nothing of it is stored: a restart brings these values back. */
export const runtime = {
  /** Off once a login was tried without a player id or a server id: the game server is asked no more. */
  useNorvanServer: true,

  /** From the build file, once the app has started. */
  BUILD_VERSION: '' as string | number,
  DATE_VERSION: '',

  /** The link service; off on a phone that has none. */
  BRANCHIO_ENABLED: true,
  /** Purchases are simulated; on in a desktop browser. */
  ENABLE_FAKE_STORE: false,

  /** Most categories that a player may pick; the client configuration replaces it. */
  MAX_USER_HASHTAGS: 20,
  HASHTAG_GROUP_DATA: null as Record<string, BookTagGroup> | null,
  HASHTAG_GROUPS: [] as HashtagGroup[],
  /** Tag title to label. */
  HASHTAG_LABELS: Object.create(null) as Record<string, string>,
  ALL_HASHTAGS: null as string[] | null,
  NSFW_HASHTAGS: null as string[] | null,
  /** Authors whose revenue split stays hidden. */
  HIDE_REVENUE_SPLIT_AUTHOR_IDS: [] as (number | string)[],

  // Switches of the developer menu.
  /** Answers that memories would hide are shown, marked. */
  CHOICE_MEMORY_SHOW_HIDDEN_BUTTONS: false,
  /** The story's variables are shown over the stage. */
  CHOICE_MEMORY_VARIABLES_DISPLAYED: false,
  /** A tap jumps to the last step of the branch. */
  DEVELOPER_SKIP_STORY_STEPS: false,
  QUICK_CLICK_ENABLED: false,
  SHOW_CONTINUE_BUTTON: false,
  /** The next episode offered is the one just played. */
  SHOW_LAST_CHAPTER: false,
  DISABLE_LOCKS: false,
  /** A room of one player counts as playable. */
  ALLOW_MULTIPLAYER_ALONE: false,
  FAST_MULTIPLAYER: false,
  /** Every room and every story is a tournament. */
  IS_COMPETITIVE_MODE_TEST: false,
  IS_LETTERBOX_FOR_ALL_STORIES_ACTIVE: false,
  RENDERER_MOUSE_EVENTS_ENABLED: false,
  /** The menu shows these three; nothing else reads them. */
  USE_CACHED_STORY_LIST: false,
  SHOW_ALL_UNRELEASED_STORIES: false,
  PREFILL_CODE: false,
  /** Demonstrations: every episode is released, nothing can be bought. */
  INVESTOR_MODE: false,
};

/** What readers see of a tag. */
export const tagLabel = (tag: string) => runtime.HASHTAG_LABELS[tag] ?? tag;

/** Runs right before the managers are created: the place where a build overwrites the values above. */
export function staticOverrides() {}
