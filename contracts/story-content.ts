/** The story engine's documents: what a book, an episode and its characters are made of. */

// `kind` is for the compiler alone: plain texts and numbers pass, an id of another kind doesn't.

/** A book of the story engine: a UUID in lower case. */
export type BookId = string & { readonly kind?: 'book' };
/** An episode of the story engine: a UUID in lower case. */
export type EpisodeId = string & { readonly kind?: 'episode' };
/** An author's draft of an episode: a UUID of its own. */
export type DraftId = string & { readonly kind?: 'draft' };
/** The number by which comments, rooms and older records know an episode; not its place in the book. */
export type EpisodeNumber = number & { readonly kind?: 'episode number' };

/** One character's look: a value id for each avatar property, null for "explicitly none". */
export interface CharacterProperties {
  /** A body type of the avatar configuration, or "custom" for a picture. */
  type?: string;
  expression?: string;
  /** Custom type only: address of the whole-body picture. */
  image?: string;
  /** Custom type only. */
  expressions?: Record<string, CustomExpression>;
  [property: string]: string | null | undefined | Record<string, CustomExpression>;
}

export interface CustomExpression {
  imageURL: string;
  portraitCoordinates?: { x: number; y: number; size: number };
}

/* Books */

export type CoverSize = 'thumbnail' | 'small' | 'medium' | 'large' | '512x512' | '1024x1024' | 'unedited';
export type PortraitSize = 'thumbnail' | 'small' | 'medium' | 'large';
/** Paths relative to the engine's static host. */
export type CoverPaths = Partial<Record<CoverSize, string>>;
export type PortraitPaths = Partial<Record<PortraitSize, string>> & {
  /** The picture's main colour. */
  color?: string;
};

export interface BookAuthor {
  id: number;
  name: string;
  fullname?: string;
  firstName?: string;
  username?: string;
  avatarUrl?: string;
  /** The author's account as a player; it comes with a book's statistics. */
  playerId?: string;
  isVerified?: boolean;
}

export interface BookStats {
  commentCount: number;
  likeCount: number;
  shareCount: number;
  favoriteCount: number;
}

export type BookLabel = 'NEW' | 'UPDATED';

/** Extras for display; `author` replaces the computed author line. */
export interface BookDisplayData {
  /** A `BookLabel`, or the editors' own words. */
  label?: string;
  timeLabel?: BookLabel | 'challenge' | null;
  author?: string;
}

export interface TournamentSettings {
  isTournament: boolean;
  isAllowedToStreamByNonCreators?: boolean;
}

/** One published revision of an episode. */
export interface BookEpisodeEntry {
  uuid: EpisodeId;
  revision?: number;
  /** What old records call `revision`. */
  version?: number;
  chapter: number;
  title?: string;
  createdAt: string;
}

/** `/v1/single/{book}` */
export interface BookRecord {
  id: BookId;
  title: string;
  description: string;
  image: string;
  imageAlt: CoverPaths;
  portraitAlt: PortraitPaths;
  originalBookCover?: CoverPaths;
  homeIcon?: string;
  /** Older records carry these two outside `data` and `episodes`. */
  label?: string;
  version?: number;
  author: BookAuthor;
  coAuthors: BookAuthor[];
  tags: string[];
  data?: BookDisplayData;
  stats?: BookStats;
  episodes: BookEpisodeEntry[];
  completed?: boolean;
  isNorvanOriginal?: boolean;
  liveSessionStreaming?: boolean;
  isPrompt?: boolean;
  /** Legal terms that the template's writers must accept. */
  promptRequireLegal?: boolean | string[];
  canGetContestEntries?: boolean;
  tournament?: TournamentSettings;
}

/** `/v1/getStoryInfo/{book}` */
export interface StoryInfoRecord {
  title: string;
  image: string;
  imageAlt: CoverPaths;
  portraitAlt: PortraitPaths;
  tags: string[];
  tournament?: TournamentSettings;
  author: Pick<BookAuthor, 'name'> & Partial<BookAuthor>;
  coAuthors: (Pick<BookAuthor, 'name'> & Partial<BookAuthor>)[];
  data?: BookDisplayData;
}

export interface EpisodeAbTest {
  test: {
    name: string;
    /** Only tests in the namespace "episodes" choose episodes. */
    namespace: string;
    mainKey: string;
    secondaryKey: string;
    /** Date text; absent for a test without end. */
    endTime?: string;
  };
  /** The cohort named "control" is the control group. */
  cohort: { name: string; payload: { revision: number } };
}

/** `/v1/getEpisodeList/{book}`: one element. A/B variants share `id` and `chapter` and differ in `version`. */
export interface EpisodeListEntry {
  id: EpisodeId;
  story: BookId;
  chapter: number;
  version: number;
  title: string;
  description: string;
  backgroundImage?: string;
  character?: { name: string; properties: CharacterProperties; isPlayer?: boolean };
  abTest?: EpisodeAbTest;
}

/** `/v1/getEpisodeInfo/{episode}[-{revision}]` */
export interface EpisodeInfoRecord {
  story: BookId;
  id: EpisodeId;
  version: number;
  bookStyle?: { alias: string };
  displaySettings?: { filter?: string };
}

/* Episode file */

/** `uuid-{episode}[-{revision}].json` of the episode host, or `/v1/getEpisodeContent/…` of the engine. */
export interface EpisodeContent {
  setting: EpisodeSetting;
  scenes: Record<string, StoryScene>;
  /** Play starts at step 0 of the branch "intro". */
  branches: Record<string, StoryBranch>;
  /** An alias that no characters file knows any more has no record. */
  characters: Record<string, StoryCharacter | undefined>;
  /** Names of the branches that begin with a Choice step, in the author's order. */
  choice_indices: string[];
  templateId: BookId | null;
  disabledPrompt?: boolean;
  author?: { id: number; name: string };
  /** Laid over the blueprint's defaults when the episode starts. */
  defaultVariables?: Record<string, MemoryValue>;
}

export interface EpisodeSetting {
  uuid?: EpisodeId;
  revision?: number;
  /** Key of the opening scene. */
  scene: string;
  author?: { id: number; name: string };
  coAuthors?: { id: number; name?: string }[];
  tournament?: TournamentSettings;
}

export interface StoryScene {
  /** Key of the background image. */
  alias: string;
  audio?: SceneAudio;
}

export interface SceneAudio {
  /** Path on the asset host: "{environment}/assets/audio/custom/{file}". */
  url: string;
  /** JSON text of `{ loop: boolean }`. */
  settings: string;
}

export interface StoryBranch {
  id: number;
  /** Absent: the scene on screen stays. */
  scene?: string;
  steps: StoryStep[];
  stepTypeMode?: 'regular' | 'elimination';
}

/** The kinds that an episode file names. */
export type StoryStepType =
  | 'Dialogue'
  | 'Narrator'
  | 'Text'
  | 'Thinking'
  | 'Texting'
  | 'Reaction'
  | 'Choice'
  | 'Ending'
  | 'Check'
  | 'Remember';

export interface StoryStep {
  type: StoryStepType;
  text?: string;
  character?: StepCharacter;
  /** Choice steps. */
  answers?: StoryAnswer[];
  /** Absent: the next step of the same branch. */
  goto?: StoryGoto;
  data?: StepData;
  /** Remember steps. */
  action?: RememberAction;
  /** Check steps. */
  check?: CheckCondition;
  switch?: SwitchCase[];
}

export interface StepCharacter {
  alias: string;
  expression?: string;
  /** Absent or "default": the player stands right, everybody else left. */
  characterPlacementSide?: 'left' | 'right' | 'default';
}

export interface StepData {
  /** Scene key; it holds for this step alone, the next step returns to its branch's scene. */
  background?: string;
  filter?: string;
  contest_trigger?: string;
}

export interface StoryGoto {
  branch?: string;
  index?: number;
  conditional?: RelationshipCondition;
}

export interface RelationshipCondition {
  type: 'Relationship';
  id: string;
  threshold: number;
  gotoBranchLow: string;
  gotoBranchHigh: string;
}

/** Answer types that files use; the app sets "ftue" and "multi" itself. */
export type FileAnswerType = 'erotic' | 'romantic' | 'active' | 'passive' | 'free' | 'paid';
export type AnswerType = FileAnswerType | 'ftue' | 'multi';

export interface StoryAnswer {
  text: string;
  type: AnswerType;
  traits?: { id: string }[];
  /** "bonus_content" marks an answer that opens bonus content. */
  modifiers?: { id: string }[];
  tags?: { id: string }[];
  /** `level` is the cost tier in the app-wide cost list. */
  data?: { level?: number };
  goto?: StoryGoto;
  requirement?: AnswerRequirement;
  tournamentElimination?: { type: 'none' | 'correct' | 'incorrect'; text?: string };
}

export interface AnswerRequirement {
  check: CheckCondition;
  /** Read in any letter case. */
  visualTreatmentIfNotMet: 'hide' | 'disable';
}

/** Also the records of the characters files. */
export interface StoryCharacter {
  /** May hold the player-name placeholder "<PLAYER_NAME>". */
  name: string;
  isPlayer?: boolean;
  type: 'woman' | 'man' | 'custom';
  /** Preferred over `type` for pronouns. */
  gender?: string;
  properties?: CharacterProperties;
  /** Laid over the player's own avatar; "removed" clears a property. */
  forcedProperties?: CharacterProperties;
  /** The author leaves the player's look to the player. */
  isDefaultProps?: boolean;
  hasForceAuthorsChoiceName?: boolean;
}

export type StoryCharacters = Record<string, StoryCharacter>;

/* Memories */

export type MemoryValue = boolean | number | string;
export type MemoryKind = 'boolean' | 'number' | 'string' | 'character';
export type MemoryDisplay = 'alert' | 'panel' | 'hud' | 'hide' | 'summary';

export interface MemoryDTO {
  type: MemoryKind;
  defaultValue: MemoryValue;
  showIn?: MemoryDisplay[];
  displayName?: string;
  /** File name under icons/choiceMemoryIcons of the asset host. */
  icon?: string;
  defaultChangeDescription?: string;
}

/** `/v1/getStoryVariables/{book}`: the book's memories by name. */
export type MemoryBankBlueprint = Record<string, MemoryDTO>;

export type RememberAction =
  | { type: 'set' | 'increase' | 'decrease'; variable: string; value: MemoryValue }
  | { type: 'view'; variable: string; value: MemoryDisplay[] };

export type CheckOperator = 'equal' | 'notEqual' | 'greater' | 'atLeast' | 'less' | 'atMost' | 'min' | 'max';

export interface CheckCondition {
  operator: CheckOperator;
  /** Left operand: a memory, or a character property such as "hero.name". */
  variable?: string;
  /** Absent: the result is the left operand itself. */
  value?: MemoryValue | MemoryReference | MemoryListReference;
}

export interface MemoryReference {
  type: 'variable';
  variable: string;
}

/** For "min" and "max". */
export interface MemoryListReference {
  type: 'variable[]';
  variable: string[];
}

export interface SwitchCase {
  /** Absent: the default case. After "min" and "max" the name of a memory. */
  value?: MemoryValue;
  goto: StoryGoto;
}

/* Performance ranks */

/** The rank "starMax" is no star: it marks the top of the scale. */
export interface PerformanceRank {
  rank: string;
  minRequirement: number;
  sortOrder: number;
}

/** `uuid-{episode}[-{revision}]-performance-ranks.json`: ranks by memory name. */
export type IPerformanceRankDTO = Record<string, { ranks: PerformanceRank[] }>;
