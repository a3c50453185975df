import { app } from '../app/registry';
import type { Platform } from '../platform/platform';

/** Every text by which the servers know this player; none of them may be told to anybody else. */
export const credentialsOf = ({ device }: Pick<Platform, 'device'>) => [
  device.nativeUniqueId,
  app.user?.getUserData().serverId,
  ...Object.values(app.Managers.engineService?.authHeaders ?? {}),
];
