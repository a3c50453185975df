/** The shortest user name; at exactly this length it may not end in white space. */
export const USERNAME_MIN_LIMIT = 2;
export const USERNAME_MAX_LIMIT = 20;
export const MAX_CODE_LENGTH = 64;

/** Nothing reads it: the game server keeps the memories. */
export const MEMORY_MAX_COUNT = 12;
/** Memories shown over a story. */
export const HUD_MEMORIES_LIMIT = 4;

/** Nothing reads it: each group of tags brings its own minimum. */
export const MIN_USER_HASHTAGS = 1;

/** Books a page of the following feed and of the main feed. */
export const FOLLOWING_STORIES_TO_FETCH = 5;
export const RECOMMENDER_STORIES_TO_FETCH = 3;
/** Hours for which a book counts as new or updated. */
export const STORY_LABEL_TIME = 120;

export const DEFAULT_VOLUME_LEVEL = 100;
/** Cheers on screen; further ones queue. */
export const CHEER_ITEM_SHOW_LIMIT_AT_ONCE = 3;

/** Width to height of a meme. */
export const SNAPSHOT_ASPECT_RATIO = 3 / 4;
/** Sides of an upright cover as multiples of each other. */
export const PORTRAIT_RATIO_HEIGHT = 1.36;
export const PORTRAIT_RATIO_WIDTH = 0.73;

/** A cropped profile picture: pixels, compression (1 on, 0 off), its quality, aimed kB and how closely. */
export const PFP_WIDTH = 512;
export const PFP_HEIGHT = 512;
export const PFP_MODE = 1;
export const PFP_QUALTY = 0.92;
export const PFP_FILESIZE = 60;
export const PFP_ACCURACY = 0.9;
