/*
 * Carries out the memory actions of a hidden step and shows the reader what really changed. The
 * memory manager evaluates the step as a whole; then the changes are shown one after another, each
 * waiting for the alert before it. The boolean travels up from `alert` through `show` to `run` and
 * tells `StepMachine` whether to advance by itself.
 */
import { log } from '../../core/log';
import { MemoryDisplayMode } from '../../memory/variables/memory';
import { RememberTypes } from '../../memory/variables/remember-logic';
import type { MemoryChangeReport, RememberResult } from '../../memory/variables/remember-result';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay, PlayedStep } from '../episode-play';
import { addBreadcrumb, logAnalyticWithCommonReadingDetails } from '../reading-reports';
import { universalRewardModal } from '../reward-dialog/universal-reward-modal';
import type { TopPanel } from '../top-panel/top-panel';

/** Steps that change or test memories. The reader sees them only by what they change. */
export class HiddenSteps {
  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
    private readonly topPanel: TopPanel,
  ) {}

  /** Resolves when the story may go on; false when the room leads on. */
  async run(step: PlayedStep): Promise<boolean> {
    const result = await this.play.partners.choiceMemoryManager.evaluateRememberActionsIfAny(step);
    // A `Check` step is reported in `StoryAdvance`, when its branch is computed.
    if (step.type === 'Remember') this.report(step, result);
    // A failed evaluation shows nothing but doesn't hold up the story.
    if (!result.success) return true;
    for (const change of result.changes) {
      // Memories that kept their value are passed over. The first false ends the loop, so later
      // changes get no alert here.
      if (change.success && change.actuallyChanged && !(await this.show(change))) return false;
    }
    return true;
  }

  /** False when another phone leads the room on after the change. */
  private async show(change: MemoryChangeReport): Promise<boolean> {
    const { choiceMemoryManager } = this.play.partners;
    const { topPanel } = this;
    const { key, type, value } = change.memory!;
    // Such a change concerns what the top panel displays, so the panel is refreshed and no alert
    // opens.
    if (type === RememberTypes.VIEW) {
      topPanel.setMyProgressVisibility();
      topPanel.setHudMemoriesVisibility();
      return true;
    }
    if (choiceMemoryManager.getMemoryVisibilityForView(key, MemoryDisplayMode.ALERT)) {
      if (!(await this.alert(change))) return false;
    }
    // A memory may have both displays. The panel gets the new value after the alert has closed.
    if (choiceMemoryManager.getMemoryVisibilityForView(key, MemoryDisplayMode.HUD)) {
      topPanel.updateHudMemory(key, value);
    }
    return true;
  }

  private async alert(change: MemoryChangeReport): Promise<boolean> {
    const { state, thread, live, partners } = this.play;
    const data = partners.choiceMemoryManager.getMemoryDataForRewardModal(change);
    if (live.room.playing) return live.screen.showMemoryAlert({ ...data, thread });
    void this.renderer.hideTextBubble();
    // `StepMachine` lifts the cover at a visible step, so a change that comes before the first one
    // has to lift it here.
    state.showLoadingCover = false;
    try {
      await universalRewardModal.open({ ...data, thread }, undefined, true);
    } catch (error) {
      // The memory has changed already; a failing dialog must not stop the story.
      log.warn('[Story] A changed memory could not be shown.', error);
    }
    return true;
  }

  private report({ action }: PlayedStep, result: RememberResult) {
    addBreadcrumb(`Story remember event: ${JSON.stringify(result)}`);
    // The index keeps the changes apart in one flat record: the second one's type becomes
    // `cm_change1_type`. Unchanged memories are counted too.
    const changes = result.changes.flatMap(({ memory, valueBefore, delta, actuallyChanged }, index) => [
      [`cm_change${index}_type`, memory?.type],
      [`cm_change${index}_before`, valueBefore],
      [`cm_change${index}_after`, memory?.value],
      [`cm_change${index}_key`, memory?.key],
      [`cm_change${index}_delta`, delta],
      [`cm_change${index}_did_change`, actuallyChanged],
    ]);
    logAnalyticWithCommonReadingDetails(
      this.play,
      'story_remember',
      {},
      {
        cm_action_type: action?.type,
        cm_action_value: action?.value,
        cm_action_variable: action?.variable,
        cm_action_success: result.success,
        ...Object.fromEntries(changes),
      },
    );
  }
}
