import type {
  AnswerRequirement,
  BookId,
  EpisodeId,
  EpisodeInfoRecord,
  StoryCharacters,
  StoryStep,
} from '../../contracts/story-content';
import { reportError } from '../app/report-error';
import { CLIENT_CONFIG } from '../config/client-config';
import { STORY_STATE } from '../config/enumerations';
import { runtime } from '../config/runtime';
import { GENERIC_FAILURE } from '../config/texts';
import { sameId } from '../core/data/same-id';
import { Latest } from '../core/latest';
import { log } from '../core/log';
import type { Scope } from '../core/scope';
import { ChoiceMemoryDevPreviewWindow } from './choice-memory-dev-preview-window';
import type { EpisodeRecord, MemoryPartners } from './memory-partners';
import { ActivePlayState } from './progress/active-play-state';
import { ReaderThreads } from './progress/reader-threads';
import type { ReplayPoint } from './progress/save-point';
import {
  AvailableThreads,
  ProgressUnavailable,
  type Thread,
  type ThreadDefinition,
} from './progress/threads';
import { CheckLogic } from './variables/check-logic';
import { MemoryDisplayMode } from './variables/memory';
import type { IMemoryValueResolver, MemoryBank } from './variables/memory-bank';
import { MemoryBankFactory } from './variables/memory-bank-factory';
import { MemoryTextSubstitution } from './variables/memory-text-substitution';
import type { MemoryValueMap } from './variables/memory-values';
import { RememberLogic, type RememberStep, RememberTypes } from './variables/remember-logic';
import type { MemoryChangeReport, RememberResult } from './variables/remember-result';
import { SwitchLogic } from './variables/switch-logic';
import { CharacterVariablesResolver, CompositeMemoryValueResolver } from './variables/value-resolvers';

declare module '../app/registry' {
  interface Managers {
    choiceMemoryManager: ChoiceMemoryManager;
  }
}

/** A place in an episode's graph. */
export interface StoryGraphLocation {
  branch: string;
  /** Known once the play has moved. */
  branchId: number | undefined;
  index: number;
}

/** An answer as far as its requirement concerns it. */
export interface RestrictedAnswer {
  requirement?: AnswerRequirement;
  isHidden?: boolean;
  isDisabled?: boolean;
  isChoiceMemoryDebug?: boolean;
}

/** What the reward dialog shows about a changed memory. */
export interface UniversalRewardModalViewData {
  title: string;
  subHeading: string;
  image: string | undefined;
  imageText: string;
  buttonText: string;
  uiModifications?: {
    /** The label "REWARD:". */
    isImageTitleHidden?: boolean;
    isBannerHidden?: boolean;
    isBurstHidden?: boolean;
    isButtonHidden?: boolean;
    /** In a room: the story's back button stays behind the dialog. */
    isBackButtonHidden?: boolean;
    titleClassName?: string;
  };
  /** Any but the main thread adds a line that says the change won't last. */
  thread?: Thread;
}

interface AlertTexts {
  title?: { gained?: string; removed?: string };
  button?: string;
}

/** The one way to story variables, threads and save points. There is one play at a time in the whole app. */
export class ChoiceMemoryManager {
  /** Replaced as a whole by each checkout; a reset of its thread leaves it as it is, so check out again then. */
  currentPlay: ActivePlayState | undefined;
  /** What a room's server hands to a player who takes over as its host. */
  playthroughData: unknown;
  private valueResolver: IMemoryValueResolver | undefined;
  private readonly checkouts = new Latest();
  /** Only the reader who still waits for a thread hears that it can't be had. */
  private readonly waits = new Latest();
  private readonly rememberLogic = new RememberLogic();
  private readonly banks: MemoryBankFactory;
  private readonly threads: ReaderThreads;
  private readonly checkLogic = new CheckLogic();
  private readonly switchLogic = new SwitchLogic(this.checkLogic);
  private readonly textSubstitution = new MemoryTextSubstitution();
  private readonly preview = new ChoiceMemoryDevPreviewWindow();

  constructor(private readonly partners: MemoryPartners) {
    this.banks = new MemoryBankFactory(partners.server.engineImage, partners.catalogue);
    this.threads = new ReaderThreads(partners, this.banks, threadId => {
      const { thread } = this.currentPlay ?? {};
      if (thread?.id === threadId && thread.threadDefinition.isMain) partners.followReader(thread.bookId);
    });
  }

  /** The reader leaves the story screen; the play stays until the next checkout. */
  uninit() {
    this.preview.clear();
    this.waits.cancel();
  }

  /** Asks for what a checkout of the book will need. The thread is the reader's, if they have one. */
  askAhead(scope: Scope, bookId: BookId, threadId?: number) {
    this.banks.askAhead(scope, bookId);
    this.partners.engine.askForPlaceAhead(scope, bookId, threadId);
  }

  /**
   * Makes the episode's play on that thread the current one, at the reader's place. A checkout that a later one
   * has overtaken still gives its thread, but the later play stays.
   */
  async checkoutThread(
    definition: ThreadDefinition,
    bookId: BookId,
    episodeId: EpisodeId,
    revision?: number | null,
    threadId: number | null = null,
  ): Promise<Thread> {
    const run = this.checkouts.start();
    const leave = this.leaveWithoutProgress();
    const [bank, thread] = await Promise.all([
      this.banks.createForBook(bookId),
      this.threads.find(definition, bookId, threadId).catch(leave),
    ]);
    const play = new ActivePlayState(thread, bookId, episodeId, revision ?? null, bank);
    this.threads.passing.openBook(bookId);
    play.loadSnapshot(await thread.findPlace(episodeId).catch(leave));
    const characters = (await this.partners.catalogue.getStoryCharacters(episodeId)) ?? {};
    if (run.isStale) return thread;
    this.currentPlay = play;
    this.valueResolver = this.resolverOf(bank, characters);
    this.preview.update(bank);
    return thread;
  }

  /** Where the room's story begins for its host, who stays in the room when that can't be had. */
  async checkoutForHosting(bookId: BookId, episodeId: EpisodeId, revision?: number | null) {
    const checkout = this.checkoutThread(AvailableThreads.MultiplayerHost, bookId, episodeId, revision);
    this.waits.cancel();
    await checkout;
    return this.play;
  }

  /**
   * A play on the live thread for somebody who only watches a room, whose memories the room supplies. The engine
   * isn't asked: it would open a thread for a book that the reader has never begun.
   */
  async checkoutForWatching({ story, id, version }: EpisodeInfoRecord, characters: StoryCharacters) {
    const run = this.checkouts.start();
    const bank = await this.banks.createForBook(story).catch(() => this.banks.createForUnknownBook());
    if (run.isStale) return;
    // Who watches keeps no place, so this one can't save.
    const thread = { bookId: story, threadDefinition: AvailableThreads.Multiplayer } as Thread;
    this.currentPlay = new ActivePlayState(thread, story, id, version, bank);
    this.valueResolver = this.resolverOf(bank, characters);
  }

  getCurrentEpisodeRevision() {
    return this.play.revision;
  }

  setEpisodeRevision(revision: number | null) {
    this.play.revision = revision;
  }

  getThreadForBook(definition: ThreadDefinition, bookId: BookId) {
    return this.threads.find(definition, bookId).catch(this.leaveWithoutProgress());
  }

  getAvailableEpisodes(bookId: BookId, episodes: readonly EpisodeRecord[]) {
    return this.threads.getAvailableEpisodes(bookId, episodes);
  }

  getCurrentEpisodeForBook(bookId: BookId) {
    return this.threads.getCurrentEpisodeForBook(bookId);
  }

  /** The episode to open for a reader who goes on with the book. */
  async getEpisodeIdForWherePlayerShouldResumeReadingBook({
    id: bookId,
    episodes = [],
  }: {
    id: BookId;
    /** In their order. */
    episodes?: readonly { id: EpisodeId }[];
  }): Promise<EpisodeId | undefined> {
    try {
      const current = await this.getCurrentEpisodeForBook(bookId);
      const currentId = current?.currentEpisodeId;
      if (!currentId) {
        if (!episodes[0]) throw new Error('The book has no episodes.');
        return episodes[0].id;
      }
      if (!current.isCurrentEpisodeComplete) return currentId;
      log.info(`[SaveLoad] Current episode for ${bookId} is complete. Getting the next episode.`);
      const place = episodes.findIndex(({ id }) => sameId(id, currentId));
      const next = place < 0 ? undefined : episodes[place + 1]?.id;
      if (next) log.info(`[SaveLoad] Next episode for ${currentId} is: ${next}`);
      else
        reportError(
          `[SaveLoad] Could not find next episode for ${currentId}. Falling back to current episode, even though it's completed.`,
        );
      return next ?? currentId;
    } catch (error) {
      reportError(`[SaveLoad] Error getting resume episode for ${bookId}`, error);
      return episodes[0]?.id;
    }
  }

  /** This and the next two are older names of the thread's own operations. */
  getThreadForEpisode(thread: Thread, episodeId: EpisodeId) {
    return thread.getSavePoints(episodeId);
  }

  resetThreadToEpisode(thread: Thread, _bookId: BookId, episodeId: EpisodeId) {
    return thread.resetToEpisode(episodeId);
  }

  resetThreadToSavePoint(thread: Thread, savePoint: ReplayPoint) {
    return thread.resetTo(savePoint);
  }

  getCurrentStoryGraphLocation(): StoryGraphLocation {
    const { branch, branchId, stepIndex } = this.play;
    return { branch, branchId, index: stepIndex };
  }

  getPreviousBranch() {
    return this.play.previousBranch ?? '';
  }

  /** The audience of a live session has no place of its own. */
  setStoryGraphLocation(branch: string, branchId: number, stepIndex: number, previousBranch: string | null) {
    if (this.play.thread.threadDefinition === AvailableThreads.MultiplayerAudience) return;
    Object.assign(this.play, { branch, branchId, stepIndex, previousBranch });
  }

  /** Saves the place without holding up the story. As a save point the reader can go back to it later. */
  async pushSavePointToServer(isSavePoint = false) {
    try {
      const { thread } = this.play;
      // What the engine doesn't take now is sent again by itself.
      thread.save(this.play.createSavePoint(), isSavePoint).catch(() => undefined);
    } catch (error) {
      reportError('Failed to push save point to server', error);
    }
  }

  /** Sends the reader's place again if the server hasn't got it. */
  async saveMissedPlace() {
    await this.threads.queue.sendUnsent();
  }

  /** Resolves once the episode's end has been saved, or after ten seconds; throws when saving failed. */
  async recordEpisodeCompletion(
    branch: string,
    branchId: number,
    stepIndex: number,
    previousBranch: string | null,
  ) {
    this.setStoryGraphLocation(branch, branchId, stepIndex, previousBranch);
    this.play.isComplete = true;
    await this.play.thread.save(this.play.createSavePoint());
  }

  /** A bank of its own, apart from the current play. */
  getMemoryBlueprint(bookId: BookId) {
    return this.banks.createForBook(bookId);
  }

  /** Loads what the episodes before have left into the given bank. */
  async getVariablesForStartOfEpisode(
    bank: MemoryBank,
    { bookId }: Pick<Thread, 'bookId'>,
    episodeNumber: number,
  ): Promise<MemoryValueMap> {
    if (episodeNumber !== 1) {
      const { server } = this.partners;
      const { variables } = await server.choiceMemory_getLastFinishedPlaythroughOfPreviousEpisode(
        bookId,
        episodeNumber,
      );
      bank.loadFromSaveState(variables);
    }
    return bank.getValueRecords();
  }

  /** Forgets what is kept of threads other than the main one. */
  clearLocalSavePointRepository() {
    this.threads.passing.clear();
  }

  async evaluateRememberActionsIfAny(step: RememberStep & { type: string }): Promise<RememberResult> {
    if (STORY_STATE[step.type as keyof typeof STORY_STATE] !== STORY_STATE.Remember)
      return { success: false, changes: [] };
    const result = this.rememberLogic.remember(step, this.play.memoryBank);
    this.preview.update(this.play.memoryBank);
    return result;
  }

  /** Takes over the memories of a live session. */
  setBulk(values: MemoryValueMap | null | undefined) {
    if (!values) return;
    this.play.memoryBank.setBulk(values);
    this.preview.update(this.play.memoryBank);
  }

  getMemoryValueDTO() {
    return this.play.memoryBank.getValueRecords();
  }

  computeDestinationBranch(step: Pick<StoryStep, 'check' | 'switch'>) {
    return this.switchLogic.computeDestinationBranch(step, this.resolver);
  }

  /** For markup that is clean already. */
  substituteVariables(text: string) {
    return this.textSubstitution.substituteMemoriesWithTheirCurrentValues(text, this.resolver);
  }

  /** The same with memories other than those of the current play. */
  substituteVariablesFrom(bank: MemoryBank, characters: StoryCharacters, text: string) {
    return this.textSubstitution.substituteMemoriesWithTheirCurrentValues(
      text,
      this.resolverOf(bank, characters),
    );
  }

  /** Marks an answer whose requirement isn't met. */
  updateChoiceButtonState(answer: RestrictedAnswer) {
    const restrictions = this.getChoiceAnswerRestrictions(answer);
    if (restrictions.length === 0) return;
    const has = (treatment: string) => restrictions.some(text => text.toLowerCase() === treatment);
    answer.isHidden = has('hide');
    answer.isDisabled = has('disable');
    answer.isChoiceMemoryDebug = runtime.CHOICE_MEMORY_SHOW_HIDDEN_BUTTONS;
  }

  getChoiceAnswerRestrictions({ requirement }: RestrictedAnswer): string[] {
    if (!requirement?.check) return [];
    const result = this.checkLogic.evaluateCheckQuery(requirement.check, this.resolver);
    // An author who doesn't say what becomes of the answer gets it locked, not open to everybody.
    return result ? [] : [requirement.visualTreatmentIfNotMet ?? 'disable'];
  }

  getMemoryDataForRewardModal({
    delta,
    memory,
  }: Pick<MemoryChangeReport, 'delta' | 'memory'>): UniversalRewardModalViewData {
    const texts = this.partners.getConfiguration(
      CLIENT_CONFIG.ChoiceMemoryProgressUi,
      'modal',
    ) as AlertTexts | null;
    const isLoss = delta !== undefined && delta < 0;
    return {
      title: (isLoss ? texts?.title?.removed : texts?.title?.gained) ?? '',
      subHeading: memory?.defaultChangeDescription ?? '',
      image: memory?.icon,
      imageText: delta === undefined ? '' : `${isLoss ? '' : '+'}${delta}`,
      buttonText: texts?.button ?? 'OK',
      uiModifications: {
        isImageTitleHidden: true,
        isBannerHidden: isLoss,
        isBurstHidden: isLoss,
        titleClassName: isLoss ? 'highlight-light' : undefined,
      },
    };
  }

  checkIfProgressionStory() {
    return this.play.memoryBank.checkIfProgressionStory();
  }

  getMemories() {
    return this.play.memoryBank.allMemories();
  }

  getMemoriesToShowIn(mode: string) {
    return this.play.memoryBank.getMemoriesToShowIn(mode);
  }

  getMemoryVisibilityForView(name: string, mode: string) {
    return this.play.memoryBank.getVisibilityForView(name, mode);
  }

  getHudMemoryTime(name: string) {
    return this.play.memoryBank.getHudMemoryTime(name);
  }

  /** Whether the reader shall hear of a change; of a change of where a memory shows they always do. */
  isMemoryVisibleInAnyModeOrView(name: string, type: string) {
    return (
      type === RememberTypes.VIEW ||
      this.getMemoryVisibilityForView(name, MemoryDisplayMode.HUD) ||
      this.getMemoryVisibilityForView(name, MemoryDisplayMode.ALERT)
    );
  }

  /** Returns the handler for a failure of the wait that begins now. The failure goes on to the caller. */
  private leaveWithoutProgress() {
    const wait = this.waits.start();
    return (error: unknown): never => {
      if (error instanceof ProgressUnavailable && !wait.isStale)
        this.partners.leaveWithNotice(GENERIC_FAILURE);
      throw error;
    };
  }

  private get play(): ActivePlayState {
    if (!this.currentPlay) throw new Error('No thread is checked out.');
    return this.currentPlay;
  }

  private get resolver(): IMemoryValueResolver {
    if (!this.valueResolver) throw new Error('No thread is checked out.');
    return this.valueResolver;
  }

  private resolverOf(bank: MemoryBank, characters: StoryCharacters) {
    return new CompositeMemoryValueResolver([
      new CharacterVariablesResolver(characters, bank, () => this.readerIdentity()),
      bank,
    ]);
  }

  private readerIdentity() {
    const { name = '', pronouns } = this.partners.player().getUserData();
    return { name, pronouns };
  }
}
