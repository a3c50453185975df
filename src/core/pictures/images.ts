const IMAGE_CACHE = new Map<string, Promise<HTMLImageElement>>();
/** Beyond this the pictures that were asked for longest ago are let go. */
const CACHE_LIMIT = 100;

/** The decoded picture of an address; asked for again, the same one. */
export function loadImage(address: string): Promise<HTMLImageElement> {
  const cached = IMAGE_CACHE.get(address);
  const loading = cached ?? load(address);
  IMAGE_CACHE.delete(address);
  IMAGE_CACHE.set(address, loading);
  for (const oldest of IMAGE_CACHE.keys()) {
    if (IMAGE_CACHE.size <= CACHE_LIMIT) break;
    IMAGE_CACHE.delete(oldest);
  }
  return loading;
}

async function load(address: string) {
  const image = new Image();
  image.src = address;
  try {
    await image.decode();
    return image;
  } catch (cause) {
    IMAGE_CACHE.delete(address);
    throw new Error(`The picture ${address} can't be loaded.`, { cause });
  }
}

/** All or none, in the order of their addresses. */
export const loadAllImages = (addresses: readonly string[]) => Promise.all(addresses.map(loadImage));

/** Sets an element's background; the first picture lies on top, empty addresses are left out. */
export function setBackgroundImageURL(element: HTMLElement, ...addresses: (string | null | undefined)[]) {
  element.style.backgroundImage = addresses
    .filter(address => address)
    .map(address => `url("${address?.replace(/["\\\n]/g, encodeURIComponent)}")`)
    .join(', ');
}

export const readAsDataURL = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () =>
      reader.result ? resolve(String(reader.result)) : reject(new Error('Reader result is null'));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
