import { readFileSync } from 'node:fs';
import { loadEnv } from 'vite';

const EXAMPLE = '.env.prod.example';

/** The settings that the "prod" build can't do without, each with the example's value. */
export const exampleSettings = () =>
  Object.fromEntries(
    [...readFileSync(EXAMPLE, 'utf8').matchAll(/^(\w+)="?(.*?)"?$/gm)].map(([, name, value]) => [
      name,
      value,
    ]),
  );

/** The hosts whose pictures the page may show: others would learn who looks at a stranger's portrait. */
function pictureHosts(settings) {
  const game = `https://${settings.VITE_GAME_LABEL || 'game'}.${settings.VITE_LIVE_DOMAIN}`;
  const servers = ['IMAGES', 'ASSETS', 'BACKGROUNDS', 'CURATED_COVERS'].map(
    name => new URL(settings[`VITE_${name}_URL`]).origin,
  );
  return [...new Set([game, ...servers]), settings.VITE_PICTURE_HOSTS ?? ''].join(' ').trim();
}

/** Their addresses are continued by a file's name, those of the others by "/" and a path. */
const FOLDERS = ['VITE_EPISODES_URL', 'VITE_CURATED_COVERS_URL'];

/** Every address as the code expects it, whether or not the setting ends with a slash. */
const addresses = settings =>
  Object.entries(settings)
    .filter(([name]) => name.endsWith('_URL') && name !== 'VITE_COPYRIGHT_LAW_URL')
    .map(([name, address]) => {
      const end = FOLDERS.includes(name) ? '/' : '';
      return [`import.meta.env.${name}`, JSON.stringify(address && address.replace(/\/+$/, '') + end)];
    });

/** The plugin of the "prod" build: it shuts the developers' tools out, and stops when a setting is missing. */
export const prodSettings = {
  name: 'prod-settings',
  config() {
    const settings = loadEnv('prod', '.');
    const missing = Object.keys(exampleSettings()).filter(name => !settings[name]);
    if (missing.length > 0)
      throw new Error(`These settings are missing (see ${EXAMPLE}): ${missing.join(', ')}`);
    // One alone would keep the app from starting.
    const wrong = Object.keys(settings).filter(
      name => /_(URL|PAGE)$/.test(name) && settings[name] && !URL.canParse(settings[name]),
    );
    if (wrong.length > 0)
      throw new Error(`These settings must be whole addresses, with "https://": ${wrong.join(', ')}`);
    return {
      define: {
        ...Object.fromEntries(addresses(settings)),
        'import.meta.env.VITE_ENVIRONMENT': '"prod"',
        'import.meta.env.VITE_DEVELOPER_MODE': '""',
        'import.meta.env.VITE_ALLOW_DEBUG_VIEW': '""',
        'import.meta.env.VITE_SERVER_OVERRIDE': 'undefined',
      },
    };
  },
  transformIndexHtml: html =>
    html.replace("img-src 'self'", `img-src 'self' ${pictureHosts(loadEnv('prod', '.'))}`),
};
