/*
 * Shared style values, partly CSS variables that follow the theme and partly literals that a
 * change of theme does not reach.
 */
import type { CSSProperties } from 'react';

// The colours that carry a meaning in the package's screens; their values stand in the theme.
export const pinkColor = 'var(--accent)';
export const greyColor = 'var(--kit-grey)';
export const white = '#FFF';
export const red = 'var(--kit-red)';
export const inactiveBorder = 'var(--kit-inactive-border)';
export const peachGradient = 'var(--kit-peach-gradient)';
export const pinkGradient = 'var(--kit-pink-gradient)';
export const tealGradient = 'var(--kit-teal-gradient)';

/**
 * Literals by state: active and not active differ in their text and share one background.
 */
export const StepTypeButtonColor = {
  TextActive: '#FFFFFF',
  TextNotActive: '#656565',
  TextComingSoon: 'rgba(218, 218, 218, 0.3)',
  BackgroundActive: 'rgba(217, 217, 217, 0.1)',
  BackgroundNotActive: 'rgba(217, 217, 217, 0.1)',
  BackgroundComingSoon: 'rgba(217, 217, 217, 0.3)',
} as const;

/**
 * Goes into an image's style. The prefixed spellings stand side by side because a browser ignores
 * those it doesn't know.
 */
export const imagePreventDragStyle = {
  userDrag: 'none',
  WebkitUserDrag: 'none',
  MozUserDrag: 'none',
} as CSSProperties;
