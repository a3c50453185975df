import { log } from '../../core/log';
import { askAhead } from '../../core/timing/ask-ahead';

interface Entry {
  loading: Promise<ImageBitmap | undefined>;
  picture?: ImageBitmap;
}

const SVG_SCALE = 2;

/** Drawings without pixels of their own are decoded by an image element, at twice their size. */
async function decodeDrawing(file: Blob): Promise<ImageBitmap> {
  const address = URL.createObjectURL(file);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return await createImageBitmap(image, {
      resizeWidth: image.naturalWidth * SVG_SCALE,
      resizeHeight: image.naturalHeight * SVG_SCALE,
    });
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** The extra words keep an answer apart from one that the page cached for a plain image, without permission to draw it. */
const addressOf = (url: string) => (/^(data|blob):/.test(url) ? url : `${url}?t=canvas`);

async function fetchPicture(url: string): Promise<ImageBitmap> {
  const response = await fetch(addressOf(url));
  if (!response.ok) throw new Error(`The picture was answered with ${response.status}.`);
  const file = await response.blob();
  // A blob is decoded off the main thread: no tap waits for it.
  return file.type.startsWith('image/svg') ? decodeDrawing(file) : createImageBitmap(file);
}

/** The first place of a story can be fetched before there is a stage. */
export const pictureOf = askAhead(fetchPicture, picture => picture.close());

/** Decoded pictures by address. Each is loaded once, however many ask for it. */
export class PictureCache {
  private readonly entries = new Map<string, Entry>();
  private readonly prefetched = new Set<string>();

  /** Only into the browser's cache: a picture that may never show takes no memory. */
  prefetch(url: string) {
    if (this.entries.has(url) || this.prefetched.has(url)) return;
    this.prefetched.add(url);
    fetch(addressOf(url), { priority: 'low' })
      .then(response => response.blob())
      .catch(() => this.prefetched.delete(url));
  }

  /** Resolves without a picture when it can't be had, or was removed meanwhile. */
  load(url: string): Promise<ImageBitmap | undefined> {
    const known = this.entries.get(url);
    if (known) return known.loading;
    const entry: Entry = {
      loading: pictureOf(url).then(
        picture => {
          if (this.entries.get(url) !== entry) {
            picture.close();
            return undefined;
          }
          entry.picture = picture;
          return picture;
        },
        error => {
          // An inline picture's address is the picture itself.
          log.warn(`[Stage] A picture is missing: ${url.slice(0, 120)}`, error);
          if (this.entries.get(url) === entry) this.entries.delete(url);
          return undefined;
        },
      ),
    };
    this.entries.set(url, entry);
    return entry.loading;
  }

  remove(url: string) {
    this.entries.get(url)?.picture?.close();
    this.entries.delete(url);
  }

  clear() {
    for (const url of [...this.entries.keys()]) this.remove(url);
  }

  get bytes() {
    let bytes = 0;
    for (const { picture } of this.entries.values())
      bytes += picture ? picture.width * picture.height * 4 : 0;
    return bytes;
  }
}
