/*
 * Runs the checks in turn; the first failure ends the process.
 */
import { run } from './steps.mjs';

run('npx', 'tsc', '--noEmit');
run('node', 'scripts/check-imports.mjs');
run('npx', 'knip', '--no-progress', '--cache');
run('npx', 'biome', 'check', '--diagnostic-level=warn', '--error-on-warnings', '.');
