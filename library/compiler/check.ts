/** Checks the library and prints how long its episodes are: `npx tsx library/compiler/check.ts [folder]`. */
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { LibraryError } from './faults';
import { loadLibrary } from './load-library';
import { walkBook } from './walk';

/**
 * Two folders up from this module is the library itself, which is checked when no folder is given.
 */
const folder = process.argv[2] ?? dirname(dirname(fileURLToPath(import.meta.url)));

try {
  for (const book of loadLibrary(folder)) {
    console.log(`\n${book.record.title}`);
    for (const [{ entry }, walk] of walkBook(book)) {
      console.log(
        `  ${entry.chapter}.${entry.version} ${entry.title}: ${walk.shortest} to ${walk.longest} steps,`,
        `${Math.round(walk.typical)} typically, ${walk.total} in all; endings: ${walk.endings.join(', ')}`,
      );
      for (const problem of walk.problems) {
        console.log(`      ${problem}`);
        // Setting the code instead of exiting lets the remaining episodes and books be printed
        // too.
        process.exitCode = 1;
      }
    }
  }
} catch (error) {
  // A LibraryError is shown by its message alone; other errors keep their stack trace.
  if (!(error instanceof LibraryError)) throw error;
  console.error(error.message);
  process.exitCode = 1;
}
