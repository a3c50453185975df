/*
 * Compares starts of the app by the time until the landing content shows: a plain start, one by a
 * short link, and two in which a service hangs. Each start gets a new phone, so nothing kept from
 * an earlier one can speed it up. All results are ratios to the plain start.
 */
import { sampleLibrary } from '../../services/sample-library';
import { ALLOWS_NOTIFICATIONS } from '../driver/first-run';
import { landingContent } from '../driver/landing';
import type { StandIn } from '../driver/stand-in';
import type { Bench } from '../measures/bench';
import { slowNetwork } from '../measures/slow-phone';

async function timeToCover(standIn: StandIn, path: string, stored = {}) {
  const phone = await standIn.phone({ open: false, stored });
  await slowNetwork(phone);
  // The clock starts after the phone and its slow network are set up, so only the visit counts.
  const begin = performance.now();
  await phone.goto(path);
  // The limit outlasts the 20-second stalls, so a start that waits for one gives a bad ratio
  // instead of an error.
  await landingContent(phone.page).waitFor({ timeout: 60_000 });
  const time = performance.now() - begin;
  await phone.close();
  return time;
}

/** A start by a book's short link, beside a plain one. */
export const bench: Bench = {
  async run(standIn) {
    const response = await fetch(`${standIn.address}/l/`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({
        content: { canonicalIdentifier: 'book', contentMetadata: { story: sampleLibrary()[2]!.record.id } },
        analytics: { channel: 'app', feature: 'share', campaign: 'bench', tags: [] },
        properties: {},
      }),
    });
    // Only the path is kept, as `goto` is given paths here.
    const { pathname } = new URL(((await response.json()) as { url: string }).url);
    const plain = await timeToCover(standIn, '/');
    const linked = await timeToCover(standIn, pathname);
    // Set right before the start it is meant for. If a plain start takes 4 seconds, waiting for
    // this answer would push the ratio to 5 or more, far over 1.25.
    standIn.answerNext('/l/open', { stall: 20_000 });
    const stalled = await timeToCover(standIn, pathname);
    standIn.answerNext('/push/collect', { stall: 20_000 });
    const withoutPush = await timeToCover(standIn, '/', ALLOWS_NOTIFICATIONS);
    return [
      {
        name: 'Links: start while the push service stalls, in plain starts',
        value: withoutPush / plain,
        limit: 1.25,
      },
      { name: 'Links: from a short link to its cover, in plain starts', value: linked / plain, limit: 1.25 },
      {
        name: 'Links: start while the link service stalls, in plain starts',
        value: stalled / plain,
        limit: 1.25,
      },
    ];
  },
};
