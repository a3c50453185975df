/*
 * Measures what the avatar screens cost a phone, as rows that set a value against a limit. The
 * first part opens the same book in two ways and compares the scripts they load; the second stays
 * in the closet and looks at icons, the speed of taps and memory. The parts run one after the
 * other, so they don't disturb each other's measurements.
 */
import { greenPicture, openCloset, pick } from '../driver/avatar';
import type { StandIn } from '../driver/stand-in';
import { type Bench, median, type Row } from '../measures/bench';
import { growth } from '../measures/growth';
import { traffic } from '../measures/network';
import { slowDown } from '../measures/slow-phone';
import { emptyPageTaps, repeatTaps, tapToPaint } from '../measures/taps';

const BOOK = 'Saffron After Midnight';

async function scriptRows(standIn: StandIn): Promise<Row[]> {
  // The phone is created without opening the app, so the traffic includes the very first load.
  // Each way gets its own phone, and nothing loaded by one is missing from the other.
  const wayIn = async (stored: Record<string, unknown>) => {
    const phone = await standIn.phone({ stored, open: false });
    const seen = await traffic(phone, async () => {
      await phone.goto();
      await phone.reader.open(BOOK);
    });
    await phone.close();
    return seen;
  };
  // The two ways into the book differ by the choice alone.
  const direct = await wayIn({});
  // The empty record makes the app ask for an avatar. With 400 kB for the direct way and 480 kB
  // for this one, the choice costs 80 kB, below the limit of 100.
  const withChoice = await wayIn({ storyAvatarTypeByStoryUuid: {} });
  // The scripts are fetched again to search their text. The name looked for is a string inside
  // React, so it survives minifying.
  const scripts = await Promise.all(
    direct.requests.filter(url => url.endsWith('.js')).map(async url => (await fetch(url)).text()),
  );
  return [
    {
      name: 'Avatar: scripts with React up to a book with a stored style',
      value: scripts.filter(text => text.includes('react.transitional')).length,
      limit: 0,
    },
    {
      name: 'Avatar choice: compressed script (kB)',
      value: withChoice.scriptKb - direct.scriptKb,
      limit: 100,
    },
  ];
}

async function closetRows(standIn: StandIn): Promise<Row[]> {
  const phone = await standIn.phone();
  const { page } = phone;
  const { requests } = await traffic(phone, async () => {
    await openCloset(phone, 'Hair');
    await page.waitForLoadState('networkidle');
    await page.waitForTimeout(1000);
  });
  await slowDown(phone);
  let count = 0;
  const taps = await repeatTaps(phone, 20, 300, () => {
    // Runs from 2 to 7 and starts over: the first tap gives 2, the sixth 7, the seventh 2. Each
    // tap thus meets an item that isn't marked yet. `nth` counts from 0 and `nth-child` from 1,
    // hence the `- 1`.
    const place = 2 + (count++ % 6);
    return tapToPaint(
      phone,
      page.locator('.closet_item').nth(place - 1),
      `.closet_item.active:nth-child(${place})`,
    );
  });
  // Back to full speed, as the slow phone is meant for the taps alone.
  await slowDown(phone, 1);

  const picture = await greenPicture(phone);
  // The twenty visits in the row's name are those between 3 and 23; the first ones let the page
  // settle. A limit of 1.15 allows the heap to grow by 15 percent.
  const { memory } = await growth(phone, 3, 23, async () => {
    await phone.goto('/#profile_image_cropper/');
    await pick(phone, picture);
    await page.locator('.circle img, .circle canvas').first().waitFor({ state: 'attached' });
    await openCloset(phone, 'Hair');
  });
  await phone.close();
  return [
    {
      name: 'Closet: hair icons loaded before scrolling, of 182',
      value: requests.filter(url => url.includes('/icon/female/hairstyle/')).length,
      limit: 91,
    },
    {
      name: 'Closet: tap to marked item, against an empty page',
      value: median(taps) / median(await emptyPageTaps(standIn)),
      limit: 1.5,
    },
    { name: 'Closet and cropper: heap after twenty more visits', value: memory, limit: 1.15 },
  ];
}

export const bench: Bench = {
  run: async standIn => [...(await scriptRows(standIn)), ...(await closetRows(standIn))],
};
