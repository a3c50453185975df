/**
 * Pairs each table of constants with a type of the same name, so one import serves as value and as
 * type. `Values` derives the union from a table whose literals `as const` keeps: the type `SIDE`
 * is 'left' | 'right' | 'center'. An entry added to a table widens its type by itself.
 */
type Values<Table> = Table[keyof Table];

export const SIDE = { LEFT: 'left', RIGHT: 'right', CENTER: 'center' } as const;
export type SIDE = Values<typeof SIDE>;

export const COST_TYPE = { COIN: 'coin', HEART: 'heart', KEY: 'key', FREE: 'free' } as const;
export type COST_TYPE = Values<typeof COST_TYPE>;

export const ANSWER_TYPES = {
  EROTIC: 'erotic',
  ROMANTIC: 'romantic',
  ACTIVE: 'active',
  PASSIVE: 'passive',
  FTUE: 'ftue',
  MULTI: 'multi',
  FREE: 'free',
  PAID: 'paid',
} as const;
export type ANSWER_TYPES = Values<typeof ANSWER_TYPES>;

/** What an update of the shown choice brings. */
export const UPDATE_TYPE = {
  ANSWER_DATA: 1,
  ANSWER_SELECT: 2,
  DISABLE_BUTTONS: 3,
  VOTES_EXTRAS: 4,
  TRANSPARENT_BUTTONS: 5,
  COMMENTS_COUNT: 6,
} as const;
export type UPDATE_TYPE = Values<typeof UPDATE_TYPE>;

/**
 * COUNTS is 0 and so falsy: test for it by comparison, not by truth.
 */
export const AnalyticsViewType = { COUNTS: 0, PERCENTAGE: 1, HIDE: 2 } as const;
export type AnalyticsViewType = Values<typeof AnalyticsViewType>;

export const AvatarState = { Hidden: 0, Showing: 1, Shown: 2, Hiding: 3 } as const;
export type AvatarState = Values<typeof AvatarState>;

/** Looks of the overlay; a partner brand's books have one of their own. */
export const GameUIStyle = { Default: 'default', Mirevale: 'mirevale' } as const;
export type GameUIStyle = Values<typeof GameUIStyle>;

/**
 * The values are what callers pass, and their spelling differs from the keys: `timesUp` holds
 * 'TimesUp'.
 */
export const TournamentInfoType = {
  survivied: 'Survived',
  eliminated: 'Eliminated',
  timesUp: 'TimesUp',
} as const;
export type TournamentInfoType = Values<typeof TournamentInfoType>;

export const LetterboxRenderingType = { Standard: 'standard', Letterbox: 'letterbox' } as const;
export type LetterboxRenderingType = Values<typeof LetterboxRenderingType>;
