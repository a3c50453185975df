/*
 * Installs the packages, stops early if no browser is found, then runs the checks, the tests, a
 * build and the end-to-end tests.
 */
import { installPackages, run } from './steps.mjs';

installPackages();
const { findBrowser } = await import('./find-browser.mjs');
try {
  findBrowser();
} catch (error) {
  console.error(error.message);
  process.exit(1);
}
run('npm', 'run', '--silent', 'check');
run('npx', 'vitest', 'run', '--project', 'node', '--project', 'browser');
run('npx', 'vite', 'build', '--logLevel', 'warn');
run('npx', 'vitest', 'run', '--project', 'e2e');
