import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

const STAMP = 'node_modules/.norvan-packages';

/** Runs a command in the foreground and ends this process with it when it fails. */
export function run(command, ...parts) {
  const { status } = spawnSync(command, parts, { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) process.exit(status ?? 1);
}

/** Installs the packages when they are missing or another version of the lock file asks for others. */
export function installPackages() {
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  console.log('Installing the packages…');
  run('npm', existsSync('node_modules') ? 'install' : 'ci', '--no-fund', '--no-audit', '--loglevel=error');
  writeFileSync(STAMP, wanted);
}
