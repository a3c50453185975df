import { startWorker } from '../../core/markup';
import { BYTES_KEPT, bytesOf, type PlacedPicture, type Size } from './look-painter';
import type { LookAnswer, LookRequest } from './look-worker';
import workerAddress from './look-worker?worker&url';
import { RecentCache } from './recent-cache';

interface Waiting {
  resolve(look: ImageBitmap): void;
  reject(reason: Error): void;
}

/**
 * Has looks put together beside the page, so that no tap waits for them: one bitmap for each, shared by all who
 * show it. Bitmaps are let go, never closed: somebody may still show them.
 */
export class LookStudio {
  private readonly looks = new RecentCache(BYTES_KEPT, bytesOf);
  private readonly waiting = new Map<number, Waiting>();
  private worker: Worker | undefined;
  private lastId = 0;

  /** Without a size the look is a single picture, in its own. */
  compose(layers: readonly PlacedPicture[], size?: Size): Promise<ImageBitmap> {
    const key = layers.map(({ address, blend, rect }) => `${address} ${blend} ${rect}`).join();
    return this.looks.get(key, () => this.order(layers, size));
  }

  private order(layers: readonly PlacedPicture[], size?: Size): Promise<ImageBitmap> {
    this.worker ??= this.start();
    const request: LookRequest = { id: ++this.lastId, layers, size };
    return new Promise((resolve, reject) => {
      this.waiting.set(request.id, { resolve, reject });
      this.worker?.postMessage(request);
    });
  }

  private start() {
    const worker = startWorker(workerAddress);
    worker.addEventListener('message', ({ data }: MessageEvent<LookAnswer>) => {
      const order = this.waiting.get(data.id);
      this.waiting.delete(data.id);
      if ('look' in data) order?.resolve(data.look);
      else order?.reject(new Error(data.error));
    });
    worker.addEventListener('error', () => this.giveUp());
    return worker;
  }

  /** The next look starts a new worker. */
  private giveUp() {
    this.worker?.terminate();
    this.worker = undefined;
    for (const { reject } of this.waiting.values()) reject(new Error('Looks can’t be put together.'));
    this.waiting.clear();
  }
}

export const lookStudio = new LookStudio();
