/** After this a story goes on without the picture that it waits for. */
export const PICTURE_PATIENCE = 8000;

/** Resolves with the work's result, or without one when it takes too long; the work itself goes on. */
export async function withPatience<Result>(
  work: Promise<Result>,
  ms = PICTURE_PATIENCE,
): Promise<Result | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeUp = new Promise<undefined>(resolve => {
    timer = setTimeout(() => resolve(undefined), ms);
  });
  try {
    return await Promise.race([work, timeUp]);
  } finally {
    clearTimeout(timer);
  }
}
