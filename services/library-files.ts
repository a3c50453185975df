import { join, resolve, sep } from 'node:path';
import { type Call, FileReply, Refusal } from './plumbing/framework';
import { LIBRARY_FOLDER } from './sample-library';

/** Serves the files of one of the library's folders; for paths that end with a star. */
export function libraryFiles(...folder: string[]) {
  const root = join(LIBRARY_FOLDER, ...folder);
  return ({ params }: Call) => {
    const file = resolve(root, params['*'] ?? '');
    if (!file.startsWith(root + sep)) throw new Refusal(404);
    return new FileReply(file);
  };
}
