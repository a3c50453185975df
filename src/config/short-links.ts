import { serverEnv } from './environments';

/** Local links are made on any of the simulated phones' hosts: localhost, player2.localhost, … */
const local = `${(globalThis.location?.host ?? 'localhost').replace(/^.*\.(?=localhost)/, '')}/l/`;

/** What stands between the scheme and the id of the app's own short links. */
export const SHORT_LINK_PREFIXES =
  serverEnv === 'local' ? [local] : ['norvan.links.example/', 'norvan.test-links.example/'];
