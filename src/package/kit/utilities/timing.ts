import { replaceTimer } from '../../../core/timing/replace-timer';

export { sleep as wait } from '../../../core/timing/waits';

/** Runs the action after the delay, unless the same owner calls again before. Returns the cancellation. */
export const debounce = (owner: object, action: () => void, delay = 100) =>
  replaceTimer(owner, 'debounce', delay, action);
