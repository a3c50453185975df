import { NOTHING_PRESET } from '../driver/first-run';
import { suggestions } from '../driver/landing';
import type { Phone } from '../driver/phone';
import type { StandIn } from '../driver/stand-in';
import type { Bench } from '../measures/bench';
import { requestsInARow, roundTrip, traffic } from '../measures/network';
import { slowDown, slowNetwork } from '../measures/slow-phone';
import { tapToPaint } from '../measures/taps';

const WORDS = '.story :not([inert]) > nrv-dialogue';

/** The time since the page's start at which the element is there; a locator would look only twice a second. */
const timeOf = async ({ page }: Phone, selector: string) => {
  const isThere = (selector: string) => document.querySelector(selector) && performance.now();
  return Number(await (await page.waitForFunction(isThere, selector, { timeout: 60_000 })).jsonValue());
};

/** From the address until every suggested cover in sight has its picture. */
async function covers(standIn: StandIn, kbits: number) {
  const phone = await standIn.phone({ firstRun: true, open: false });
  await slowNetwork(phone, kbits);
  await slowDown(phone);
  await phone.goto();
  const haveCome = () => {
    const pictures = [...document.querySelectorAll<HTMLImageElement>('.suggested-item .small-cover img')];
    const inSight = pictures.filter(picture => picture.getBoundingClientRect().top < innerHeight);
    return inSight.length > 0 && inSight.every(picture => picture.naturalWidth > 0) && performance.now();
  };
  const shown = await phone.page.waitForFunction(haveCome, undefined, { timeout: 60_000 });
  const time = Number(await shown.jsonValue());
  await phone.close();
  return time;
}

/** From the address to the question about notifications, and from its answer to the stories. */
async function answer(standIn: StandIn, name: string) {
  const phone = await standIn.phone({ firstRun: true, open: false, stored: NOTHING_PRESET });
  await slowNetwork(phone);
  await phone.goto();
  const asked = await timeOf(phone, 'native-dialog');
  // Somebody reads the question first.
  await phone.page.waitForTimeout(2500);
  const shown = await tapToPaint(phone, name, '.hide-animation, .hide');
  const stories = (await suggestions(phone).count()) ? shown : Number.NaN;
  return { phone, asked, stories };
}

/** A newcomer's road, on a phone with nothing preset and a slow network. */
export const bench: Bench = {
  async run(standIn) {
    const { scriptKb } = await measureScript(standIn);
    const coversAfter = await covers(standIn, 1600);
    const coversOnPoorLine = await covers(standIn, 400);
    const declined = await answer(standIn, 'Not now');
    await declined.phone.close();
    const { phone, asked, stories } = await answer(standIn, 'Allow');
    // A reader looks at the suggestions for a while, and the late start-up ends meanwhile.
    await phone.page.waitForTimeout(6000);
    const trip = await roundTrip(phone);
    let words = 0;
    const pick = suggestions(phone).first();
    const inARow = await requestsInARow(phone, async () => {
      words = await tapToPaint(phone, pick, '.goal__button');
      words += await tapToPaint(phone, 'Let’s read', WORDS);
    });
    return [
      { name: 'First run: compressed script up to the suggestions (kB)', value: scriptKb, limit: 200 },
      { name: 'First run: from the address to the first covers (ms)', value: coversAfter, limit: 4500 },
      { name: 'First run: the same at 400 kbit/s (ms)', value: coversOnPoorLine, limit: 14_000 },
      { name: 'First run: from the address to the question (ms)', value: asked },
      { name: 'First run: from "Allow" to the stories (ms)', value: stories, limit: 300 },
      { name: 'First run: from "Not now" to the stories (ms)', value: declined.stories, limit: 300 },
      { name: 'First run: requests in a row between a pick and the first words', value: inARow, limit: 6 },
      { name: 'First run: from a pick to the first words, in round trips', value: words / trip, limit: 30 },
    ];
  },
};

async function measureScript(standIn: StandIn) {
  const phone = await standIn.phone({ firstRun: true, open: false });
  const seen = await traffic(phone, async () => {
    await phone.goto();
    await suggestions(phone).first().waitFor();
  });
  await phone.close();
  return seen;
}
