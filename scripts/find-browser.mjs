import { execFileSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The headless shell comes first: without a browser's own interface it needs half the processor time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
];

function lookUp() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of NAMES) {
    for (const folder of (process.env.PATH ?? '').split(delimiter)) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {
        // Not in this folder.
      }
    }
  }
  return undefined;
}

/** The browser that the tests drive: the setting CHROMIUM, else the first one on the PATH. */
export function findBrowser() {
  const found = lookUp();
  if (found) return found;
  if (process.platform === 'linux' && process.getuid?.() === 0) {
    try {
      const quiet = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
      execFileSync('apt-get', ['update'], quiet);
      execFileSync('apt-get', ['install', '-y', 'chromium-headless-shell', 'fonts-noto-core'], quiet);
    } catch {
      // Answered by the sentence below.
    }
  }
  const installed = lookUp();
  if (installed) return installed;
  throw new Error('The tests need Chromium: install it, or name its program in the setting CHROMIUM.');
}
