/**
 * Makes the library's sounds; needs `ffmpeg` for the compressed files.
 * All of them: `npx tsx library/audio/make.ts`; some: the same with words of their names behind it.
 */
import { spawnSync } from 'node:child_process';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { loops, singles } from './sounds';

const here = dirname(fileURLToPath(import.meta.url));
const words = process.argv.slice(2);

function encode(name: string, wave: Buffer) {
  const file = join(here, `${name}.mp3`);
  const options = [
    '-y',
    '-loglevel',
    'error',
    '-i',
    '-',
    '-c:a',
    'libmp3lame',
    '-q:a',
    '6',
    '-map_metadata',
    '-1',
    '-id3v2_version',
    '0',
    file,
  ];
  const { status, stderr } = spawnSync('ffmpeg', options, { input: wave });
  if (status !== 0) throw new Error(`ffmpeg could not write ${name}: ${stderr}`);
  console.log(name);
}

const wanted = ([name]: [string, unknown]) => words.length === 0 || words.some(word => name.includes(word));
for (const [name, make] of Object.entries(loops).filter(wanted)) encode(name, make().wave(-30, -12));
for (const [name, make] of Object.entries(singles).filter(wanted)) encode(name, make().wave(-23, -8));
