import { inflateSync } from 'node:zlib';

/** A frame header of a JPEG names the size; C4, C8 and CC are other segments. */
const isJpegFrame = (marker: number) =>
  marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);

/** What else may stand before the frame header, with its length behind it. */
const isJpegSegment = (marker: number) => marker === 0xc4 || marker === 0xcc || marker >= 0xdb;

/** Thousands of scans over one picture, each a few bytes long, keep a browser busy for minutes. Files have about ten. */
const MOST_SCANS = 50;

function jpegSize(bytes: Buffer) {
  if (bytes.toString('latin1').split('\xff\xda').length > MOST_SCANS) return [];
  for (let at = 2; bytes[at] === 0xff; ) {
    const marker = bytes.readUInt8(at + 1);
    if (isJpegFrame(marker)) return [bytes.readUInt16BE(at + 7), bytes.readUInt16BE(at + 5)];
    // Browsers skip any other marker; taking what follows for its length would lead past the frame header.
    if (!isJpegSegment(marker)) return [];
    // Any number of FF may stand before a marker.
    at += marker === 0xff ? 1 : 2 + bytes.readUInt16BE(at + 2);
  }
  return [];
}

/** How often an animated picture's sides count: a browser unpacks it anew for each frame. */
const ANIMATED = 3;

const countMotion = (sides: number[], isAnimated: boolean) =>
  isAnimated ? sides.map(side => side * ANIMATED) : sides;

/** The most bytes of one chunk before a PNG's pixels; usual profiles and notes have a few thousand. */
const LARGEST_CHUNK = 100_000;
/** A profile of 90 kB can unpack to 90 MB, for which a browser halts its page. */
const LARGEST_PROFILE = 1_000_000;

function unpacksTooLarge(profile: Buffer) {
  try {
    // A name, an empty byte and the kind of compression stand before it.
    inflateSync(profile.subarray(profile.indexOf(0) + 2), { maxOutputLength: LARGEST_PROFILE });
    return false;
  } catch (error) {
    // Browsers pass over a broken profile.
    return (error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE';
  }
}

function pngSize(bytes: Buffer) {
  if (bytes.toString('latin1', 12, 16) !== 'IHDR') return [];
  let isAnimated = false;
  let hasPixels = false;
  // Programs may leave anything behind the end.
  for (let at = 8, kind = ''; kind !== 'IEND'; ) {
    const length = bytes.readUInt32BE(at);
    kind = bytes.toString('latin1', at + 4, at + 8);
    const content = bytes.subarray(at + 8, at + 8 + length);
    if (content.length < length) return [];
    hasPixels ||= kind === 'IDAT';
    isAnimated ||= kind === 'acTL';
    if (!hasPixels && length > LARGEST_CHUNK) return [Infinity];
    if (kind === 'iCCP' && unpacksTooLarge(content)) return [Infinity];
    at += 12 + length;
  }
  return countMotion([bytes.readUInt32BE(16), bytes.readUInt32BE(20)], isAnimated);
}

/** Browsers enlarge a GIF to hold its frames, whatever size its header names. */
function gifSize(bytes: Buffer) {
  let [width, height] = [bytes.readUInt16LE(6), bytes.readUInt16LE(8)];
  let frames = 0;
  const colourTable = (flags: number) => (flags & 0x80 ? 3 * 2 ** (1 + (flags & 7)) : 0);
  let at = 13 + colourTable(bytes.readUInt8(10));
  while (at < bytes.length) {
    const block = bytes.toString('latin1', at, at + 1);
    if (block === ';') break;
    if (block === ',') {
      frames += 1;
      width = Math.max(width, bytes.readUInt16LE(at + 1) + bytes.readUInt16LE(at + 5));
      height = Math.max(height, bytes.readUInt16LE(at + 3) + bytes.readUInt16LE(at + 7));
      at += 11 + colourTable(bytes.readUInt8(at + 9));
    } else if (block === '!') at += 2;
    else return [];
    // Pieces of data follow, each behind its length, up to an empty one.
    while (bytes.readUInt8(at) > 0) at += 1 + bytes.readUInt8(at);
    at += 1;
  }
  return countMotion([width, height], frames > 1);
}

function webpSize(bytes: Buffer) {
  const kind = bytes.toString('latin1', 12, 16);
  if (kind === 'VP8X') {
    const isAnimated = Boolean(bytes.readUInt8(20) & 2);
    return countMotion([1 + bytes.readUIntLE(24, 3), 1 + bytes.readUIntLE(27, 3)], isAnimated);
  }
  if (kind === 'VP8L') {
    const bits = bytes.readUInt32LE(21);
    return [1 + (bits & 0x3fff), 1 + ((bits >> 14) & 0x3fff)];
  }
  return [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff];
}

const READERS: Record<string, (bytes: Buffer) => number[]> = {
  'image/png': pngSize,
  'image/gif': gifSize,
  'image/jpeg': jpegSize,
  'image/webp': webpSize,
};

/**
 * The longer side in pixels of what a browser would unpack, animated or not: 0 when the file is broken, and
 * endless when more than pixels would unpack.
 */
export function longerSide(bytes: Buffer, type: string): number {
  try {
    return Math.max(0, ...(READERS[type]?.(bytes) ?? []));
  } catch {
    return 0;
  }
}
