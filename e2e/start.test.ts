import { expect, test } from 'vitest';
import { NETWORK_FAILURE } from '../src/config/texts';
import { findCover, suggestions } from './driver/landing';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
/**
 * A resume asks for this path, so the status queued for it decides what the resume leads to: 503 a
 * maintenance break, 455 an account to take over, 460 newer data to pull.
 */
const BALANCE = '/game/v2/getBalanceV2';

test('a reader arrives, reloads, and another one on the same machine has an account of their own', async () => {
  const phone = await openPhone();
  const { page, context, standIn, errors } = phone;
  await expect.poll(() => page.locator('.user-heart-amount').textContent()).toBe('120');
  const player = async () => (await phone.stored<{ id: string }>('user'))!.id;
  const id = await player();
  // The app was killed while it took over another player's data.
  await phone.restart(() => localStorage.setItem('__DATA_SWITCHING__', 'true'));
  // The flag has to be gone first. Read earlier, the id could still be the one from before the
  // interrupted switch was dealt with.
  await expect.poll(() => phone.stored('__DATA_SWITCHING__')).toBeNull();
  expect(await player()).toBe(id);

  const other = await context.newPage();
  // Another host name is another origin, so this page shares the browser context but has a local
  // storage of its own.
  await other.goto(standIn.address.replace('localhost', 'player2.localhost'));
  // A new install asks about notifications before it signs in.
  await other.getByRole('button', { name: 'Not now' }).tap();
  // A set, because one player may log in several times and must still count once.
  const players = () =>
    new Set(standIn.requests('/authenticate').map(({ body }) => (body as { playerId: string }).playerId));
  await expect.poll(() => players().size).toBe(2);
  expect(errors).toEqual([]);
});

test('every address leads somewhere, and a step back leaves the app', async () => {
  const phone = await openPhone({ open: false });
  const { page } = phone;
  // The last route ends in a cut-off percent escape, on which decodeURIComponent throws a
  // URIError.
  for (const route of ['search', 'story/nowhere/true/home', 'maintenance', 'nonsense/%E0%A4%A']) {
    // From a blank page the next address is a full load. Going from one hash to another would only
    // change the hash within the running app.
    await page.goto('about:blank');
    await phone.goto(`/#${route}`);
    await phone.waitForLanding();
    expect(new URL(page.url()).hash).toBe('#showcase');
  }
  // One step has to reach the blank page, so the redirect to #showcase may not leave the refused
  // address behind as an entry of its own.
  await page.goBack();
  expect(page.url()).toBe('about:blank');
});

test.each(['with', 'without'])(
  'a step back closes what lies over the feed, and only the next one leaves the app, %s the navigation API',
  async api => {
    const phone = await openPhone({ open: false });
    const { page } = phone;
    // An init script runs at every load before the page's own scripts, so the API is still absent
    // after the restarts below.
    if (api === 'without') await page.addInitScript('navigation = undefined');
    await phone.goto();
    await phone.waitForLanding();
    const comments = page.getByText('Comment Board');
    // The second visit shows whether opening, closing and restarting pile up history entries:
    // after both rounds a single step back must still reach the blank page.
    for (let visit = 0; visit < 2; visit++) {
      await phone.tap(page.locator('.showcase-story-comments').first());
      await comments.waitFor();
      await page.evaluate(() => history.back());
      await comments.waitFor({ state: 'hidden' });
      await phone.restart();
    }
    await page.evaluate(() => history.back());
    await page.waitForURL('about:blank');

    // On the way back the browser gives the focus to the footer's button of this name.
    for (const [name, layer] of [
      ['Share', page.getByRole('dialog', { name: 'Share' })],
      ['Comments', comments],
    ] as const) {
      await page.goto('about:blank');
      await phone.goto('/#rewards');
      await phone.tap('Play');
      await phone.waitForLanding();
      await phone.tap(page.locator('.showcase-screen').getByRole('button', { name }).first());
      await layer.waitFor();
      await page.evaluate(() => history.back());
      await layer.waitFor({ state: 'hidden' });
      // The step back may close the layer but not return to #rewards, where this round began.
      expect(page.url()).toMatch(/#showcase$/);
    }
  },
);

/**
 * Runs inside the page. Computed styles are strings, hence the comparisons with '0' and '1'.
 */
const opacityOf = (element: Element) => getComputedStyle(element).opacity;

test('the feed’s tab that the server has chosen counts at the next launch', async () => {
  const phone = await openPhone();
  const { standIn } = phone;
  // The first launch's request is awaited before the app is killed, so that the second one counted
  // below belongs to the new launch.
  await standIn.waitForRequest('/getClientConfig');
  await standIn.configure('flags', 'play_screen_tab', 'following');
  await phone.kill();
  // The books wait for the flags here, since the feed gives flags that come later only a moment.
  const bringBooks = standIn.holdNext('/getFeed');
  await phone.goto();
  await standIn.waitForRequest('/getClientConfig', 2);
  bringBooks();
  await phone.page.locator('.showcase-tab-following[aria-selected="true"]').waitFor();
});

test('a story can be left while it opens', async () => {
  const phone = await openPhone();
  // The function that would let the answer go is dropped, so the story stays in the middle of
  // opening for the whole test.
  phone.standIn.holdNext('/getChoiceCosts');
  await phone.reader.start(TITLE);
  // The episode page slides away without a glimpse of the feed.
  await expect.poll(() => phone.page.locator('#screen-container').evaluate(opacityOf)).toBe('0');
  await phone.page.waitForURL(/#story/);
  await phone.page.goBack();
  await phone.waitForLanding();
  expect(await phone.page.locator('#screen-container').evaluate(opacityOf)).toBe('1');
  // The feed has two entries by now, and a step from one to the other would change nothing.
  await phone.page.evaluate(() => history.back());
  await phone.page.waitForURL('about:blank');
});

test('a story can be left while the next login takes its time', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await phone.reader.open(TITLE);
  // A login that has no answer in time is sent again.
  standIn.holdNext('/authenticate', { times: Number.POSITIVE_INFINITY });
  // The wait is set up before the event is fired. The other way round, a request sent at once
  // could be missed.
  await Promise.all([page.waitForRequest(/authenticate/), phone.fire('resume')]);
  await phone.reader.leave();
  expect(standIn.requests('/authenticate')).toHaveLength(1);
});

test('a maintenance break comes and goes', async () => {
  const phone = await openPhone();
  // Just one answer is a 503. The second resume gets the usual balance again, and that takes the
  // notice away.
  phone.standIn.answerNext(BALANCE, { status: 503 });
  await phone.fire('resume');
  const notice = phone.page.getByRole('heading', { name: 'Maintenance Break' });
  await notice.waitFor();
  await phone.fire('resume');
  await notice.waitFor({ state: 'detached' });
  await phone.waitForLanding();
});

/** The server's copy of the player's data, with something that this phone doesn't know. */
const NEWER_DATA = { status: 200, body: { gameData: { lastMailId: 77 } } };

test('an account that was used elsewhere is taken over again, but not before its data has come', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  standIn.answerNext(BALANCE, { status: 455 });
  // The two answers are used up in order: the first sync fails with 500 and shows the network
  // message, the second brings the data and ends in a reload.
  standIn.answerNext('/getUserGameData', { status: 500 });
  standIn.answerNext('/getUserGameData', NEWER_DATA);
  await phone.fire('resume');
  await phone.closeDialog('Sync Account');
  await page.getByText(NETWORK_FAILURE).waitFor();
  await phone.closeDialog('OK');
  await Promise.all([page.waitForEvent('load'), phone.closeDialog('Sync Account')]);
  await phone.waitForLanding();
  expect(await phone.stored('lastMailId')).toBe(77);
});

test('newer data on the server is pulled at once, but only where a reload interrupts nothing', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  // Queues one refusal and one pull, so it has to be called again before the next resume that
  // should find newer data.
  const hasNewerData = () => {
    standIn.answerNext(BALANCE, { status: 460 });
    standIn.answerNext('/getUserGameData', NEWER_DATA);
  };
  hasNewerData();
  await Promise.all([page.waitForEvent('load'), phone.fire('resume')]);
  await phone.waitForLanding();
  expect(await phone.stored('lastMailId')).toBe(77);

  await phone.tap('Rewards');
  await page.waitForURL(/#rewards/);
  hasNewerData();
  // Notes the address at the moment the pull is sent. It listens from before the resume, so a pull
  // that came too early would resolve with #rewards and fail the last check.
  const pulledOn = page.waitForRequest('**/getUserGameData').then(() => page.url());
  // The 460 must have arrived before the tap on Discover, or the app would change screens without
  // knowing of newer data.
  await Promise.all([page.waitForResponse(response => response.status() === 460), phone.fire('resume')]);
  await Promise.all([page.waitForEvent('load'), phone.tap('Discover')]);
  expect(await pulledOn).toMatch(/#discover/);
});

test('the back button closes what is open and then asks before it leaves', async () => {
  const phone = await openPhone();
  const question = phone.page.getByText('Are you sure you want to EXIT the app?');
  await phone.fire('backbutton');
  await question.waitFor();
  // Cancel has to leave the app running and the question ready to be asked again; only the second
  // round confirms it.
  await phone.closeDialog('Cancel');
  await question.waitFor({ state: 'detached' });
  await phone.waitForLanding();
  await phone.fire('backbutton');
  await phone.closeDialog('OK');
  await expect.poll(() => phone.page.title()).toBe('Norvan was closed');
});

test.each([499, 503])('no story opens after the build check was answered with %i', async status => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  // The check made at the start has to be out of the way, or it would use up the answer meant for
  // the episode page.
  await standIn.waitForRequest('/checkBuildVersion');
  standIn.answerNext('/checkBuildVersion', { status });
  // The episode page asks already.
  await phone.tap((await findCover(page, TITLE)).locator('.cover__play'));
  await page
    .getByText(status === 499 ? /update/i : 'Maintenance Break')
    .first()
    .waitFor();
  await phone.waitForLoadingScreen();
  expect(page.url()).not.toContain('#story');
  expect(standIn.requests('/v2/threads')).toEqual([]);
});

test('a resume in the middle of the start launches nothing twice', async () => {
  const phone = await openPhone({ open: false });
  const { page, standIn } = phone;
  // The empty function only satisfies the compiler. A promise runs its executor at once, so
  // release is the real resolve before anything can call it.
  let release = () => {};
  const released = new Promise<void>(resolve => {
    release = resolve;
  });
  // Until the player's data is uploaded, no login leads to a screen.
  for (const path of ['**/ab/**', '**/userGameDataDump*'])
    await page.route(path, route => released.then(() => route.continue()));
  // Each hashchange listener adds a word to the title, which makes a second start visible: one
  // router gives 'Norvan router', two would give 'Norvan router router'.
  await page.addInitScript(() => {
    const listen = window.addEventListener;
    window.addEventListener = (...parts: Parameters<typeof listen>) => {
      if (parts[0] === 'hashchange') document.title += ' router';
      listen(...parts);
    };
  });
  await Promise.all([page.waitForRequest('**/ab/**'), phone.goto('/#showcase')]);
  await standIn.waitForRequest('/authenticate');
  // A resume joins a login whose answer the page is still working on.
  await expect
    .poll(
      async () => {
        await phone.fire('resume');
        return standIn.requests('/authenticate').length;
      },
      { interval: 500 },
    )
    .toBeGreaterThan(1);
  release();
  await phone.waitForLanding();
  expect(await page.title()).toBe('Norvan router');
  await standIn.waitForRequest('/getRewardScreens');
  // A second launch would send its requests a little later, so the count is taken once the network
  // is quiet.
  await page.waitForLoadState('networkidle');
  expect(standIn.requests('/getRewardScreens')).toHaveLength(1);
});

test('a web view that is too old is told so', async () => {
  const phone = await openPhone({ open: false, context: { userAgent: 'Android' } });
  // deleteProperty returns true on success, so the second deletion follows the first. The page
  // then lacks both functions, as an old web view does.
  await phone.page.addInitScript(
    () => Reflect.deleteProperty(AbortSignal, 'any') && Reflect.deleteProperty(AbortSignal, 'timeout'),
  );
  const questions: string[] = [];
  // push returns the new length, which is at least 1, so dismiss is always reached. An open dialog
  // would block the page.
  phone.page.on('dialog', dialog => questions.push(dialog.message()) && dialog.dismiss());
  await phone.goto();
  await phone.page.getByRole('heading', { name: 'WEBVIEW UPDATE NEEDED!' }).waitFor();
  expect(questions).toEqual([expect.stringMatching(/^WEBVIEW UPDATE NEEDED!/)]);
});

test('the style sheet of the loading screen’s look reaches nothing else', async () => {
  const phone = await openPhone({ open: false });
  const { page, standIn } = phone;
  // The surplus closing brace would end a block wrapped around this text, and the body rule would
  // then apply to the page. The first rule also names #app-view, which must not get the level
  // either.
  const css = '#loading-manager__container, #app-view { z-index: 7 !important } } body { z-index: 7 }';
  standIn.answerNext('/loadingManager/config.json', {
    status: 200,
    body: { startapp: { style: 'own.css' } },
  });
  standIn.answerNext('/own.css', { status: 200, body: css });
  await phone.goto();
  const levels = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('body, #app-view, #loading-manager__container')].map(
        element => getComputedStyle(element).zIndex === '7',
      ),
    );
  // The elements come in document order, with body first, and only the last of them may have taken
  // the level.
  await expect.poll(levels).toEqual([false, false, true]);
});

test('a full local store keeps no book shut', async () => {
  const phone = await openPhone({ open: false });
  await phone.page.addInitScript(() => {
    let text = 'x'.repeat(2 ** 22);
    for (let count = 0; text; count++) {
      try {
        localStorage.setItem(`filler${count}`, text);
      } catch {
        // After a refusal a little less than half is left: 4194304 characters become 2097151, then
        // 1048575. A single character becomes the empty string, which ends the loop with no room
        // for even one more.
        text = text.slice(text.length / 2 + 1);
      }
    }
  });
  await phone.goto();
  await phone.waitForLanding();
  await phone.reader.open(TITLE);
  await phone.reader.answer('Take the chalk');
});

test('a browser that refuses site data begins the first run', async () => {
  const phone = await openPhone({ open: false, firstRun: true });
  const { page } = phone;
  await page.addInitScript(() => {
    // The property access itself throws, so code that guards nothing but getItem or setItem would
    // still fail.
    const get = () => {
      throw new DOMException('refused', 'SecurityError');
    };
    for (const name of ['localStorage', 'sessionStorage', 'indexedDB'])
      Object.defineProperty(window, name, { get });
  });
  await phone.goto();
  await phone.tap('Not now');
  await suggestions(phone).first().waitFor();
});
