import { log } from '../log';
import { replaceTimer } from './replace-timer';

type Job = () => void;

/** The frame with the answer needs its time on the screen's side too. */
const FRAME_MS = 50;

const waiting: Job[] = [];

/** Does what nobody waits for once the answer to the reader's tap has been painted. */
export function afterwards(job: Job) {
  if (waiting.push(job) === 1) replaceTimer(afterwards, 'next', FRAME_MS, runNext);
}

/** Does it now: the story is about to move on, also when a job fails. */
export function catchUp() {
  waiting.splice(0).forEach(run);
}

/** One job a task: together they would keep the next tap waiting on a slow phone. */
function runNext() {
  const job = waiting.shift();
  if (waiting.length > 0) replaceTimer(afterwards, 'next', 0, runNext);
  if (job) run(job);
}

function run(job: Job) {
  try {
    job();
  } catch (error) {
    log.error('[Story] Something after a step has failed.', error);
  }
}
