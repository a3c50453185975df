/*
 * Mounts the default character for a view, draws its picture and the editor's canvas onto equal
 * canvases, and counts the differing values. The editor's avatar must already be drawn in the
 * page.
 */
import type { CharacterView } from '../../contracts/engine/creation';
import { createCanvas } from '../../src/core/pictures/canvas';
import { loadImage } from '../../src/core/pictures/images';
import { waitUntil } from '../../src/core/timing/waits';
import { mountRoot } from '../../src/package/mount';
import { DefaultCharacter } from '../../src/package/pictures/default-character';

function pixelsOf(picture: CanvasImageSource) {
  const context = createCanvas(843, 1200).getContext('2d')!;
  // The black ground makes every pixel opaque, so transparent parts compare as black and alpha
  // never differs.
  context.fillRect(0, 0, 843, 1200);
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, 843, 1200).data;
}

/** Runs in the page: how many colour values of the view's picture differ visibly from the avatar in the editor. */
export async function compare(view: CharacterView): Promise<number> {
  const container = document.createElement('div');
  await new Promise<void>((resolve, reject) =>
    mountRoot(
      container,
      <DefaultCharacter
        properties={view.properties}
        fetchCharacterView={async () => view}
        onLoad={resolve}
        onError={reject}
      />,
    ),
  );
  const picture = container.querySelector('img')!;
  await waitUntil(
    () => picture.src !== '',
    10,
    () => false,
  );
  const drawn = pixelsOf(await loadImage(picture.src));
  const composed = pixelsOf(document.querySelector<HTMLCanvasElement>('.AvatarView_img')!);
  // A difference of 24 still passes: 100 against 124 isn't counted, 100 against 125 is. One pixel
  // can count up to three times, for red, green and blue.
  return drawn.filter((value, at) => Math.abs(value - composed[at]!) > 24).length;
}
