/*
 * Times the story editor on a slowed phone and gives most results as ratios, so that the speed of
 * the machine largely cancels out. Typing is set against a bare field, Next against a reader's
 * tap, and opening against Play. Memory growth is taken first, at normal speed. The steps share
 * one draft and one phone, so each has to leave the screen as the next expects it.
 */
import { copyTemplate, editorOf } from '../driver/editor';
import { findPlayButton } from '../driver/landing';
import { type Bench, median } from '../measures/bench';
import { growth } from '../measures/growth';
import { slowDown } from '../measures/slow-phone';
import { eventToPaint, repeatTaps, tapToPaint } from '../measures/taps';

const BARE_FIELD = `document.body.append(Object.assign(document.createElement('textarea'), { id: 'bare', style: 'position: fixed; top: 0; z-index: 9' }))`;

export const bench: Bench = {
  async run(standIn) {
    const phone = await standIn.phone();
    const { page, reader } = phone;
    const { text, press } = editorOf(phone);
    const timed = async (work: () => Promise<unknown>) => {
      const start = performance.now();
      await work();
      return performance.now() - start;
    };
    const taps = async (tap: () => Promise<number>) => median(await repeatTaps(phone, 6, 400, tap));
    const keys = () =>
      taps(() =>
        eventToPaint(
          phone,
          'keydown',
          () => page.keyboard.press('a'),
          () => true,
        ),
      );

    await copyTemplate(phone);
    const address = await page.evaluate('location.hash');
    const open = () => page.evaluate(`location.hash = '${address}'`).then(() => text.waitFor());
    async function leave() {
      await press('Back');
      await press('Save draft & publish later');
      // Without this wait, the next opening could find the old text still there and count as done.
      await text.waitFor({ state: 'detached' });
    }
    await leave();
    // From the 2nd to the 12th opening makes the ten of the result's name.
    const grown = await growth(phone, 2, 12, () => open().then(leave));

    await slowDown(phone);
    const opening = await timed(open);
    // The list only grows, so slicing from this length keeps what the taps on Next have caused.
    const requests = standIn.services.rehearsal.requests.length;
    const next = await taps(() => tapToPaint(phone, page.getByRole('button', { name: 'Next' })));
    const asked = standIn.services.rehearsal.requests
      .slice(requests)
      .filter(({ path }) => path.startsWith('/engine'));
    await text.click();
    const key = await keys();
    await press('Cancel');
    await page.evaluate(BARE_FIELD);
    await page.locator('#bare').focus();
    const bareKey = await keys();
    // The field is fixed at the top with a z-index, where it could cover Back.
    await page.locator('#bare').evaluate(field => field.remove());
    await leave();

    const play = await findPlayButton(page, 'The Last Ferry to Marrow');
    const playing = await timed(() => play.click().then(() => reader.waitForStory()));
    const readersTap = await taps(() => tapToPaint(phone, reader.stage));
    return [
      { name: 'Editor: key to letter, against a bare field', value: key / bareKey, limit: 1.5 },
      { name: 'Editor: Next, against a reader’s tap', value: next / readersTap, limit: 2 },
      { name: 'Editor: requests of six Nexts', value: asked.length, limit: 0 },
      { name: 'Editor: opening, against Play', value: opening / playing, limit: 2 },
      { name: 'Editor: memory after ten more openings', value: grown.memory, limit: 1.1 },
    ];
  },
};
