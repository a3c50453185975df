import type { STORY_STATE } from '../config/enumerations';
import type { ANSWER_TYPES, COST_TYPE, SIDE, TournamentInfoType, UPDATE_TYPE } from './enumerations';

/** One answer of a choice. The tapped record itself comes back, with whatever else the caller keeps in it. */
export interface TextBubbleAnswer {
  /** The answer's index in its step: names its button in selections, votes and marks. */
  num: number;
  text: string;
  type: ANSWER_TYPES;
  costType?: COST_TYPE;
  cost?: number;
  /** Whether the answer shows its special picture. */
  special_icon?: string | false;
  /** CSS colour or gradient of the button. */
  trait_color?: string;
  trait_fill?: boolean;
  gold_border?: boolean;
  /** An author reads without paying: the price is shown greyed. */
  is_author?: boolean;
  bonusContent?: boolean;
  isDisabled?: boolean;
  /** Invisible; the next answer takes its place. */
  isHidden?: boolean;
  /** Hidden and disabled answers stay visible, with a label that says so. */
  isChoiceMemoryDebug?: boolean;
}

/** What a step says, and how. */
export interface TextBubbleDisplay<Answer extends TextBubbleAnswer = TextBubbleAnswer> {
  /** `Choice` shows the choice screen, every other kind a bubble with that kind's look. */
  type: STORY_STATE;
  /** Story text; for a choice its question, which may be empty. */
  text?: string;
  side?: SIDE;
  characterName?: string;
  /** CSS filter for this bubble and the later ones. */
  dialogueStyleFilter?: string | null;
  /** Show the text as typed, tags included. */
  isRawText?: boolean;
  /** Has no effect: bubbles appear at once either way. */
  isAnimated?: boolean;
  /** False: the text keeps its room but can't be seen. */
  isVisibleText?: boolean;
  answers?: Answer[];
  answerCallback?: (answer: Answer) => void;
  /** As it is to be read: 999, "1.2k". */
  commentsNum?: number | string;
  commentsClickCallback?: () => void;
}

export interface AnswerSettings {
  isHeartsDisabled?: boolean;
  isTraitsHidden?: boolean;
  isEliminationChoice?: boolean;
  /** Shows or hides the comments button, also for later choices; left out, it stays as it is. */
  isVisibleComments?: boolean;
}

/** A text that may be shown next; a choice brings its answers with the settings that will come with them. */
export interface UpcomingTextBubble extends TextBubbleDisplay {
  settings?: AnswerSettings;
}

/** The result of a room's vote. */
export interface VotesData {
  /** Number of the winning answer; one that no button has marks none. */
  winningAnswer: number;
  /** By answer number: pictures of voters. */
  votersAvatarsArr?: (string[] | undefined)[];
  /** By answer number: `count` votes beside the `broadcasterPlayersCount` that are shown by picture. */
  votesCountsArr?: ({ count: number; broadcasterPlayersCount: number } | undefined)[];
}

/** A change of the choice on screen. */
export type TextBubbleUpdate = { type: STORY_STATE } & (
  | { updateType: typeof UPDATE_TYPE.ANSWER_DATA; answers?: TextBubbleAnswer[]; settings?: AnswerSettings }
  | { updateType: typeof UPDATE_TYPE.ANSWER_SELECT; answerNum: number }
  | { updateType: typeof UPDATE_TYPE.DISABLE_BUTTONS }
  | { updateType: typeof UPDATE_TYPE.VOTES_EXTRAS; votesData: VotesData }
  | { updateType: typeof UPDATE_TYPE.TRANSPARENT_BUTTONS; isTransparent?: boolean }
  | { updateType: typeof UPDATE_TYPE.COMMENTS_COUNT; commentsNum: number | string }
);

export interface TournamentInfo {
  type: TournamentInfoType;
  /** By default a title that fits the type. */
  title?: string | null;
}

export interface TournamentAnswerResult {
  num: number;
  isGood: boolean;
}

/** Reading statistics of one answer. */
export interface AnswerAnalytics {
  users: number;
  percent_users: number;
  hearts: number;
}

/** Reading statistics of one step. */
export interface StepAnalytics {
  /** In the order of the buttons. */
  answers?: AnswerAnalytics[];
  step?: number;
  users?: number;
  dropoff_rate?: number;
  /** Share of readers who stopped here, in percent. */
  dropoff: number;
  dropoff_users: number;
}

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where a text stands in the overlay and how it is set, in CSS pixels. The box is that of the text part. */
export interface ElementBounds extends Box {
  fullElementBounds?: Box;
  fontFamily?: string;
  fontSize?: number;
  /** The weight, as text. */
  fontStyle?: string;
  textAlign?: string;
  textColor?: string;
  /** Left out when the line height is "normal". */
  lineSpacing?: number;
  paddingTop?: number;
  paddingBottom?: number;
  paddingLeft?: number;
  paddingRight?: number;
}

export interface TextBubbleBounds {
  textBubbleBounds: ElementBounds | false;
  /** One for each button in order; false when no choice is shown. */
  choiceButtonsBounds: ElementBounds[] | false;
}
