/*
 * Walks through a book's branches and steps, with the choice memory as the one holder of the
 * current place; step, speaker and answers are worked out from it at each reading. A move goes
 * from answer or goOn through advance to follow, which sets the place and passes over Check and
 * Remember steps. Only then is the place saved. Nothing else may be used before open has finished.
 */
import type { EpisodeContent, StoryGoto, StoryStep } from '../../../contracts/story-content';
import { app } from '../../../src/app/registry';
import type { EpisodeMetadata } from '../../../src/catalog/episode-metadata';
import { type DecoratedAnswer, decorateWithViewSettings } from '../../../src/memory/answers/answer-look';
import type { AnswerPurchasingViewService } from '../../../src/memory/answers/answer-purchasing-view-service';
import type { AnswerPurchasingViewServiceFactory } from '../../../src/memory/answers/answer-purchasing-view-service-factory';
import { prepareAnswers } from '../../../src/memory/answers/choice-utils';
import type { ChoiceMemoryManager, RestrictedAnswer } from '../../../src/memory/choice-memory-manager';
import { AvailableThreads, type Thread } from '../../../src/memory/progress/threads';

export type OfferedAnswer = DecoratedAnswer & RestrictedAnswer;

/** Reads a book through the choice memory alone, without a stage. */
export class Reader {
  /**
   * Set by open together with the three fields below, and replaced by it when the next episode
   * begins.
   */
  episode!: EpisodeMetadata;
  private content!: EpisodeContent;
  private thread!: Thread;
  private sale!: AnswerPurchasingViewService;

  constructor(
    private readonly memory: ChoiceMemoryManager,
    private readonly purchases: AnswerPurchasingViewServiceFactory,
  ) {}

  /** Opens the book where its reader is. */
  async open(bookId: string) {
    await app.storyManager.getStoryById(bookId);
    const { episodes = [] } = (await app.storyManager.getEpisodeList(bookId)) ?? {};
    const id = await this.memory.getEpisodeIdForWherePlayerShouldResumeReadingBook({ id: bookId, episodes });
    this.episode = (await app.episodes.getStoryInfo(id ?? '')) as EpisodeMetadata;
    const { version } = this.episode;
    this.content = await app.episodeFiles.getStoryData(this.episode.id, version);
    this.sale = await this.purchases.create(this.episode.id, () => false);
    // Comes before the hidden steps are passed, since these read the place from the memory and
    // write to it.
    this.thread = await this.memory.checkoutThread(AvailableThreads.Main, bookId, this.episode.id, version);
    await this.passHiddenSteps();
  }

  /**
   * The cast relies on the place naming a step that exists; a missing branch or an index past its
   * end would give undefined.
   */
  get step(): StoryStep {
    const { branch, index } = this.memory.getCurrentStoryGraphLocation();
    return this.content.branches[branch]?.steps[index] as StoryStep;
  }

  get speaker(): string | undefined {
    const { alias } = this.step.character ?? {};
    // Undefined both for a step without a character and for an alias the episode doesn't list.
    return alias && this.content.characters[alias]?.name;
  }

  /** The answers of a choice as this reader may take them. */
  get answers(): OfferedAnswer[] {
    const { branch } = this.memory.getCurrentStoryGraphLocation();
    const rules = { costs: app.COSTS, countKeys: (id: string) => app.keys.getKeysByTrait(id).count };
    // Works on a copy, because the lines below write to the answers, and the episode's content
    // must stay as it was for the next reading.
    return prepareAnswers(structuredClone(this.step.answers ?? []), rules).map((answer, num) => {
      // The index after preparing, by which the page finds the pressed answer again.
      answer.num = num;
      const isOwned = !this.sale.requirePaymentForAnswer({ answer, branchName: branch, isAuthor: false });
      const offered: OfferedAnswer = decorateWithViewSettings(answer, { isOwned, isAuthor: false });
      // Called for its effect on the offered answer, as its result isn't used. It needs the
      // finished object and so comes last.
      this.memory.updateChoiceButtonState(offered);
      return offered;
    });
  }

  async answer(answer: OfferedAnswer) {
    const { branch } = this.memory.getCurrentStoryGraphLocation();
    const { id: episodeId, bookId, version: episodeVersion } = this.episode;
    const listing = { answer, branchName: branch, isAuthor: false };
    // Without the means, the store opens and the story stays where it is; the reader has to choose
    // again afterwards.
    if (!this.sale.canAffordAnswer(listing)) return this.sale.showStore();
    const request = { ...listing, bookId, requestedId: episodeId, episodeId, episodeVersion };
    const { success } = await this.sale.payForChoiceIfNecessary(request);
    // The second of two taps finds the story gone on.
    const isHere = this.memory.getCurrentStoryGraphLocation().branch === branch;
    if (success && isHere) await this.advance(answer.goto);
  }

  async goOn() {
    // An ending has no next step: the completion is recorded, and then the book is opened anew,
    // which asks the memory where to resume. The order matters, as that question should find the
    // episode completed.
    if (this.step.type !== 'Ending') return this.advance(this.step.goto);
    const { branch, branchId = 0, index } = this.memory.getCurrentStoryGraphLocation();
    await this.memory.recordEpisodeCompletion(branch, branchId, index, this.memory.getPreviousBranch());
    return this.open(this.episode.bookId);
  }

  async startOver() {
    const { bookId, id } = this.episode;
    // The thread is reset first, so that opening the book afterwards reads the place after the
    // reset.
    await this.thread.resetToEpisode(id);
    await this.open(bookId);
  }

  private async advance(goto: StoryGoto | undefined) {
    await this.follow(goto);
    // The step is read after the move, so the flag tells whether the new place is a choice. One
    // move makes one save, however many hidden steps were passed.
    await this.memory.pushSavePointToServer(this.step.type === 'Choice');
  }

  /**
   * A jump counts only if it names a branch. From step 4 of pier, no jump leads to step 5 of pier,
   * a jump to tower leads to its step 0, and one to tower with index 3 to its step 3.
   */
  private async follow(goto: StoryGoto | undefined) {
    const { branch, index } = this.memory.getCurrentStoryGraphLocation();
    const next = goto?.branch ?? branch;
    const step = goto?.branch ? (goto.index ?? 0) : index + 1;
    this.memory.setStoryGraphLocation(next, this.content.branches[next]?.id ?? 0, step, branch);
    await this.passHiddenSteps();
  }

  /**
   * Calls follow, which calls this again, until a step of another type is reached; a chain of
   * hidden steps must therefore lead to one. A Remember step is carried out before moving on, so
   * that a Check right after it sees the new value.
   */
  private async passHiddenSteps(): Promise<void> {
    const { step } = this;
    if (step.type === 'Check') return this.follow(this.memory.computeDestinationBranch(step));
    if (step.type !== 'Remember') return;
    await this.memory.evaluateRememberActionsIfAny(step);
    await this.follow(step.goto);
  }
}
