import { execFileSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, dirname, join } from 'node:path';

const { env } = process;

/** The headless shell comes first: without a browser's own interface it needs half the processor time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
];

/** Where Chrome and Edge install themselves on systems that keep them off the PATH. */
const PROGRAMS = {
  darwin: {
    folders: ['/Applications', join(env.HOME ?? '', 'Applications')],
    files: ['Google Chrome', 'Chromium', 'Microsoft Edge'].map(name => `${name}.app/Contents/MacOS/${name}`),
  },
  win32: {
    folders: [env.LOCALAPPDATA, env.PROGRAMFILES, env['PROGRAMFILES(X86)']],
    files: ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'],
  },
};

function* places() {
  for (const name of NAMES) for (const folder of (env.PATH ?? '').split(delimiter)) yield join(folder, name);
  const { folders = [], files = [] } = PROGRAMS[process.platform] ?? {};
  for (const file of files) for (const folder of folders) if (folder) yield join(folder, file);
}

function lookUp() {
  if (env.CHROMIUM) return env.CHROMIUM;
  for (const file of places()) {
    try {
      accessSync(file, constants.X_OK);
      return file;
    } catch {
      // Not there.
    }
  }
  return undefined;
}

/** Debian's, with the fonts that the tests measure. */
function installPackage() {
  if (process.platform !== 'linux' || process.getuid?.() !== 0) return;
  const quiet = { stdio: 'ignore', env: { ...env, DEBIAN_FRONTEND: 'noninteractive' } };
  try {
    execFileSync('apt-get', ['update'], quiet);
    execFileSync('apt-get', ['install', '-y', 'chromium-headless-shell', 'fonts-noto-core'], quiet);
  } catch {
    // Playwright has one, too.
  }
}

/** Playwright's own headless shell: the one that it starts when it is told of no other. */
function installShell() {
  const cli = join(dirname(createRequire(import.meta.url).resolve('playwright-core/package.json')), 'cli.js');
  try {
    execFileSync(process.execPath, [cli, 'install', '--only-shell', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
    });
  } catch {
    throw new Error(
      'The tests need Chromium, Chrome or Edge: install one, or name its program in the setting CHROMIUM.',
    );
  }
}

let isShellReady = false;

/**
 * The browser that the tests drive: the setting CHROMIUM, else one that is installed. Where there is none, nothing: then
 * Playwright's own is ready, which it finds by itself.
 */
export function findBrowser() {
  const found = lookUp();
  if (found || isShellReady) return found;
  installPackage();
  const installed = lookUp();
  if (!installed) installShell();
  isShellReady = !installed;
  return installed;
}
