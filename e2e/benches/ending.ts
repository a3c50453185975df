/*
 * Times the end of an episode on a slow phone, from the last tap to the summary and from there
 * into the next episode, then replays the ending on a second phone to see whether memory grows.
 * Times are given in round trips or in openings, which ties them to the slowed network and
 * processor instead of fixed numbers. `readToLastStep` brings either phone to one tap before the
 * summary.
 */
import { findPlayButton } from '../driver/landing';
import type { Phone } from '../driver/phone';
import { until } from '../driver/until';
import type { Bench } from '../measures/bench';
import { growth } from '../measures/growth';
import { roundTrip } from '../measures/network';
import { slowDown, slowNetwork } from '../measures/slow-phone';
import { tapToPaint } from '../measures/taps';

const TITLE = 'Saffron After Midnight';
/**
 * Taken off before the two starts are compared: 1300 ms after "Play" against an opening of 1000 ms
 * gives (1300 − 300) / 1000 = 1.
 */
const SLIDE_MS = 300;
/**
 * Matches only when three things hold at once: the active story's end flow is removed, a dialogue
 * is there, and the loading screen is hidden or on its way out.
 */
const FIRST_STEP =
  'body:has(.story:not([inert]) .single-player-end-flow.removed):has(.story nrv-dialogue) #loading-manager__container:is(.hide, .hide-animation)';

/**
 * The answers must come in the order of the book's choices, as each is waited for in turn.
 */
async function readToLastStep({ reader }: Phone) {
  for (const answer of ['Take the chalk', 'Custard buns', 'Borrow Desmond', 'Serve yours'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
}

/** From the summary back to the last choice, and to the end again: a whole play with its ending. */
async function playTheEndAgain(phone: Phone) {
  const { page, reader } = phone;
  await phone.tap('Replay');
  await phone.tap(phone.button('Select').last());
  await phone.tap('Go back');
  // Going back takes a moment; answering before the choice and the active story are back would hit
  // the old screen.
  await until('the choice', async () => (await reader.look()).answers.length > 0);
  await page.locator('.story:not([inert])').waitFor();
  await reader.waitForStory();
  await reader.answer('Serve yours');
  await reader.readToText('burned a hole');
  // Ends on the summary again, where the next round needs its "Replay".
  await reader.tapOn();
}

/** The end of an episode on a slow phone, and what many plays leave behind. */
export const bench: Bench = {
  async run(standIn) {
    // The follow sheet would lie over the card.
    standIn.answerNext('/getCreatorInfo', { status: 404, times: 99 });
    const phone = await standIn.phone();
    const play = await findPlayButton(phone.page, TITLE);
    await slowDown(phone);
    await slowNetwork(phone);
    const opening = await tapToPaint(phone, play, FIRST_STEP);
    await readToLastStep(phone);
    await phone.page.waitForTimeout(1000);
    const summary = await tapToPaint(phone, phone.reader.stage, '.episode-summary-modal li');
    const trip = await roundTrip(phone);
    await phone.tap(phone.page.getByText('Continue', { exact: true }));
    await phone.page.locator('.next-episode-direction-showing').waitFor();
    // Lets the card come to rest, so that its arrival isn't timed with the tap.
    await phone.page.waitForTimeout(1000);
    const next = await tapToPaint(phone, 'Play', FIRST_STEP);
    await phone.close();

    const other = await standIn.phone();
    await other.reader.open(TITLE);
    await readToLastStep(other);
    await other.reader.tapOn();
    // One play has ended already, so 1 and 9 more make the two and ten plays of the result.
    const { memory } = await growth(other, 1, 9, () => playTheEndAgain(other));
    return [
      { name: 'Ending: last tap to the summary, in round trips', value: summary / trip, limit: 3 },
      {
        name: 'Ending: "Play" to the next first step, in openings',
        value: (next - SLIDE_MS) / opening,
        limit: 1.25,
      },
      { name: 'Ending: memory after ten plays, against two', value: memory, limit: 1.2 },
    ];
  },
};
