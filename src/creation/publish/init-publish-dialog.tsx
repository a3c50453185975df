/*
 * Mounts the publish dialog with a store of its own and starts loading the episode. The store
 * leaves through the exit that mountTool wraps, and gets its cover loader from here.
 */
import { createCanvas } from '../../core/pictures/canvas';
import type { PublishDialogProps } from '../../package/creation-tools';
import { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import type { Mount } from '../../package/mount-types';
import { mountTool } from '../mount-tool';
import { PublishDialog } from './publish-dialog';
import { PublishStore } from './publish-store';

/** As a data address, so that the cropper may export a picture from another server. */
async function loadCover(address: string) {
  // The order matters: crossOrigin must be set before src starts the request, or the canvas would
  // refuse to export the picture.
  const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', src: address });
  // Rejects when the picture can't be loaded; the store then goes on with an empty cover.
  await picture.decode();
  const canvas = createCanvas(picture.naturalWidth, picture.naturalHeight);
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  return canvas.toDataURL('image/png');
}

export const initPublishDialog: Mount<PublishDialogProps> = ({
  container,
  exitCallback,
  engine,
  episodeId,
  ...callbacks
}) =>
  mountTool(container, exitCallback, exit => {
    const store = new PublishStore(
      new CreationToolsEngineService(engine, { name: 'PublishDialog' }),
      episodeId,
      exit,
      loadCover,
    );
    // Not awaited, as load turns its own failures into store state.
    void store.load();
    return (
      <PublishDialog
        store={store}
        appEngineLogin={callbacks.appEngineLogin}
        processAppAccountLink={callbacks.processAppAccountLink}
      />
    );
  });
