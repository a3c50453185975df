import { startWorker } from '../../core/markup';
import { BYTES_KEPT, bytesOf, LookPainter, type PlacedPicture, type Size } from './look-painter';
import type { LookAnswer, LookRequest } from './look-worker';
import workerAddress from './look-worker?worker&url';
import { RecentCache } from './recent-cache';

/**
 * Has looks put together beside the page, so that no tap waits for them: one bitmap for each, shared by all who
 * show it. Bitmaps are let go, never closed: somebody may still show them.
 */
export class LookStudio {
  private readonly looks = new RecentCache(BYTES_KEPT, bytesOf);
  /** By the id of the request; called without a look when the worker has none. */
  private readonly waiting = new Map<number, (look?: ImageBitmap) => void>();
  private readonly painter = new LookPainter();
  private worker: Worker | undefined;
  private lastId = 0;

  /** For a quiet moment: the first look then comes sooner. */
  prepare() {
    this.worker ??= this.startWorker();
  }

  /** What the worker doesn't manage, the page tries itself: a tap that waits is better than no character. */
  compose(layers: readonly PlacedPicture[], size?: Size): Promise<ImageBitmap> {
    // An inline picture is its own key: a new text of its length takes long to look up.
    const key = size
      ? layers.map(({ address, blend, rect }) => `${address} ${blend} ${rect}`).join()
      : layers[0]!.address;
    return this.looks.get(
      key,
      async () => (await this.order(layers, size)) ?? this.painter.paint(layers, size),
    );
  }

  private order(layers: readonly PlacedPicture[], size?: Size): Promise<ImageBitmap | undefined> {
    const request: LookRequest = { id: ++this.lastId, layers, size };
    return new Promise(resolve => {
      this.waiting.set(request.id, resolve);
      try {
        this.prepare();
        this.worker?.postMessage(request);
      } catch {
        this.giveUp();
      }
    });
  }

  private startWorker() {
    const worker = startWorker(workerAddress);
    worker.addEventListener('message', ({ data: { id, look } }: MessageEvent<LookAnswer>) => {
      this.waiting.get(id)?.(look);
      this.waiting.delete(id);
    });
    worker.addEventListener('error', () => this.giveUp());
    return worker;
  }

  /** The next look starts a new worker. */
  private giveUp() {
    this.worker?.terminate();
    this.worker = undefined;
    for (const goOn of this.waiting.values()) goOn();
    this.waiting.clear();
  }
}

export const lookStudio = new LookStudio();
