import type { AssetManifest } from '../../../contracts/avatar-config';

/** Whether the manifest has a file or folder at the path. */
export function holdsPath(manifest: AssetManifest, path: string): boolean {
  const end = path.indexOf('/');
  const segment = end < 0 ? path : path.slice(0, end);
  const place = Object.hasOwn(manifest, segment) && manifest[segment];
  return Boolean(place) && (end < 0 || holdsPath(place as AssetManifest, path.slice(end + 1)));
}
