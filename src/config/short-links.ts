import { IS_LOCAL } from './environments';

/**
 * What stands between the scheme and the id of the app's own short links. Local ones are made on any of the
 * simulated phones' hosts: localhost, player2.localhost, …
 */
export const SHORT_LINK_PREFIXES: string[] = IS_LOCAL
  ? [`${(globalThis.location?.host ?? 'localhost').replace(/^.*\.(?=localhost)/, '')}/l/`]
  : import.meta.env.VITE_SHORT_LINK_PREFIXES.split(',');
