import { type ReaderActivity, readerActivity, tapsSoFar } from './reader-activity';

/** What may lead the reader somewhere. */
export type Call =
  /** They have just tapped a link, a notification or "Join", or typed an address. */
  | 'asked'
  /** The link that has opened the app is known only now. */
  | 'late'
  /** The app is back in front, or a login was repeated. */
  | 'return'
  /** A login has shown that what is on screen is another player's. */
  | 'new player';

export type Answer =
  | 'go'
  /** Nothing closes before it is known that there is something to open; else a notice is all. */
  | 'go if it exists'
  /** Once the reader has tapped something it is too late. */
  | 'go if untouched'
  /** A link that doesn't lead now waits for the next visit of the feed. */
  | 'stay';

/** The one place that decides whether something leads the reader away from what they are doing. */
const ANSWERS: Record<ReaderActivity, Record<Call, Answer>> = {
  starting: { asked: 'go', late: 'go', return: 'go', 'new player': 'go' },
  'first-run': { asked: 'go', late: 'go if untouched', return: 'stay', 'new player': 'go' },
  browsing: { asked: 'go', late: 'go if untouched', return: 'stay', 'new player': 'go' },
  reading: { asked: 'go if it exists', late: 'stay', return: 'stay', 'new player': 'stay' },
  room: { asked: 'go if it exists', late: 'stay', return: 'stay', 'new player': 'stay' },
  writing: { asked: 'go if it exists', late: 'stay', return: 'stay', 'new player': 'stay' },
};

export const answerTo = (call: Call) => ANSWERS[readerActivity()][call];

/** `tapsBefore`: how many taps there had been when it was asked for. */
export function mayLead(call: Call, tapsBefore = tapsSoFar()) {
  const answer = answerTo(call);
  return answer === 'go if untouched' ? tapsSoFar() === tapsBefore : answer !== 'stay';
}
