import { measureEmptyPage, openPage, percentile, slowDown } from './taps.mjs';

const STEPS = 40;
/** A hurried reader; quicker taps count as slips. */
const PAUSE = 600;

/** Notes how long after a tap the frame has been painted that shows something new on stage. */
function watchStory() {
  globalThis.waits = [];
  let isNewShown = true;
  const afterFrame = work => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      work();
    };
    requestAnimationFrame(() => port2.postMessage(0));
  };
  addEventListener(
    'click',
    ({ timeStamp }) => {
      isNewShown = false;
      const look = () => {
        if (isNewShown) globalThis.waits.push(performance.now() - timeStamp);
        else if (performance.now() - timeStamp < 500) afterFrame(look);
      };
      afterFrame(look);
    },
    { capture: true },
  );
  new MutationObserver(changes => {
    // A text that was prepared is there already, and only becomes visible.
    isNewShown ||= changes.some(({ type, target, addedNodes }) =>
      type === 'attributes'
        ? target.style.opacity === '1' && target.querySelector('nrv-dialogue, nrv-choice') !== null
        : !target.inert && [...addedNodes].some(({ nodeName }) => nodeName.startsWith('NRV-')),
    );
  }).observe(document.querySelector('.story'), {
    childList: true,
    attributeFilter: ['style'],
    subtree: true,
  });
}

/** Notes how long after the tap the loading screen begins to give way to the first step. */
function watchOpening() {
  addEventListener(
    'click',
    ({ timeStamp }) => {
      const cover = document.getElementById('loading-manager__container');
      new MutationObserver(() => {
        const isShown = document.querySelector('.story nrv-dialogue') !== null;
        if (isShown && cover.matches('.hide, .hide-animation'))
          globalThis.opened ??= performance.now() - timeStamp;
      }).observe(cover, { attributes: true });
    },
    { capture: true, once: true },
  );
}

const placeToTap = () => {
  const answer = document
    .querySelector('.story :not([inert]) > nrv-choice.cost-free')
    ?.getBoundingClientRect();
  return answer ? [answer.x + answer.width / 2, answer.y + answer.height / 2] : [195, 200];
};

/** Whoever has no name is asked for one in the middle of the story. */
function giveName() {
  const avatar = JSON.parse(localStorage.getItem('playerAvatarConfig'));
  localStorage.setItem('playerAvatarConfig', JSON.stringify({ ...avatar, avatarName: 'Mo' }));
}

async function openStory(browser, address) {
  const { page, session } = await openPage(browser);
  await page.goto(address);
  await page.locator('.book-card__read').first().waitFor();
  await page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  // The app has settled, and its late start-up is over.
  await page.waitForTimeout(6000);
  await page.evaluate(giveName);
  await page.evaluate(watchOpening);
  await slowDown(session);
  await page.locator('.book-card__read').first().click();
  await page.waitForFunction(() => globalThis.opened !== undefined);
  return { page, session, opened: await page.evaluate(() => globalThis.opened) };
}

/** A book on a slow phone: from the shelf to its first step, and from a tap to the next one. */
export async function story(browser, address) {
  const plain = await measureEmptyPage(browser, STEPS / 2, PAUSE);
  const { page, session, opened } = await openStory(browser, address);
  await page.waitForTimeout(1000);
  await page.evaluate(watchStory);
  for (let step = 0; step < STEPS; step++) {
    await page.mouse.click(...(await page.evaluate(placeToTap)));
    await page.waitForTimeout(PAUSE);
  }
  const waits = await page.evaluate(() => globalThis.waits);
  await slowDown(session, 1);
  await page.close();
  // Before and after, since other work on the machine comes and goes.
  plain.push(...(await measureEmptyPage(browser, STEPS / 2, PAUSE)));

  const ratio = share => percentile(waits, share) / percentile(plain, share);
  return [
    { name: 'Story: tap on "Start reading" to the first step (ms)', value: opened, limit: 1000 },
    { name: 'Story: tap to next text, median (ms)', value: percentile(waits, 0.5) },
    { name: 'Story: the same against an empty page, median', value: ratio(0.5), limit: 1.25 },
    { name: 'Story: the same against an empty page, 95th percentile', value: ratio(0.95), limit: 1.5 },
  ];
}
