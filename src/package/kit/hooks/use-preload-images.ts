/*
 * Loads a list of pictures and gives them out together, once the last has arrived. One failure is
 * enough to report an error instead.
 */
import { useEffect, useState } from 'react';
import { loadImage } from '../../../core/pictures/images';

interface PreloadedImages {
  loaded: boolean;
  /** In the order of the addresses. */
  images: HTMLImageElement[];
  error?: string;
}

const load = (address: string) =>
  loadImage(address).catch(() => Promise.reject(`Failed to load image: ${address}`));

export function usePreloadImages(addresses: readonly string[]): PreloadedImages {
  const [state, setState] = useState<PreloadedImages>({ loaded: false, images: [] });
  // A new list with the same addresses is no change.
  const key = JSON.stringify(addresses);
  // The effect depends on the text of the list, so an equal array made anew in each drawing starts
  // no second load.
  useEffect(() => {
    let isCurrent = true;
    Promise.all((JSON.parse(key) as string[]).map(load)).then(
      images => isCurrent && setState({ loaded: true, images }),
      (error: string) => {
        console.error('[usePreloadImages] Error:', error);
        // Keeps the pictures of an earlier success beside the error.
        if (isCurrent) setState(former => ({ ...former, error }));
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [key]);
  return state;
}
