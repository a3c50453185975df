const SPACE_STEPS = [1, 2, 3, 4, 5, 6, 7, 8, 10, 12, 15, 20, 25, 30, 40, 50, 75, 90];
const FONT_STEPS = { xs: 5, sm: 6, md: 7, lg: 8, xl: 10, xxl: 12, xxxl: 16 };

/** The two scales in which the package's styles are sized. The app's page sets both bases from its own width. */
const DEFAULTS = [
  ['--space', '1vw'],
  ['--space--xs', 'calc(0.25 * var(--space))'],
  ...SPACE_STEPS.map(step => [`--${step}-space`, `calc(${step} * var(--space))`] as const),
  ['--font-size', '0.5vw'],
  ...Object.entries(FONT_STEPS).map(
    ([name, factor]) => [`--font-size--${name}`, `calc(${factor} * var(--font-size))`] as const,
  ),
] as const;

/** Sets the layout variables that the container neither has nor inherits. */
export function applyAllDefaultCSSVariables(container: HTMLElement) {
  const computed = getComputedStyle(container);
  // All reads come before the first write, so that styles are computed once.
  const missing = DEFAULTS.filter(([name]) => !computed.getPropertyValue(name));
  for (const [name, value] of missing) container.style.setProperty(name, value);
}
