import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { STORY_STATE } from '../../config/enumerations';
import type { DecoratedAnswer } from '../../memory/answers/answer-look';
import type { MemoryValueMap } from '../../memory/variables/memory-values';
import type { SIDE } from '../../renderer/enumerations';
import { batch, observable } from './observable';

/** A position in an episode. */
export interface StoryPath {
  branch: string;
  /** The branch's number in the episode file; 0 until its step loads. */
  branchId: number;
  index: number;
  /** What a live session's host remembers, on the way to the others. */
  variables?: MemoryValueMap;
}

export interface AuthorRecord {
  id: number;
  name?: string;
  profileImage?: string;
  playerId?: string;
  followers?: number;
}

/** A player's place in a template that not everybody may use. */
export interface TemplateUser {
  id: number;
  story_role: string;
}

export interface StepOnScreen {
  type?: STORY_STATE;
  facing?: SIDE;
  characterName?: string;
}

/** Everything that describes the episode being played and the step on screen. `watch` tells of changes. */
export class ScreenState {
  bookId: BookId = '';
  bookTitle = '';
  episodeId: EpisodeId | undefined;
  storyUUID = '';
  storyKey = '';
  /** As text; of the episode file that is played. */
  storyRevision = '';
  /** Opened by its UUID: analytics call such an episode "instant". */
  showcase = false;
  playthroughCount = 0;
  templateId: BookId | null = null;
  isPrompt = false;
  /** Of the book, or one of its co-authors: reads without paying. */
  isAuthor = false;
  isAuthorForEditButton = false;
  isSpinOffRevenue = false;
  spinOffRevenueShare = 0;
  isExclusiveAccess = false;
  users: TemplateUser[] = [];
  episodesCount = 0;
  isGoingToCreationTools = false;
  authorData: AuthorRecord | undefined;
  nextEpisodeId: EpisodeId | undefined;
  userProfilePic: string | undefined;
  /** Stands for the placeholders in texts and names. */
  playerName = '';

  currentPath: StoryPath | undefined;
  previousBranch = '';
  /** The branch of the last move: half of the key of a room's vote. */
  branch: string | undefined;
  currentScene: string | undefined;
  currentState: STORY_STATE = STORY_STATE.None;
  previousState: STORY_STATE = STORY_STATE.None;
  /** The kind of the step being loaded. */
  storyState: STORY_STATE | undefined;
  /** The next step is the first one after a return to the episode. */
  resumed: boolean;
  isAssetsLoading = false;
  isOffline = false;
  /** The loading screen hides the story. */
  showLoadingCover = false;
  /** The stage takes taps. */
  actionCoverEnabled = false;
  /** Until its alert is over, which in a room opens only after the server's echo. */
  isRunningHiddenStep = false;
  /** When the last tap or answer was accepted; 0 before the first one. */
  clickTime = 0;

  stepType: STORY_STATE | undefined;
  stepText: string | undefined = '';
  stepFacing: SIDE | undefined;
  stepCharacterName: string | undefined;
  storyStyle: string | undefined;
  dialogueStyleFilter: string | undefined;

  preparedAnswers: DecoratedAnswer[] = [];
  /** The chosen answer's place in the step's own list; -1 before the choice. */
  currentChoice = -1;
  /** Choices met in this episode. */
  decisionCount = 0;
  /** An answer is being paid. */
  paying = false;

  /** Whether a room played when the episode started. */
  multiplayerSession = false;
  /** The reader's own answer in a room. */
  playerChoice: DecoratedAnswer | undefined;
  /** Waits for the host to go on. */
  mostRecentWinningAnswer: DecoratedAnswer | undefined;
  multiplayerContinueButtonVisible = false;
  /** When the running vote ends, in milliseconds; 0 when none runs. */
  choiceTimer = 0;
  showTimer = false;
  timeRemaining = 0;
  showLeaderboard = false;

  constructor(
    /** With which the screen was opened: an episode's id or its older number. */
    public requestedId: AnyEpisodeId,
    /** Revision of the episode file; absent for the current one. */
    public version: number | undefined,
    resumed: boolean,
    /** Played in a room. */
    readonly isMultiplayer: boolean,
    /** Least time between two accepted taps. */
    readonly clickDelay: number,
  ) {
    this.resumed = resumed;
  }

  /** Shows a step's bubble. */
  setStep({ type, facing, characterName }: StepOnScreen) {
    batch(this, () => {
      this.stepType = type || undefined;
      this.stepFacing = type ? facing : undefined;
      this.stepCharacterName = type ? characterName : undefined;
    });
  }

  clearStep() {
    this.setStep({});
  }

  hideTimer() {
    batch(this, () => {
      this.showTimer = false;
      this.timeRemaining = 0;
    });
  }
}

export const createScreenState = (...fields: ConstructorParameters<typeof ScreenState>): ScreenState =>
  observable(new ScreenState(...fields));
