/*
 * Loads the episode that a watched room plays and turns a place in it, a branch and an index, into
 * all that is needed to draw that step. Loading comes first: it fetches the content, checks out
 * the choice memory and fills in the default variables. After that each advance from the room is
 * set before its step is read, because texts are filled from the same memory. Most getters throw
 * while nothing is loaded, whereas the look-ups around the current place just return undefined.
 */
import type { Advance, VoteEnd } from '../../../contracts/live/records';
import type {
  CharacterProperties,
  EpisodeContent,
  EpisodeId,
  EpisodeInfoRecord,
  EpisodeNumber,
  StepCharacter,
  StoryCharacter,
  StoryCharacters,
  StoryStep,
} from '../../../contracts/story-content';
import { getPlayerAvatarProps } from '../../avatar/player/player-character';
import { STORY_STATE } from '../../config/enumerations';
import { Latest } from '../../core/latest';
import { sideOf } from '../../story/stage/stage-characters';
import type { StoryPartners } from '../../story/story-partners';
import { cleanStoryText, fillStoryText } from '../../story/text/story-texts';
import { toVotesData } from '../story/to-votes-data';
import { preparePreviewAnswer } from './prepare-preview-answer';

export const RESULT_TYPE = {
  MISSING_STEP: 'missing_step',
  MISSING_BRANCH: 'missing_branch',
  GOOD_RESULT: 'good_result',
} as const;

const { Dialogue, Thinking, Reaction, Choice } = STORY_STATE;
const WITH_CHARACTER: STORY_STATE[] = [Dialogue, Thinking, Reaction, Choice];

export type StepDetails = Extract<
  ReturnType<LiveStreamsPreviewStoryController['getStepDetails']>,
  { resultType: typeof RESULT_TYPE.GOOD_RESULT }
>;

export type PreviewPartners = Pick<
  StoryPartners,
  'choiceMemoryManager' | 'episodeFiles' | 'episodes' | 'playerAvatarManager' | 'storyManager'
>;

/** The episode that a previewed room plays, and what each of its places looks like. */
export class LiveStreamsPreviewStoryController {
  static readonly RESULT_TYPE = RESULT_TYPE;
  advanceData: Advance | undefined;
  /**
   * Information and content are set together as the last act of a load, so isInited is never true
   * for an episode that is only half there.
   */
  private episode: { info: EpisodeInfoRecord; content: EpisodeContent } | undefined;
  private readonly loads = new Latest();

  constructor(private readonly partners: PreviewPartners) {}

  get choiceMemoryManager() {
    return this.partners.choiceMemoryManager;
  }

  get isInited() {
    return this.episode !== undefined;
  }

  /** It names the book's style and the filter of its bubbles. */
  get episodeInfo() {
    return this.loaded.info;
  }

  get bookId() {
    return this.loaded.info.story;
  }

  /** Resolves when the episode is loaded, or when the load was cancelled or overtaken by another. */
  async init(episodeNumber: EpisodeNumber, episodeId?: EpisodeId) {
    // A later init or a cancel makes this run stale. It is asked after every await, so an
    // overtaken load can't put its episode or its variables over those of the newer one.
    const run = this.loads.start();
    const metadata = await this.partners.episodes.getStoryInfo(episodeId ?? episodeNumber, true);
    if (run.isStale) return;
    // Comes after the stale check: a load that nobody waits for any more ends quietly even if its
    // episode is missing.
    if (!metadata) throw new Error(`There is no episode ${episodeNumber}.`);
    const [info, content] = await Promise.all([
      this.partners.storyManager.getEpisodeInfo(metadata.id, metadata.version),
      this.partners.episodeFiles.getStoryData(metadata.id, metadata.version),
    ]);
    if (run.isStale) return;
    await this.choiceMemoryManager.checkoutForWatching(info, content.characters as StoryCharacters);
    if (run.isStale) return;
    // The defaults go in first, and setAdvanceData later lays the room's own variables over them.
    this.choiceMemoryManager.setBulk(content.defaultVariables);
    this.episode = { info, content };
  }

  /**
   * From here until the new load ends isInited is false, and callers have to hold back their
   * drawing.
   */
  reinit(episodeNumber: EpisodeNumber, episodeId: EpisodeId) {
    this.uninit();
    return this.init(episodeNumber, episodeId);
  }

  cancel() {
    this.loads.cancel();
  }

  uninit() {
    if (this.episode) this.choiceMemoryManager.uninit();
    this.episode = this.advanceData = undefined;
  }

  setAdvanceData(advance: Advance) {
    this.advanceData = advance;
    this.choiceMemoryManager.setBulk(advance.variables);
  }

  /** Throws while no episode is loaded. */
  getStepDetails(branchName: string, index: number) {
    const { branches, scenes, setting } = this.loaded.content;
    // A plain look-up would also find inherited members: a branch called "constructor" would yield
    // a function instead of counting as missing.
    const branch = Object.hasOwn(branches, branchName) ? branches[branchName] : undefined;
    if (!branch) return { resultType: RESULT_TYPE.MISSING_BRANCH };
    const step = branch.steps[index];
    // In a branch of three steps the indexes 0 to 2 exist, so index 3 gives a missing step. The
    // caller treats that differently from a missing branch.
    if (!step) return { resultType: RESULT_TYPE.MISSING_STEP };
    const character = this.getCharacter(step);
    // Rendering properties need a character that the episode knows, but the side is worked out
    // even for an unknown alias. The empty name and the type "custom" then fill the gaps;
    // otherwise the later spreads replace them, the step's own values last.
    return {
      resultType: RESULT_TYPE.GOOD_RESULT,
      step,
      stepType: this.getStepType(step),
      /** Missing where the scene before stays. */
      background: branch.scene === undefined ? undefined : scenes[branch.scene]?.alias,
      openingBackground: scenes[setting.scene]?.alias,
      character,
      characterRenderingProps: character && this.getCharacterRenderingProps(character, step.character),
      side: sideOf(step.character && { name: '', type: 'custom', ...character, ...step.character }),
      answers: step.answers?.map(preparePreviewAnswer),
    };
  }

  getStepType(step: StoryStep): STORY_STATE {
    return STORY_STATE[step.type];
  }

  getCharacter({ character }: StoryStep) {
    return character && this.loaded.content.characters[character.alias];
  }

  /** Everybody in a room sees the player's character as its author made it. */
  getCharacterRenderingProps(known: StoryCharacter, inStep?: StepCharacter): CharacterProperties | undefined {
    // What the step says about a character wins over what the episode says, so an expression given
    // in the step replaces the usual one.
    const character = { ...known, ...inStep };
    if (!character.isPlayer) return { ...character.properties, expression: character.expression };
    return getPlayerAvatarProps({ character, bookId: this.bookId, isMultiplayerPlaying: true });
  }

  isSteptypeWithCharacter(stepType: STORY_STATE) {
    return WITH_CHARACTER.includes(stepType);
  }

  getAvatarName() {
    return this.partners.playerAvatarManager.getAvatarName();
  }

  /** Clean markup with the reader's name and the room's memories in it. */
  formatText(text = '') {
    return fillStoryText(cleanStoryText(text), this.getAvatarName(), this.choiceMemoryManager);
  }

  nameOf(character: StoryCharacter | undefined) {
    // The reader's name is used for the player's character, unless its author insists on the
    // written name. A missing character falls back to the default of formatText.
    const isReader = character?.isPlayer && !character.hasForceAuthorsChoiceName;
    return this.formatText(isReader ? '<PLAYER_NAME>' : character?.name);
  }

  prepareVotingResults(result: VoteEnd) {
    return toVotesData(result).votesData;
  }

  getCurrentCharacter() {
    // The assertion holds because without advance data there is no branch: stepsOf returns
    // undefined and the chain stops before the index is read.
    return this.stepsOf(this.advanceData?.branch)?.[this.advanceData!.index]?.character;
  }

  getNextStepData() {
    const { branch, index = 0 } = this.advanceData ?? {};
    const steps = this.stepsOf(branch);
    const current = steps?.[index];
    if (!current) return undefined;
    // A jump leads to the first step of its branch, otherwise the next index follows: after index
    // 2 comes 3. At the end of a branch without a jump the result is undefined.
    return current.goto ? this.stepsOf(current.goto.branch)?.[0] : steps[index + 1];
  }

  isDifferentCharacterImage(current: StepCharacter, next: StepCharacter) {
    return current.alias !== next.alias || current.expression !== next.expression;
  }

  private stepsOf(branch: string | undefined) {
    // Unlike loaded, this doesn't throw without an episode, so the look-ups of the current and
    // next step can be made at any time.
    return branch === undefined ? undefined : this.episode?.content.branches[branch]?.steps;
  }

  private get loaded() {
    if (!this.episode) throw new Error('No episode is loaded.');
    return this.episode;
  }
}
