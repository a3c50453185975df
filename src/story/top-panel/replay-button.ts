/*
 * Leads from the replay button through a menu of save points, and usually a confirmation, to the
 * host's reset. A remote flag decides whether the button is hidden, fades or stays, and `start`
 * has to load it before that choice counts. The one-time hint works with the fade: it holds the
 * buttons in view while it shows, and both ways of ending it meet in `removeReplayTooltip`. When
 * the scope ends, the hint, the menu and the confirmation close with it.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { REPLAY_BUTTON_VISIBILITY } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import type { ToolTip } from '../../core/ui/components/tool-tip';
import { partsOf, setShown } from '../../core/ui/parts';
import { AvailableThreads, type Thread } from '../../memory/progress/threads';
import { norvanStorage } from '../../storage/norvan-storage';
import type { ResetPoint } from '../replay/replay-points';
import { ResetGameModalSliding } from '../replay/reset-game-modal-sliding';
import { SavePointsReplayPointsMenu } from '../replay/save-points-replay-points-menu';
import type { HudFade } from './hud-fade';
import type { MyProgressButton } from './my-progress-button';
import { showPanelToolTip } from './panel-tool-tip';
import type { TopPanelHost } from './top-panel';

const REPLAY_TOOLTIP_SHOW_SETTING_KEY = 'replayTooltipShowSetting';
const REPLAY_BUTTON_VISIBILITY_TYPES = {
  FADE: 'replay_fade',
  HIDDEN: 'replay_hidden',
  SHOWN: 'replay_persistent',
} as const;
const { FADE, HIDDEN } = REPLAY_BUTTON_VISIBILITY_TYPES;

/** Readers who were there before the button have a flag of their own. */
async function readVisibility() {
  const { statsigManager } = app.Managers;
  const { ReplayButtonExistingUsers, ReplayButtonNewUsers, ReplayButtonVisibilityStartDate } =
    StatsigVariables;
  const { createdAt } = app.user.userData;
  // An account without a creation date is treated as a new one.
  if (!createdAt) return statsigManager.get(ReplayButtonNewUsers);
  const start = new Date(String(await statsigManager.get(ReplayButtonVisibilityStartDate)));
  // Any comparison with an invalid date is false, which would quietly make every dated account an
  // existing one. Throwing lets `start` log it and keep the default.
  if (Number.isNaN(start.getTime())) throw new Error('The start date is no date.');
  return statsigManager.get(new Date(createdAt) > start ? ReplayButtonNewUsers : ReplayButtonExistingUsers);
}

/** The way back to an earlier choice, and the hint that points at it once. */
export class ReplayButton {
  readonly el: HTMLElement;
  /**
   * The built-in default holds until the flag arrives, and stays if loading it fails.
   */
  private visibility: unknown = REPLAY_BUTTON_VISIBILITY;
  private toolTip: ToolTip | undefined;
  private menu: SavePointsReplayPointsMenu | undefined;
  private confirmation: ResetGameModalSliding | undefined;

  constructor(
    private readonly panel: HTMLElement,
    private readonly host: TopPanelHost,
    private readonly scope: Scope,
    private readonly fade: HudFade,
    private readonly myProgress: MyProgressButton,
  ) {
    this.el = partsOf(panel)('story-top-panel-replay-button');
    scope.add(() => {
      this.removeReplayTooltip();
      this.menu?.close();
      this.confirmation?.close();
    });
  }

  get fades() {
    // Fading needs both the flag and a thread that can be reset.
    return this.visibility === FADE && Boolean(this.host.threadDefinition?.canReset);
  }

  async start() {
    // Attached before the flag is awaited, so the button works while the flag loads and also when
    // that fails.
    if (this.host.threadDefinition?.canReset) this.scope.listen(this.el, 'click', () => this.onClickReplay());
    try {
      this.visibility = await readVisibility();
      setShown(this.el, this.visibility !== HIDDEN);
    } catch (error) {
      log.warn('[checkReplayButtonVisibility] error -', error);
    }
  }

  createReplayToolTip(choiceCount: number) {
    // The stored key is written when the hint is removed, so a hint that was never shown does not
    // use up its one time.
    if (this.toolTip || this.visibility === HIDDEN || norvanStorage.get(REPLAY_TOOLTIP_SHOW_SETTING_KEY))
      return;
    const settings = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'toolTip');
    if (!settings) return;
    const { choices, episode } = settings.conditions ?? {};
    // Either condition is enough. With a count of 10, a reader with 12 decisions is due at once;
    // with episode 2 and choice 3, a reader at two episodes is due from the third choice.
    const isDue =
      (choices && app.user.userData.history.decisions >= choices.count) ||
      (episode && app.user.getStoryProgressEpisodeCount() >= episode.number && choiceCount >= episode.choice);
    if (!isDue) return;
    const remove = () => this.removeReplayTooltip();
    // If the time runs out, the fade removes the hint and then hides the buttons. If the reader
    // dismisses it first, `release` cancels that timer and the buttons stay.
    if (this.visibility === FADE) this.fade.hold(settings.displayTimer, remove);
    this.toolTip = showPanelToolTip(this.panel, {
      message: settings.text,
      at: [21, 0],
      pointsAt: this.el,
      onDismiss: remove,
    });
  }

  onClickReplay() {
    const { state, thread } = this.host;
    this.removeReplayTooltip();
    // A second menu is not opened over an open one, and none is opened once the story has ended.
    if (!thread || this.menu?.isOpen || this.scope.isEnded) return;
    const episode = state?.episodeId && app.episodes.getFromStoriesById(state.episodeId);
    if (!episode) return log.error('StoryTopPanel onClickReplay: missing episodeData');
    const { bookId, id: episodeId, chapter: episodeNum, title: episodeTitle } = episode;
    this.menu = new SavePointsReplayPointsMenu({ bookId, episodeId, episodeNum, episodeTitle, thread });
    this.menu.setItemClickSelectCallback(point => this.onSavePointsReplayItemClick(point, thread));
    void this.menu.init();
  }

  private onSavePointsReplayItemClick(point: ResetPoint, thread: Thread) {
    const reset = () => this.host.resetStoryToSavePoint?.(point.savePoint);
    // Fun mode resets at once, without asking.
    if (thread.threadDefinition === AvailableThreads.FunMode) return void reset();
    this.confirmation = new ResetGameModalSliding({
      isButtonsHidden: false,
      closeOnXButtonClick: true,
      xButtonPosition: 'right',
      onOkButtonClick: async () => {
        // Hidden for the length of the reset, and brought back only if this story is still running
        // afterwards.
        this.myProgress.hide();
        await reset();
        // The reset was refused, and the story goes on.
        if (!this.scope.isEnded) this.myProgress.setMyProgressVisibility();
      },
    });
    const content = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'resetGameModal');
    void this.confirmation.open(content, point, thread);
  }

  private removeReplayTooltip() {
    // Several paths lead here, some for the same hint; clearing the field makes the later calls do
    // nothing.
    if (!this.toolTip) return;
    this.fade.release();
    norvanStorage.set(REPLAY_TOOLTIP_SHOW_SETTING_KEY, 'true');
    this.toolTip.destroy();
    this.toolTip = undefined;
  }
}
