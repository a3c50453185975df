import { join, resolve, sep } from 'node:path';
import { type Call, FileReply, Refusal } from './plumbing/framework';
import { LIBRARY_FOLDER } from './sample-library';

/** The programs that make the pictures and sounds lie in the same folders. */
const SERVED = /\.(jpg|png|webp|gif|svg|mp3|ogg|m4a|json|css)$/;

/** Serves the files of one of the library's folders; for paths that end with a star. */
export function libraryFiles(...folder: string[]) {
  const root = join(LIBRARY_FOLDER, ...folder);
  return ({ params }: Call) => {
    const file = resolve(root, params['*'] ?? '');
    if (!file.startsWith(root + sep) || !SERVED.test(file)) throw new Refusal(404);
    return new FileReply(file);
  };
}
