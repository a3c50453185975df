import type { AssetManifest } from '../../../contracts/avatar-config';

/** The pictures of characters in the app's own folder "assets/img/". */
export const ASSET_MANIFEST: AssetManifest = { avatar: {} };
