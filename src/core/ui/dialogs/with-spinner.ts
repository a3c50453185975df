import { LoadingModal } from './loading-modal';

/** Covers the screen with a spinner until the work has ended, however it ends. */
export async function withSpinner<Result>(work: () => Promise<Result>, spinner = new LoadingModal()) {
  if (!spinner.isOpen()) void spinner.open();
  try {
    return await work();
  } finally {
    if (spinner.isOpen()) spinner.close(undefined, true);
  }
}
