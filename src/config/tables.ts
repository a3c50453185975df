import { STORY_STATE } from './enumerations';

export const LEVEL_CAP = 10;

/** Experience at which each level is reached, from level 0 on. */
const LEVEL_THRESHOLDS = [0, 5, 200, 600, 1400, 3000, 6200, 12_600, 25_400, 51_000, 102_200];

export const LEVEL_DATA = LEVEL_THRESHOLDS.map((exp, level) => ({
  level,
  exp,
  /** Experience between the level before it and this one. */
  difference: exp - (LEVEL_THRESHOLDS[level - 1] ?? 0),
  /** Key slots added to `STARTING_TRAIT_KEY_MAX`. */
  keyMaxAdjustment: level,
  keySend: 1,
  /** Coins. Only a level with a reward shows the level-up panel. */
  rewardType: level ? 'hc' : null,
  rewardValue: level ? 2000 : 0,
}));
export type LevelRow = (typeof LEVEL_DATA)[number];

/** Experience for a choice: alone, in a room by the own vote, in a room by the others'. */
export const DEFAULT_CHOICE_PLAYER_XP = 5;
export const MULTIPLAYER_CHOICE_ACTIVE_XP = 5;
export const MULTIPLAYER_CHOICE_PASSIVE_XP = 3;

export const TRAIT = {
  kindness: 'kindness',
  creativity: 'creativity',
  ambition: 'ambition',
  curiosity: 'curiosity',
  loyalty: 'loyalty',
  humor: 'humor',
  independence: 'independence',
} as const;
export type TRAIT = keyof typeof TRAIT;

export const STARTING_TRAIT_KEYS: Readonly<Record<TRAIT, number>> = {
  kindness: 0,
  creativity: 0,
  ambition: 0,
  curiosity: 0,
  loyalty: 0,
  humor: 0,
  independence: 0,
};
/** Key slots before any level. */
export const STARTING_TRAIT_KEY_MAX = 4;

/** Nothing reads it: the table below ends there. */
export const TRAIT_LEVEL_CAP = 10;

/** Trait experience at which each level is complete, from level 1 on. */
const TRAIT_LEVEL_TOTALS = [120, 240, 500, 1000, 2000, 4000, 8000, 16_000, 32_000, 64_000];
const TRAIT_LEVEL_COLORS: Record<number, string> = { 2: '#8f93e6', 3: '#8fe6b0' };

export const TRAIT_LEVEL_DATA = TRAIT_LEVEL_TOTALS.map((totalXp, index) => ({
  level: index + 1,
  xpToNextLevel: totalXp - (TRAIT_LEVEL_TOTALS[index - 1] ?? 0),
  totalXp,
  /** Of the progress bar. */
  color: TRAIT_LEVEL_COLORS[index + 1] ?? '#e68fd9',
}));
export type TraitLevelRow = (typeof TRAIT_LEVEL_DATA)[number];

/** Trait experience of an answer, by how it was paid or where it was given. Nothing reads it. */
export const TRAIT_XP = {
  FREE_CHOICE: 5,
  TRAIT_KEY_USED: 20,
  PAY_WITH_HEARTS: 10,
  MULTI: 0,
  FTUE: 3,
} as const;

/**
 * Asking others for trait keys: milliseconds until a player can be asked again, requests a day, players offered.
 * Nothing reads these three.
 */
export const KEY_REQUEST_WAITING_TIME = 300_000;
export const DAILY_REQUEST_LIMIT = 2;
export const REQUEST_LIST_COUNT = 15;

/** Step numbers of the tutorials, by section and position. */
export const TUTORIAL_STEP: Readonly<Record<string, readonly number[]>> = {
  None: [0],
  Avatar: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
  Story: [11, 12, 13, 14, 15, 16, 17, 18, 19],
  Profile: [1, 1, 2, 3, 4, 5, 6, 7],
  Store: [1, 2],
};

/** Positions in the section `Story`, by the first-run story's branch. Nothing reads it. */
export const TUTORIAL_STEP_STORY_INDEX = {
  tutorialBridge: 0,
  choice1: 1,
  choice2: 2,
  choice3: 3,
  choice4: 4,
  choice5: 5,
  choice6: 6,
  ending: 7,
  finished: 8,
} as const;

export interface AvatarTutorialStep {
  type: STORY_STATE;
  text?: string;
}

/** The first-run onboarding on the avatar screen. */
export const avatar_tutorial_data_v2: readonly AvatarTutorialStep[] = [
  { type: STORY_STATE.LoginPrompt },
  { type: STORY_STATE.Rewards },
];

export interface ProfileTutorialStep {
  /** What the screen highlights. */
  type: 'name' | 'general' | 'stats' | 'avatar';
  /** Place of the instruction. */
  top: string;
  width: string;
  text: string;
}

const ASK_FOR_NAME: ProfileTutorialStep = { type: 'name', top: '100%', width: '90%', text: '' };
const SHOW_AVATAR: ProfileTutorialStep = {
  type: 'avatar',
  top: '54%',
  width: '90%',
  text: 'Tap here to update your look before each episode!',
};
const general = (text: string): ProfileTutorialStep => ({ type: 'general', top: '40%', width: '90%', text });

/** The profile's tutorial while traits are shown. Nothing reads it, nor the next one. */
export const profile_tutorial_data_v2: readonly ProfileTutorialStep[] = [
  ASK_FOR_NAME,
  general("Let's check out your character screen."),
  {
    type: 'stats',
    top: '20vh',
    width: '50%',
    text: 'Every story choice you make impacts your personality traits. Keep playing to see how they change!',
  },
  SHOW_AVATAR,
  general("Now let's prepare for your next episode!"),
];

/** The profile's tutorial while traits are hidden. */
export const profile_tutorial_data_v3: readonly ProfileTutorialStep[] = [
  ASK_FOR_NAME,
  general('This is your character profile screen.'),
  SHOW_AVATAR,
  general("View your progress anytime. Now get out there and pursue your heart's desire!"),
];

/** Where every episode starts. */
export const INTRO_SAVE_POINT_DEFAULTS = {
  PreviousBranch: null,
  Branch: 'intro',
  Step: 0,
  IsEpisodeComplete: false,
} as const;

export const MULTIPLAYER_EMOJI_FOLDER = 'assets/img/emojis/';
/** Pictures of the room emojis in that folder, by the key that the room hears. */
export const MULTIPLAYER_EMOJI_IMAGES: Readonly<Record<string, string>> = {
  sparkly: 'cat_sparkly.png',
  heartEyes: 'deer_hearts.png',
  angry: 'dog_angry.png',
  thinking: 'fox_thinking.png',
  tongue: 'monkey_tongue.png',
  redFlag: 'red-flag.png',
  crying: 'emoji-crying.png',
  scared: 'emoji-scared.png',
  sick: 'emoji-sick.png',
  angel: 'emoji-angel.png',
  devil: 'emoji-devil.png',
  oneHundred: 'one-hundred.png',
  thumbsUp: 'thumbs-up.png',
  fire: 'fire.png',
  clown: 'clown.png',
  pinchedFingers: 'pinched-fingers.svg',
};

export const MAIL_ICONS = {
  default: 'assets/img/ui/new_releases-24px.svg',
  coins: 'assets/img/ui/coin-24px.svg',
  heart: 'assets/img/ui/icon-heart.svg',
  multi: 'assets/img/ui/card_giftcard-24px.svg',
} as const;

/** Icons of a story's answers, by cost and kind. */
export const CHOICE_ICONS = {
  coin: 'assets/img/ui/icon-coin.svg',
  heart: 'assets/img/ui/icon-heart.svg',
  erotic: 'assets/img/badges/icon-romantic-choice.png',
  romantic: 'assets/img/badges/icon-romantic-choice.png',
} as const;

/** Backgrounds of generated profile pictures. */
export const PROFILE_PIC_COLORS = [
  '#AA47BC',
  '#7A1FA2',
  '#EC417A',
  '#C1175B',
  '#5C6BC0',
  '#0188D1',
  '#00579C',
  '#0098A6',
  '#00887A',
  '#004B3E',
  '#699F39',
  '#33691D',
  '#7E57C2',
  '#512CA7',
  '#EF6C00',
  '#F5511E',
  '#BF350D',
] as const;
