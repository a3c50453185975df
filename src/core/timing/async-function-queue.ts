import { log } from '../log';

/** Runs jobs one after another in the order in which they came, and goes on after a failure. */
export class AsyncFunctionQueue {
  private queue: Promise<unknown> = Promise.resolve();

  enqueue(job: () => unknown) {
    this.queue = this.queue
      .then(job)
      .catch(error => log.error('Error encountered in AsyncFunctionQueue. Continuing execution.', error));
  }
}
