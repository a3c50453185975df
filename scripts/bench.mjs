import { register } from 'tsx/esm/api';
import { installPackages, run } from './steps.mjs';

/** Measured against the page that ships, and against the one that also has the development index. */
const BENCHES = {
  dist: ['start', 'story'],
  '.cache/dev-build': ['stage', 'list', 'avatars'],
};

installPackages();
const wanted = process.argv.slice(2);
register();
const { startServices } = await import('../services/plumbing/start.ts');
const { findBrowser } = await import('./find-browser.mjs');
const { chromium } = await import('playwright-core');

const format = value => (Number.isInteger(value) ? String(value) : value.toFixed(value < 10 ? 2 : 0));

for (const [page, names] of Object.entries(BENCHES)) {
  const chosen = names.filter(name => wanted.length === 0 || wanted.includes(name));
  if (chosen.length === 0) continue;
  run('npx', 'vite', 'build', '--logLevel', 'warn', ...(page === 'dist' ? [] : ['--mode', 'development']));
  const services = await startServices({ port: 0, state: 'memory', page });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  for (const name of chosen) {
    const { [name]: measure } = await import(`./bench/${name}.mjs`);
    for (const row of await measure(browser, services.address)) {
      const limit = row.limit === undefined ? '' : `(at most ${row.limit})`;
      console.log(`${row.name.padEnd(72)}${format(row.value).padStart(8)}  ${limit}`);
    }
  }
  await browser.close();
  await services.stop();
}
