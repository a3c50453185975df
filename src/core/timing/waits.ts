export const sleep = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));

/** The next animation frame. */
export const RAF = () => new Promise<number>(resolve => requestAnimationFrame(resolve));

/** Moves a value from `from` to `to`, a step every animation frame; the last one is exactly `to`. */
export async function numberTween(from: number, to: number, ms: number, step: (value: number) => void) {
  const start = performance.now();
  for (;;) {
    await RAF();
    const elapsed = performance.now() - start;
    if (elapsed >= ms) break;
    step(from + ((to - from) * elapsed) / ms);
  }
  step(to);
}

/** Tells the seconds left, once a second and down to 0, then resolves. */
export async function countdown(seconds: number, tell: (left: number) => void) {
  for (let left = seconds; left >= 0; left--) {
    await sleep(1000);
    tell(left);
  }
}

// biome-ignore lint/suspicious/noExplicitAny: sockets declare their events' data each in their own way.
type SocketListener = (data: any) => void;

interface Socket {
  once(event: string, listener: SocketListener): unknown;
  off(event: string, listener: SocketListener): unknown;
}

/** The data of the socket's next event of that name; fails after so many seconds. */
export async function waitFor<Data>(socket: Socket, event: string, seconds = 10): Promise<Data> {
  let listener = (_: Data) => {};
  const received = new Promise<Data>(resolve => {
    listener = resolve;
    socket.once(event, listener);
  });
  try {
    return await addTimeout(received, Math.max(0, Math.ceil(seconds * 10) * 100));
  } finally {
    socket.off(event, listener);
  }
}

/**
 * Resolves once the check holds, which is tested at once and then every `ms`. When the stop test holds first,
 * the promise never settles: whatever would follow is no longer wanted.
 */
export function waitUntil(check: () => boolean, ms: number, stop: () => boolean): Promise<void> {
  return new Promise(resolve => {
    const test = () => {
      const isReached = check();
      if (stop()) return;
      if (isReached) resolve();
      else setTimeout(test, ms);
    };
    test();
  });
}

/** Waits for what the caller can do without: nothing when it fails or takes longer. What it waits for goes on. */
export const waitAtMost = <Value>(promise: Promise<Value>, ms: number): Promise<Value | undefined> =>
  addTimeout(promise, ms).catch(() => undefined);

/** Settles as the promise does, or resolves with nothing when it takes too long. What it waits for goes on. */
export async function withPatience<Value>(promise: Promise<Value>, ms: number): Promise<Value | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeUp = new Promise<undefined>(resolve => {
    timer = setTimeout(() => resolve(undefined), ms);
  });
  try {
    return await Promise.race([promise, timeUp]);
  } finally {
    clearTimeout(timer);
  }
}

/** Settles as the promise does, or fails with "Timeout". What it waits for goes on. */
export function addTimeout<Value>(promise: Promise<Value>, ms: number): Promise<Value> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('Timeout')), ms);
    promise.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
