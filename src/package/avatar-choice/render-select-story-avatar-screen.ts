/*
 * Mounts the screen for choosing a story avatar through mountCards, with the caller's options.
 */
import { mountCards } from '../mount';
import type { MountOptions } from '../mount-types';
import { type SelectStoryAvatarProps, SelectStoryAvatarScreen } from './select-story-avatar-screen';

export const renderSelectStoryAvatarScreen = (options: MountOptions<SelectStoryAvatarProps>) =>
  mountCards(SelectStoryAvatarScreen, options);
