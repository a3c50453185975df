import { app } from '../app/registry';
import type { Platform } from '../platform/platform';

/** Of an address: parameters, and the links that end a sign-in, confirm an e-mail address or reset a password. */
const IN_ADDRESS =
  /([?&#;](?:device_?id|server_?id|token|code|password)=|\/u\/(?:authenticate|confirm|reset)\/)[^&#;\s"']+/gi;
const HIDDEN = '•••';
/** Deeper than any record that is worth sending. */
const DEPTH = 8;

/** The texts by which the servers know this player. */
const credentials = ({ device }: Pick<Platform, 'device'>) =>
  [
    device.nativeUniqueId,
    app.user?.serverId,
    app.user?.adminKey,
    ...Object.values(app.Managers.engineService?.authHeaders ?? {}),
  ].filter(Boolean) as string[];

/**
 * A copy of the value in which the player's credentials, and those in addresses, can't be read. Whatever
 * leaves the device for its makers' eyes passes here.
 */
export function withoutSecrets<Value>(value: Value, platform: Pick<Platform, 'device'>): Value {
  const known = credentials(platform);
  const clean = (text: string) =>
    known.reduce((rest, secret) => rest.replaceAll(secret, HIDDEN), text.replace(IN_ADDRESS, `$1${HIDDEN}`));
  const copy = (part: unknown, depth: number): unknown => {
    if (typeof part === 'string') return clean(part);
    if (typeof part !== 'object' || part === null) return part;
    if (depth === 0) return '…';
    if (Array.isArray(part)) return part.map(item => copy(item, depth - 1));
    return Object.fromEntries(Object.entries(part).map(([key, inner]) => [key, copy(inner, depth - 1)]));
  };
  return copy(value, DEPTH) as Value;
}
