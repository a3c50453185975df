type Job = () => void;

/** A hidden page has no frames. */
const LONGEST_FRAME = 100;

let waiting: Job[] = [];

/** Does what nobody waits for once the answer to the reader's tap has been painted. */
export function afterwards(job: Job) {
  if (waiting.push(job) > 1) return;
  requestAnimationFrame(() => setTimeout(catchUp));
  setTimeout(catchUp, LONGEST_FRAME);
}

/** Does it now: the story is about to move on. */
export function catchUp() {
  const jobs = waiting;
  waiting = [];
  for (const job of jobs) job();
}
