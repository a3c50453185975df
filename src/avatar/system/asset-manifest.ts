import type { AssetManifest } from '../../../contracts/avatar-config';

/** Whether the manifest has a file or folder at the path. */
export function holdsPath(manifest: AssetManifest, path: string): boolean {
  let place: AssetManifest | undefined = manifest;
  for (const segment of path.split('/')) {
    place = Object.hasOwn(place, segment) ? place[segment] : undefined;
    if (!place) return false;
  }
  return true;
}
