import { run } from './steps.mjs';

run('npx', 'tsc', '--noEmit');
run('npx', 'biome', 'check', '--diagnostic-level=warn', '--error-on-warnings', '.');
