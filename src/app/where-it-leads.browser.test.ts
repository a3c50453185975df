/*
 * Checks each pairing of a reader's activity with a call, 24 in all, against the answer expected
 * for it. Every case first puts the shared `app` into the state that stands for the activity, then
 * asks `answerTo` and `mayLead`, sends one tap and asks `mayLead` again. The expected answers are
 * written out by hand, so a change to the rules has to be made here too.
 */
import { expect, it } from 'vitest';
import { type ReaderActivity, tapsSoFar } from './reader-activity';
import { app } from './registry';
import { answerTo, type Call, mayLead } from './where-it-leads';

/** What the root view, the player and the room say of a reader who does this. */
const READERS: Record<ReaderActivity, { view?: object; isNew?: boolean; isInRoom?: boolean }> = {
  starting: { view: { startPhase: 'opening' } },
  'first-run': { isNew: true },
  browsing: {},
  reading: { view: { screenClassName: 'story' } },
  room: { view: { screenClassName: 'story' }, isInRoom: true },
  writing: { view: { screenClassName: 'creationTools' } },
};

function be(activity: ReaderActivity) {
  const { view, isNew, isInRoom } = READERS[activity];
  Object.assign(app, {
    // `view` is spread last so that its fields win over the defaults: `reading` keeps `startPhase:
    // 'open'` but has `story` in place of `showcase`.
    getInstance: () => ({ startPhase: 'open', screenClassName: 'showcase', ...view }),
    user: { isTutorialComplete: () => !isNew },
    multiplayerManager: { needsSocket: isInRoom },
  });
}

it.each<[ReaderActivity, Call, string]>([
  ['starting', 'asked', 'go'],
  ['starting', 'late', 'go'],
  ['starting', 'return', 'go'],
  ['starting', 'new player', 'go'],
  ['first-run', 'asked', 'go'],
  ['first-run', 'late', 'go if untouched'],
  ['first-run', 'return', 'stay'],
  ['first-run', 'new player', 'go'],
  ['browsing', 'asked', 'go'],
  ['browsing', 'late', 'go if untouched'],
  ['browsing', 'return', 'stay'],
  ['browsing', 'new player', 'go'],
  ['reading', 'asked', 'go if it exists'],
  ['reading', 'late', 'stay'],
  ['reading', 'return', 'stay'],
  ['reading', 'new player', 'stay'],
  ['room', 'asked', 'go if it exists'],
  ['room', 'late', 'stay'],
  ['room', 'return', 'stay'],
  ['room', 'new player', 'stay'],
  ['writing', 'asked', 'go if it exists'],
  ['writing', 'late', 'stay'],
  ['writing', 'return', 'stay'],
  ['writing', 'new player', 'stay'],
])('%s, %s: %s', (activity, call, answer) => {
  be(activity);
  expect(answerTo(call)).toBe(answer);
  const taps = tapsSoFar();
  expect(mayLead(call, taps)).toBe(answer !== 'stay');
  dispatchEvent(new PointerEvent('pointerdown'));
  // After the tap `go if untouched` no longer leads, since the count has moved past `taps`; `go`
  // and `go if it exists` still do.
  expect(mayLead(call, taps)).toBe(answer.startsWith('go') && answer !== 'go if untouched');
});
