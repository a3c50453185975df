/*
 * Mounts the profile cropper into a container. It wraps the given engine in a
 * `CreationToolsEngineService` under this screen's name, passes the other options on to the
 * screen, and returns the disposer that unmounts it.
 */
import type { EngineService } from '../../net/engine-service';
import { CreationToolsEngineService } from '../engine/creation-tools-engine-service';
import { mountScreen } from '../mount';
import type { Mount } from '../mount-types';
import { type ProfileCropperProps, ProfileCropperScreen } from './profile-cropper-screen';

interface Options extends Omit<ProfileCropperProps, 'engineService'> {
  engine: EngineService;
  primaryAuthorId?: number | string;
}

export const renderProfileCropperScreen: Mount<Options> = ({
  container,
  engine,
  primaryAuthorId,
  ...props
}) => {
  const engineService = new CreationToolsEngineService(engine, {
    name: 'ProfileCropperScreen',
    primaryAuthorId,
  });
  return mountScreen(container, <ProfileCropperScreen {...props} engineService={engineService} />);
};
