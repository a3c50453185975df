import { type Walk, walkBook } from '../library/compiler/walk';
import { type Service, service } from './plumbing/framework';
import { sampleLibrary } from './sample-library';

/** The checker's word on each revision, by "{episode}-{revision}". */
export type LibraryReport = Record<string, Omit<Walk, 'leaves'>>;

let report: LibraryReport | undefined;

function walkLibrary(): LibraryReport {
  const walks = sampleLibrary().flatMap(book => [...walkBook(book)]);
  return Object.fromEntries(
    walks.map(([{ entry }, { leaves: _, ...walk }]) => [`${entry.id}-${entry.version}`, walk]),
  );
}

/** For the development index; no server of the product has it. */
export const libraryReport: Service = service('/library', {
  'GET /report': () => {
    report ??= walkLibrary();
    return report;
  },
});
