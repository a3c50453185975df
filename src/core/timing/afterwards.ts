import { log } from '../log';
import { replaceTimer } from './replace-timer';

type Job = () => void;

/** The frame with the answer needs its time on the screen's side too. */
const FRAME_MS = 50;

let waiting: Job[] = [];

/** Does what nobody waits for once the answer to the reader's tap has been painted. */
export function afterwards(job: Job) {
  if (waiting.push(job) === 1) replaceTimer(afterwards, 'paint', FRAME_MS, catchUp);
}

/** Does it now: the story is about to move on, also when a job fails. */
export function catchUp() {
  const jobs = waiting;
  waiting = [];
  for (const job of jobs) {
    try {
      job();
    } catch (error) {
      log.error('[Story] Something after a step has failed.', error);
    }
  }
}
