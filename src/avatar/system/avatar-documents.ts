import type { AssetManifest, AvatarConfig } from '../../../contracts/avatar-config';
import { assetsEnvironment, assetsUrl } from '../../config/environments';
import { fetchJson } from '../../core/web/fetch-json';
import { packUrl } from '../../core/web/pack-url';

type Documents = Promise<[AssetManifest, AvatarConfig]>;

let prefetched: Documents | undefined;

/** Fetches both documents afresh: the pictures that the host has, and the characters' configuration. */
export function fetchAvatarDocuments(host: string, environment: string): Documents {
  const early = prefetched;
  prefetched = undefined;
  if (early && host === assetsUrl && environment === assetsEnvironment) return early;
  const t = Date.now();
  const read = <Answer>(name: string) =>
    fetchJson<Answer>(packUrl(`${host}/${environment}/${name}`, { t }), { credentials: 'omit' });
  return Promise.all([read<AssetManifest>('asset-manifest.json'), read<AvatarConfig>('AvatarConfig.js')]);
}

/** Starts the download while the app's own script loads; the next fetch takes it over, with its failure. */
export function prefetchAvatarDocuments() {
  prefetched = fetchAvatarDocuments(assetsUrl, assetsEnvironment);
  prefetched.catch(() => undefined);
}
