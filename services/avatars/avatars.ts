import { readFile } from 'node:fs/promises';
import { join, posix } from 'node:path';
import type { AvatarConfig } from '../../contracts/avatar-config';
import { fileOf } from '../../library/avatars/draw/files';
import { type Call, FileReply } from '../plumbing/framework';
import { LIBRARY_FOLDER } from '../sample-library';

const read = async (name: string) =>
  JSON.parse(await readFile(join(LIBRARY_FOLDER, 'avatars', name), 'utf8'));

/** The characters' part of the asset host: what they are made of, and the pictures. */
export const avatars = {
  'GET /prod/asset-manifest.json': () => read('asset-manifest.json'),
  'GET /prod/AvatarConfig.js': async ({ address }: Call): Promise<AvatarConfig> => ({
    ...(await read('AvatarConfig.json')),
    url: `${address}/assets/prod/`,
  }),
  // Below a root, ".." leads nowhere.
  'GET /prod/avatar/*': ({ params }: Call) =>
    new FileReply(fileOf(posix.normalize(`/avatar/${params['*']}`).slice(1))),
};
