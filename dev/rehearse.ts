import type { NextAnswer } from '../services/plumbing/rehearsal';

/** Makes the local servers' next answers of a path fail or wait. */
export const rehearse = (answer: NextAnswer) =>
  fetch('/dev/next', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(answer),
  });
