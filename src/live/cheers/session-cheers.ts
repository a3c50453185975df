import { app } from '../../app/registry';
import type { Scope } from '../../core/scope';
import type { SessionScreen } from '../../multiplayer/widgets/controls/multiplayer-controls';
import { addBreadcrumb } from '../../story/reading-reports';
import { type CheerContext, MultiplayerCheersPanel } from './multiplayer-cheers-panel';
import { MultiplayerHeartsRechargePanel } from './multiplayer-hearts-recharge-panel';
import { StreamCheersAndGoalsManager } from './stream-cheers-and-goals-manager';

/** Everything about cheers on one of a room's screens: pop-ups, goals, and the two sheets that take turns. */
export class SessionCheers {
  private readonly cheersPanel: MultiplayerCheersPanel;
  private readonly rechargePanel: MultiplayerHeartsRechargePanel;
  /** Set while the cheers panel is the exit prompt: lets the player leave. */
  private endExitPrompt: (() => void) | undefined;

  constructor(scope: Scope, el: HTMLElement, screen: SessionScreen, getContext: () => CheerContext) {
    new StreamCheersAndGoalsManager(scope, el, screen);
    this.cheersPanel = new MultiplayerCheersPanel(scope, el, {
      getContext,
      onDismiss: () => this.closePanels(),
      onBalanceTap: () => {
        if (screen === 'story') addBreadcrumb('Open hearts recharge panel');
        this.cheersPanel.close();
        this.rechargePanel.open();
        app.Managers.analytics.logEvent('multiplayer_iap_view_opened', { screen });
      },
    });
    this.rechargePanel = new MultiplayerHeartsRechargePanel(scope, el, () => {
      this.rechargePanel.close();
      void this.openCheersPanel();
    });
    scope.add(() => this.endExitPrompt?.());
  }

  async openCheersPanel() {
    if (!(await this.cheersPanel.open(this.endExitPrompt !== undefined))) this.closePanels();
  }

  /** Asks for a last cheer. Resolves when the prompt has closed, or could not open. */
  promptExit() {
    return new Promise<void>(resolve => {
      this.endExitPrompt = resolve;
      void this.openCheersPanel();
    });
  }

  closePanels() {
    this.cheersPanel.close();
    this.rechargePanel.close();
    this.endExitPrompt?.();
    this.endExitPrompt = undefined;
  }
}
