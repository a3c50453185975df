import { applyAllDefaultCSSVariables } from '../../layout-variables';

const measured = new Map<string, number>();
let measuredAt = '';

/** The pixels of a length expression, which may use the layout variables. Measured once for each window size. */
export function getCSSValue(expression: string): number {
  const size = `${window.innerWidth}x${window.innerHeight}`;
  if (size !== measuredAt) measured.clear();
  measuredAt = size;
  const pixels = measured.get(expression) ?? measure(expression);
  measured.set(expression, pixels);
  return pixels;
}

function measure(expression: string) {
  const probe = document.createElement('div');
  (document.getElementById('app-view') ?? document.body).append(probe);
  applyAllDefaultCSSVariables(probe);
  probe.style.position = 'absolute';
  probe.style.bottom = expression;
  const pixels = Number.parseFloat(getComputedStyle(probe).bottom) || 0;
  probe.remove();
  return pixels;
}
