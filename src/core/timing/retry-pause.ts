const FIRST = 2000;
const LONGEST = 60_000;

/** How long to wait after so many failures in a row: 2, 4, 8 … seconds, at most a minute. */
export const retryPause = (failures: number) => Math.min(FIRST * 2 ** Math.max(failures - 1, 0), LONGEST);
