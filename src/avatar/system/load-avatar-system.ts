import type { AssetManifest } from '../../../contracts/avatar-config';
import { assetsEnvironment, assetsUrl, PATH_TO_ASSETS } from '../../config/environments';
import { log } from '../../core/log';
import { fetchAvatarDocuments } from './avatar-documents';
import { AvatarSystem, type AvatarSystemConfig } from './avatar-system';
import shippedPictures from './shipped-pictures.json';

/** The pictures in the app's own folder "assets/img/". */
export const ASSET_MANIFEST: AssetManifest = shippedPictures;

/** Whether the picture ships with the app; the path may begin with "assets/img/". */
export const isKnownAsset = (path: string) =>
  path
    .replace(/^(assets\/)?(img\/)?/, '')
    .split('/')
    .reduce<AssetManifest | undefined>(
      (folder, name) => (folder && Object.hasOwn(folder, name) ? folder[name] : undefined),
      ASSET_MANIFEST,
    ) !== undefined;

let current: AvatarSystem | undefined;

/** The avatar system of the last load that succeeded. Who needs it to stay the same keeps it. */
export function getAvatarSystem(): AvatarSystem {
  if (!current) throw new Error('The characters are not loaded yet.');
  return current;
}

export async function loadAvatarSystemConfig(host: string, environment: string): Promise<AvatarSystemConfig> {
  const [assetManifest, config] = await fetchAvatarDocuments(host, environment);
  return {
    config,
    assetManifest,
    localAssetManifest: ASSET_MANIFEST,
    localAssetURL: `${import.meta.env.BASE_URL}${PATH_TO_ASSETS}img/`,
  };
}

/** Loads the characters anew. After a failure the last ones stay in use. */
export async function loadAvatarSystem(): Promise<void> {
  console.log('LOADING AVATAR SYSTEM');
  current = new AvatarSystem(await loadAvatarSystemConfig(assetsUrl, assetsEnvironment));
}

/** For the app's return to the front: nobody waits for it, and a failure is only logged. */
export const reloadAvatarSystem = () =>
  loadAvatarSystem().catch(error => log.warn('[Avatar] The characters were not loaded anew.', error));
