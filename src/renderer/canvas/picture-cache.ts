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

async function fetchPicture(url: string): Promise<ImageBitmap> {
  const isInline = /^(data|blob):/.test(url);
  // The extra words keep this answer apart from one that the page cached for a plain image, without permission to draw it.
  const response = await fetch(isInline ? url : `${url}?t=canvas`);
  if (!response.ok) throw new Error(`The picture was answered with ${response.status}.`);
  const file = await response.blob();
  // A blob is decoded off the main thread: no tap waits for it.
  return file.type.startsWith('image/svg') ? decodeDrawing(file) : createImageBitmap(file);
}

/** Decoded pictures by address. Each is loaded once, however many ask for it. */
export class PictureCache {
  private readonly entries = new Map<string, Entry>();

  /** Resolves without a picture when it can't be had, or was removed meanwhile. */
  load(url: string): Promise<ImageBitmap | undefined> {
    const known = this.entries.get(url);
    if (known) return known.loading;
    const entry: Entry = {
      loading: fetchPicture(url).then(
        picture => {
          if (this.entries.get(url) !== entry) {
            picture.close();
            return undefined;
          }
          entry.picture = picture;
          return picture;
        },
        error => {
          console.warn('[Stage] A picture is missing:', url, error);
          if (this.entries.get(url) === entry) this.entries.delete(url);
          return undefined;
        },
      ),
    };
    this.entries.set(url, entry);
    return entry.loading;
  }

  has(url: string) {
    return this.entries.get(url)?.picture !== undefined;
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
