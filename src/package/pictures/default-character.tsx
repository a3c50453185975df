/*
 * Turns character properties into an image. The look's key finds a cached view or has one fetched,
 * the drawer composites it on a canvas outside the page, and that canvas becomes the image's data
 * URL. The effect runs by key rather than by record, and its cleanup silences the callbacks of a
 * run that has been replaced.
 */
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react';
import type { CharacterView } from '../../../contracts/engine/creation';
import type { CharacterProperties } from '../../../contracts/story-content';
import { createCanvas } from '../../core/pictures/canvas';
import {
  generateCacheKey,
  getCharacterViewFromCache,
  saveCharacterViewToCache,
} from './character-view-cache';
import { DefaultCharacterDrawer } from './default-character-drawer';

interface DefaultCharacterProps extends Omit<ComponentProps<'img'>, 'onLoad' | 'onError'> {
  properties: CharacterProperties;
  fetchCharacterView(properties: CharacterProperties): Promise<CharacterView>;
  isFaceOnly?: boolean;
  onLoad?(): void;
  /** With the loader's failure, or with nothing when a layer can't be loaded. */
  onError?(error?: unknown): void;
}

/** A layered character as a PNG. A new record with the same look, or new callbacks, draw nothing anew. */
export function DefaultCharacter({
  properties,
  fetchCharacterView,
  isFaceOnly,
  onLoad,
  onError,
  alt = '',
  ...props
}: DefaultCharacterProps) {
  // One drawer serves the component for life, because a drawing only becomes stale when a newer
  // one starts on the same drawer.
  const [{ drawer, canvas }] = useState(() => ({
    drawer: new DefaultCharacterDrawer(),
    canvas: createCanvas(0, 0),
  }));
  // Undefined until the first drawing ends. Later the former picture stays in view while another
  // is drawn, or if that fails.
  const [source, setSource] = useState<string>();
  const key = generateCacheKey(properties);

  const loadView = useEffectEvent(async (key: string) => {
    // A failed fetch throws before the save, so nothing is cached for the key and the next run
    // asks again.
    const view = getCharacterViewFromCache(key) ?? (await fetchCharacterView(properties));
    saveCharacterViewToCache(key, view);
    return view;
  });
  const show = useEffectEvent(() => {
    setSource(canvas.toDataURL('image/png'));
    onLoad?.();
  });
  const fail = useEffectEvent((error?: unknown) => onError?.(error));

  useEffect(() => {
    let isCurrent = true;
    loadView(key).then(
      view =>
        isCurrent &&
        void drawer.draw(
          canvas,
          view,
          { isFaceOnly },
          () => isCurrent && show(),
          () => isCurrent && fail(),
        ),
      error => isCurrent && fail(error),
    );
    return () => {
      isCurrent = false;
    };
  }, [key, isFaceOnly, drawer, canvas]);

  return <img alt={alt} {...props} src={source} />;
}
