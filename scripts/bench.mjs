import { readdirSync } from 'node:fs';
import { parse } from 'node:path';
import { register } from 'tsx/esm/api';
import { installPackages, run } from './steps.mjs';

installPackages();
// Must come before the imports below, which load TypeScript directly.
register();
const { closeBrowsers } = await import('../e2e/driver/browser.ts');
const { StandIn } = await import('../e2e/driver/stand-in.ts');

const all = readdirSync('e2e/benches').map(file => parse(file).name);
const wanted = process.argv.length > 2 ? process.argv.slice(2) : all;
if (wanted.some(name => !all.includes(name))) {
  console.error(`The benches are: ${all.join(', ')}.`);
  process.exit(1);
}

const built = new Set();

/** Builds the page once for each mode, and gives its folder. */
function build(development) {
  const mode = development ? 'development' : 'production';
  if (!built.has(mode)) run('npx', 'vite', 'build', '--logLevel', 'warn', '--mode', mode);
  built.add(mode);
  return development ? '.cache/dev-build' : 'dist';
}

/**
 * Whole numbers stay whole, small ones keep two decimals: 1.234 gives 1.23, and 12.6 gives 13.
 */
const format = value => (Number.isInteger(value) ? String(value) : value.toFixed(value < 10 ? 2 : 0));

for (const name of wanted) {
  const { bench } = await import(`../e2e/benches/${name}.ts`);
  const standIn = await StandIn.start({ page: build(bench.development), ...bench.services });
  try {
    for (const row of await bench.run(standIn)) {
      const limit = row.limit === undefined ? '' : `(at most ${row.limit})`;
      console.log(`${row.name.padEnd(72)}${format(row.value).padStart(8)}  ${limit}`);
    }
  } catch (error) {
    console.error(`The bench "${name}" failed.`, error);
    // Unlike `process.exit`, this lets the clean-up and the remaining benches run.
    process.exitCode = 1;
  }
  await standIn.stop();
  await closeBrowsers();
}
