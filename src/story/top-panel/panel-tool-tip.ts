import { ToolTip, type ToolTipOptions } from '../../core/ui/components/tool-tip';
import { partsOf } from '../../core/ui/parts';

interface PanelToolTip extends Pick<ToolTipOptions, 'message' | 'className' | 'onDismiss'> {
  /** In hundredths of the phone's width; without it the tooltip's class places it. */
  at?: [x: number, y: number];
  /** The button on its right; without one it points to the left. */
  pointsAt?: HTMLElement;
}

const ofPhoneWidth = (hundredths: number) => `min(${hundredths}vw, ${hundredths / 100} * var(--phone-width))`;

/** Displays a tooltip in the panel. */
export function showPanelToolTip(panel: HTMLElement, { at, pointsAt, ...options }: PanelToolTip) {
  const { POINTING_SIDE, POINTING_VERTICAL_PLACEMENT } = ToolTip;
  const toolTip = new ToolTip({
    ...options,
    container: partsOf(panel)('tooltip-main-wrapper'),
    side: pointsAt ? POINTING_SIDE.RIGHT : POINTING_SIDE.LEFT,
    placement: pointsAt ? POINTING_VERTICAL_PLACEMENT.TOP : POINTING_VERTICAL_PLACEMENT.MIDDLE,
  });
  if (at) {
    toolTip.x = ofPhoneWidth(at[0]);
    toolTip.y = ofPhoneWidth(at[1]);
  }
  if (pointsAt) toolTip.element.style.width = `calc(${pointsAt.offsetLeft}px - ${toolTip.x})`;
  toolTip.display();
  return toolTip;
}
