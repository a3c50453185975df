import type { Scope } from '../../core/scope';
import { swipeInit } from '../../core/touch/swipes';
import { setShown } from '../../core/ui/parts';

/** The podium gets its moment before the next episode slides in. */
const PODIUM_MS = 2500;

/** The strip in which the podium and the next episode stand side by side. */
export class LeaderboardPanelSwitcher {
  static readonly TYPES = { TOP_THREE: 0, NEXT_STORY: 1 } as const;

  private readonly panelElements: (HTMLElement | undefined)[] = [];
  private currentPanelNum = 0;
  private isCelebrating = false;

  constructor(
    private readonly scope: Scope,
    private readonly container: HTMLElement,
  ) {
    const [forward, back] = [() => this.changeCurrentPanelNum(1), () => this.changeCurrentPanelNum(-1)];
    swipeInit(scope, container, { swipeleft: forward, swiperight: back });
    scope.listen(container, 'click', ({ target }) => {
      if (target.closest('.switch-arrow-right')) forward();
      if (target.closest('.switch-arrow-left')) back();
    });
  }

  /** Takes the place of the panel of that type; without an element that panel goes. */
  setPanel(type: 0 | 1, element: HTMLElement | undefined) {
    this.panelElements[type]?.remove();
    this.panelElements[type] = element;
    if (type === LeaderboardPanelSwitcher.TYPES.NEXT_STORY) this.container.append(element ?? '');
    else if (element) this.celebrate(element);
    this.changeCurrentPanelNum(this.isCelebrating ? 0 : 1);
  }

  private celebrate(podium: HTMLElement) {
    this.container.prepend(podium);
    this.isCelebrating = true;
    this.scope.after(PODIUM_MS, () => {
      this.isCelebrating = false;
      this.changeCurrentPanelNum(1);
    });
  }

  private changeCurrentPanelNum(delta: number) {
    const panels = this.panelElements.filter(panel => panel !== undefined);
    this.currentPanelNum = Math.max(0, Math.min(panels.length - 1, this.currentPanelNum + delta));
    this.container.style.translate = `${-100 * this.currentPanelNum}%`;
    for (const [index, panel] of panels.entries()) {
      panel.inert = index !== this.currentPanelNum;
      setShown(panel.querySelector('.switch-arrow')!, panels.length > 1);
    }
  }
}
