import { installPackages, run } from './steps.mjs';

const parts = process.argv.slice(2);
installPackages();
if (parts.includes('--dev')) {
  const books = ['--include', 'library/books/**/*'];
  run('npx', 'tsx', 'watch', '--clear-screen=false', ...books, 'services/main.ts', ...parts);
} else {
  run('npx', 'vite', 'build', '--logLevel', 'warn');
  run('npx', 'tsx', 'services/main.ts', ...parts);
}
