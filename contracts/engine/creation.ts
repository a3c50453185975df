/*
 * Types the exchange with the story engine about books in the making, and holds the few values
 * shared at run time: a cover's size limit, the title rules and the step type ids. An episode
 * consists of branches, a branch of steps and a step of answers; branches and answers point onward
 * by numeric branch ids. Branches are listed as `BranchSummary`, without their steps, and read one
 * at a time as `BranchDetails`. Edits travel back as `StepChanges` or `BranchChanges`, and
 * `CreationApi` ties these shapes to their routes.
 */
import type { CharacterProperties, DraftId, EpisodeId } from '../story-content';
import type { EngineUser } from './accounts';
import type { BookTag } from './catalogue';

/** Bytes of a book's cover. */
export const LARGEST_COVER = 1_048_576;

/** What the titles of books and episodes may consist of. */
export const TITLE = /^([\p{Script=Latin}\d_ \-.!?,:;()&|[\]'"/@]\p{M}*)+$/u;
/**
 * An empty title fails `TITLE` too, since its group must match at least once. Curly quotes, long
 * dashes and the one-character ellipsis fail as well, so `withPlainPunctuation` has to run before
 * the test: “Wait…” becomes "Wait..." and passes. That turns one character into three, so a length
 * measured earlier may be too small.
 */
export const TITLE_MESSAGE = 'Only latin letters, digits and punctuation is allowed';

/** Phone keyboards write curly quotes, long dashes and ellipses by themselves. */
export const withPlainPunctuation = (title: string) =>
  title.replace(/[‘’‚]/g, "'").replace(/[“”„]/g, '"').replace(/[–—]/g, '-').replace(/…/g, '...');

export interface EngineBackground {
  id: number;
  label: string;
  alias: string;
  imageUrl: string;
  isCustom?: boolean;
}

export interface EngineLocation {
  id: number;
  title: string;
  backgroundId: number;
  isDefault: boolean;
  /**
   * May be absent, while `backgroundId` is always there; 'GET /v1/backgrounds/:id' reads a single
   * background.
   */
  image?: EngineBackground;
}

export interface EngineExpression {
  id: number;
  /** The key that avatar properties use. */
  value: string;
  title: string;
}

export type PlacementSide = 'default' | 'left' | 'right';

export interface EngineCharacter {
  id: number;
  name: string;
  isPlayer: boolean;
  side: PlacementSide;
  type?: string;
  properties: CharacterProperties;
  imageUrl?: string;
}

/** An answer type or an answer modifier type. */
export interface EngineType {
  id: number;
  value: string;
}

export interface EngineAnswer {
  id: number;
  text: string;
  answerTypeId: number;
  /**
   * Holds type ids, not names; 'GET /v1/answers/modifiers/types' lists the ids with their `value`.
   */
  modifiers: { answerModifierTypeId: number }[];
  /** The key "level" carries the level of its price. */
  data: { key: string; value: string | number }[];
  /**
   * Null when the answer names no branch of its own. The branch that holds the step has a
   * `gotoBranchId` as well.
   */
  gotoBranchId: number | null;
  eliminationResultType?: 'correct' | 'incorrect' | null;
}

/** The engine's ids of step types; the stage's `STORY_STATE` numbers them differently. */
export const StepTypes = {
  Dialogue: 1,
  Narrator: 2,
  Choice: 3,
  Ending: 5,
  Texting: 8,
  Thinking: 9,
  Reaction: 10,
  Check: 11,
  Remember: 12,
} as const;

export interface EngineStep {
  id: number;
  /**
   * A plain number, so the compiler also lets through ids that `StepTypes` doesn't list, such as
   * 4; a switch over the known ones needs a default.
   */
  stepTypeId: number;
  text: string | null;
  characterId: number | null;
  /**
   * May be left out even when `characterId` is set, so absence here doesn't mean that the step has
   * no character.
   */
  character?: EngineCharacter | null;
  characterExpressionId: number | null;
  expression?: EngineExpression | null;
  characterPlacementSide?: PlacementSide;
  answers: EngineAnswer[];
  data?: unknown;
}

interface Branch {
  id: number;
  /** The episode starts at "intro". */
  title: string;
  locationId: number | null;
  /** The branch that follows the last step. */
  gotoBranchId: number | null;
}

/**
 * Carries the number of steps in place of the steps themselves; whoever needs their text or
 * answers has to read the branch by its id.
 */
export interface BranchSummary extends Branch {
  type: 'ending' | 'story' | 'choice' | 'check';
  steps_count: number;
  analytics?: {
    steps: {
      answers: { users: number; percent_users: number; hearts: number }[];
      users: number;
      dropoff_rate: number;
      dropoff: number;
      dropoff_users: number;
    }[];
  };
}

export interface BranchDetails extends Branch {
  location?: EngineLocation | null;
  stepTypeMode?: 'regular' | 'elimination';
  steps: EngineStep[];
}

/**
 * The four picked fields stay required: a change of the text alone still sends the type and both
 * character ids, with null where there is none. The step's own id isn't among them, it stands in
 * the route.
 */
export type StepChanges = Pick<
  EngineStep,
  'text' | 'stepTypeId' | 'characterId' | 'characterExpressionId'
> & {
  answers: Partial<EngineAnswer>[];
};

/**
 * `steps` is taken out before it is declared anew, because an intersection with the original field
 * would still demand complete steps. As it stands, `{ title: 'x' }` is a valid change, and so is a
 * step without an `id`.
 */
export type BranchChanges = Partial<Omit<BranchDetails, 'steps'>> & {
  steps?: (Partial<Omit<EngineStep, 'answers'>> & { answers?: Partial<EngineAnswer>[] })[];
};

export interface EngineBook {
  id: number;
  uuid: string;
  title: string;
  tags: string[];
  bookStyle?: { alias: string } | null;
  imageAlt?: { images?: { small?: string } } | null;
  /** False for the template's cover. */
  hasOwnCover?: boolean;
}

export interface EngineEpisode {
  /** For writes. */
  id: number;
  uuid: EpisodeId;
  /**
   * Differs in type from `uuid`, so the compiler can tell a draft's id from an episode's; 'GET
   * /v1/activestories/:episode' answers with this one.
   */
  internal_uuid: DraftId;
  title: string;
  summary: string;
  bookId: number;
  book: EngineBook;
}

/**
 * A group may be undefined, which makes callers check before they read `tags`. Of a tag just the
 * title is certain; `label` and the rest need a fallback.
 */
export type TagGroups = Record<string, { tags: (Pick<BookTag, 'title'> & Partial<BookTag>)[] } | undefined>;

export interface EngineSettings {
  limits: Record<'book_title_max' | 'story_title_max' | 'story_summary_max', { max: number }>;
}

/** A picture's address and its compositing operation; an empty one draws as usual. */
export type CharacterLayer = [address: string, blend: string];

/** What the engine prepares for drawing one look. */
export interface CharacterView {
  params: {
    avatarWidth: number;
    avatarHeight: number;
    faceX: number;
    faceY: number;
    girlFaceY: number;
    faceWidth: number;
    faceHeight: number;
  };
  bodyLayers: CharacterLayer[];
  faceLayers: CharacterLayer[];
  properties: CharacterProperties;
}

export interface ProfileImageUpload {
  success: boolean;
  image?: { path: string; type: string };
}

/**
 * For routes that send no body, the DELETE of a branch among them.
 */
type Read<Answer> = { request: undefined; answer: Answer };

/** What the creation tools, the croppers and the character pictures ask of the engine. */
export interface CreationApi {
  'GET /v1/preview/:episode': Read<{ story: EngineEpisode }>;
  'GET /v1/preview/:episode/branches': Read<{ branches: BranchSummary[] }>;
  'GET /v1/preview/:episode/branches/:branch': Read<{ branch: BranchDetails }>;
  'GET /v1/activestories/:episode': Read<{ story: { internal_uuid: DraftId } }>;
  'GET /v1/backgrounds': Read<{ images: EngineBackground[] }>;
  'GET /v1/backgrounds/:id': Read<{ image: EngineBackground }>;
  'GET /v1/answers/modifiers/types': Read<{ types: EngineType[] }>;
  'GET /v1/answers/types': Read<{ types: EngineType[] }>;
  'GET /v1/characters/expressions': Read<{ expressions: EngineExpression[] }>;
  '/v1/avatar/prepare': { request: { properties: CharacterProperties }; answer: CharacterView };

  'PUT /v1/stories/:episode': { request: { title: string; summary: string }; answer: unknown };
  'GET /v1/stories/:episode/validate': Read<{ data: { msg: string }[] }>;
  'GET /v1/stories/:episode/branches': Read<{ branches: BranchSummary[] }>;
  '/v1/stories/:episode/branches/': { request: BranchChanges; answer: { branch: BranchSummary } };
  'GET /v1/stories/:episode/branches/:branch': Read<{ branch: BranchDetails }>;
  'PATCH /v1/stories/:episode/branches/:branch': {
    request: BranchChanges;
    answer: { branch: BranchDetails };
  };
  'PUT /v1/stories/:episode/branches/:branch': { request: BranchChanges; answer: { branch: BranchDetails } };
  'DELETE /v1/stories/:episode/branches/:branch': Read<{ success: boolean }>;
  'PUT /v1/stories/:episode/branches/:branch/steps/:step': {
    request: StepChanges;
    answer: { step: EngineStep };
  };

  'GET /v1/books': Read<{ books: EngineBook[] }>;
  /** Copies a template. */
  '/v1/books': { request: { prompt_uuid: string; prompt_copy_cover: boolean }; answer: { book: EngineBook } };
  'GET /v1/books/:book': Read<{ book: EngineBook }>;
  'PUT /v1/books/:book': { request: { title: string; tags: string[] }; answer: { book: EngineBook } };
  'GET /v1/books/:book/characters': Read<{ characters: EngineCharacter[] }>;
  'GET /v1/books/:book/locations': Read<{ locations: EngineLocation[] }>;
  '/v1/books/:book/locations': {
    /**
     * Without an `id`, which the caller learns from the answer's `location`; that field is
     * optional and needs a check even beside `success`.
     */
    request: Pick<EngineLocation, 'title' | 'backgroundId' | 'isDefault'>;
    answer: { success: boolean; location?: EngineLocation };
  };
  'GET /v1/books/:book/chapters': Read<{ chapters: Pick<EngineEpisode, 'id' | 'internal_uuid'>[] }>;
  '/v1/books/:book/chapters/:episode/golive': {
    /**
     * Admits no fields: the body is an empty object, unlike the undefined of `Read`.
     */
    request: Record<string, never>;
    answer: { success: boolean };
  };
  /** Fields: `image`, `book_id`, `img_type`. */
  '/v1/books/:book/images/cover': { request: FormData; answer: { url: string } };

  'GET /v1/user/info': Read<{ user: EngineUser }>;
  /** Fields: `image`, and `aid`, the author id in Base64. */
  '/v1/user/profile/avatar': { request: FormData; answer: ProfileImageUpload };
  'GET /v1/getGroupedBookTags': Read<{ tagGroups: TagGroups }>;
  'GET /v1/settings': Read<{ settings: EngineSettings }>;
  /** The documents that the user has yet to sign. */
  'GET /v1/maintenance': Read<{ documents?: { uuid: string; updatedAt: string }[] }>;
}
