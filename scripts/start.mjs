import { randomUUID } from 'node:crypto';
import { installPackages, run } from './steps.mjs';

const parts = process.argv.slice(2);
installPackages();
if (parts.includes('--dev')) {
  process.env.VITE_DEVELOPER_MODE ??= 'true';
  process.env.VITE_ALLOW_DEBUG_VIEW ??= 'true';
  // The page and the stand-in share this credential of the developer menu's balance buttons.
  process.env.VITE_SERVER_OVERRIDE ??= randomUUID();
  const books = ['--include', 'library/books/**/*'];
  run('npx', 'tsx', 'watch', '--clear-screen=false', ...books, 'services/main.ts', ...parts);
} else {
  run('npx', 'vite', 'build', '--logLevel', 'warn');
  run('npx', 'tsx', 'services/main.ts', ...parts);
}
