/*
 * Takes the container out of the caller's props, mounts the cropper screen there and returns what
 * `mountScreen` gives back.
 */
import { mountScreen } from '../mount';
import type { Mount } from '../mount-types';
import {
  type CustomUserAvatarCropperProps,
  CustomUserAvatarCropperScreen,
} from './custom-user-avatar-cropper-screen';

export const renderCustomUserAvatarCropperScreen: Mount<CustomUserAvatarCropperProps> = ({
  container,
  ...props
}) => mountScreen(container, <CustomUserAvatarCropperScreen {...props} />);
