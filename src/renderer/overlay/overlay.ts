import type { GameplayRendererInitOptions } from '../renderer-options';

/** The layer over the canvas, with what all of its parts follow. */
export interface Overlay {
  readonly layer: HTMLElement;
  stylesAlias: string;
  dialogueStyleFilter: string | null;
  readonly isMultiplayer: boolean;
  /** Often set after the stage has opened, so parts read it whenever they are built. */
  isTournament: boolean;
  destroy(): void;
}

/** Parts take their measures from the layer's units, one hundredth of its width and height each. */
export function createOverlay({
  parentElement,
  domLayerStyle = '',
  viewPortSize,
  styles,
  dialogueStyleFilter = null,
  isMultiplayer = false,
  isTournament = false,
}: GameplayRendererInitOptions): Overlay {
  const layer = document.createElement('div');
  layer.style.cssText = `position: absolute; top: 0; left: 0; width: 100%; height: 100%; contain: strict; pointer-events: none; ${domLayerStyle}`;
  layer.setAttribute('aria-live', 'polite');
  // Taps on a story have a pace of their own.
  layer.dataset.oneControl = '';
  const setUnits = ({ width, height }: { width: number; height: number }) => {
    layer.style.setProperty('--nrv-vw', `${width / 100}px`);
    layer.style.setProperty('--nrv-vh', `${height / 100}px`);
  };
  // Measured first, or the browser would lay out the page once more.
  setUnits(viewPortSize ?? sizeOf(parentElement));
  parentElement.append(layer);
  const resizes = new ResizeObserver(() => setUnits(sizeOf(parentElement)));
  if (!viewPortSize) resizes.observe(parentElement);
  return {
    layer,
    stylesAlias: styles?.alias ?? 'default',
    dialogueStyleFilter,
    isMultiplayer,
    isTournament,
    destroy() {
      resizes.disconnect();
      layer.remove();
    },
  };
}

/** On a phone the parent fills the window; on a wide window it is the phone-wide column. */
function sizeOf({ clientWidth, clientHeight }: HTMLElement) {
  if (clientWidth && clientHeight) return { width: clientWidth, height: clientHeight };
  return { width: innerWidth, height: innerHeight };
}
