/*
 * Opens the app by address and checks which screen comes up, and what a step back does from there.
 * The first test is run once for each group of rows; a group first prepares what its addresses
 * need and then returns them. Each address is entered in the running app and then again by a
 * reload, with the same element expected both times. The second test follows the browser's history
 * through a sheet, a page and a screen.
 */
import { expect, test } from 'vitest';
import { authors } from '../services/community/people';
import { sampleLibrary } from '../services/sample-library';
import { FAKE_MEDIA } from './driver/browser';
import { SHELVES } from './driver/discovery';
import { copyTemplate } from './driver/editor';
import type { Phone } from './driver/phone';
import { hostRoom, playerIdOf, roomPhone } from './driver/room-phones';
import { until, within } from './driver/until';
import { openPhone } from './journey';

/**
 * The cast promises at least one book, so the first can be taken apart without a check for
 * undefined.
 */
const [{ record: book, episodes }] = sampleLibrary() as [ReturnType<typeof sampleLibrary>[number]];
const { entry: episode, storyId } = episodes[0]!;
const author = authors[0]!;
const FEED = '.showcase-screen .cover__title';
const STORY = '.screen.story .story-back-button';

/** A route, and something that only its screen shows. */
type Rows = [route: string, shows: string][];

/**
 * Groups are functions because some ids exist only in a running app, such as the player's own, a
 * draft's or a room's. Order matters within a group: neighbouring rows wait for different
 * elements. With two feed addresses in a row, the second would pass on the screen that the first
 * had left.
 */
const GROUPS: Record<string, (phone: Phone) => Promise<Rows>> = {
  browsing: async () => [
    ['discovery/events', SHELVES],
    [`showcase/${book.id}/${episode.id}/1`, FEED],
    [`filtered_stories/author/${book.id}/${episode.id}`, `.filtered-screen :text("${book.title}")`],
    [`showcase/${book.id}`, FEED],
    ['prompt_search/Call', '.prompt-search-screen :text("One Call Home")'],
    ['', FEED],
    ['event_schedule', '.schedule-screen'],
    ['rewards', '.rewards-screen'],
    [`story/${episode.id}/null/home`, STORY],
    [`showcase/${book.id}/${episode.id}`, FEED],
    [`story/${episode.id}/true/home/true/1/false`, STORY],
  ],
  people: async phone => [
    ['message_center/inbox', '.message-center :text("Your daily hearts")'],
    ['profile', '.screen.profile .profile-more'],
    ['friends/requests', '.friends-screen :text("Waiting for approval")'],
    [`player_profile/${await playerIdOf(phone)}`, '.screen.profile .profile-more'],
    ['memories', '.memories-screen'],
    ['chat_system/channel/general', '.chat-message'],
    ['snapshot/1', '.memories-screen'],
    ['chat_system/message/general/sample-story-link', '[data-message-id="sample-story-link"]'],
    ['friends', '.friends-screen'],
    ['chat_system', ':text("Wild Theories")'],
    [`player_profile/${author.playerId}`, `nrv-viewmanagerpage :text("${author.name}")`],
  ],
  pictures: async () => [
    ['avatar', '.screen.avatar :text("Finish")'],
    ['profile_image_cropper', ':text-is("Crop")'],
    ['avatar/false/null/null/null/true', '.screen.avatar.is-editing'],
    ['custom_user_avatar_cropper/', ':text("Custom Avatar View")'],
    ['music_license_attribution/', ':text("Music and sounds")'],
  ],
  // The copy has to be made first, since the address it ends on supplies the draft's id as its
  // last part.
  async writing(phone) {
    await copyTemplate(phone);
    const template = sampleLibrary().find(({ record }) => record.title === 'One Call Home');
    const draft = phone.page.url().split('/').at(-1);
    return [
      [`creation_tools/publish_episode/${draft}`, ':text("Publish your story!")'],
      [`creation_tools/clone_book/${template?.record.id}`, '.creation-tools-screen textarea'],
      ['profile', '.screen.profile .profile-more'],
      [`creation_tools/edit_episode/${draft}`, '.creation-tools-screen textarea'],
    ];
  },
  // Another phone hosts on the same server, so that the first address has a room to lead to and
  // the host's name to show. The last address carries a story's id in place of a room's.
  async rooms(phone) {
    const { id } = await hostRoom(await roomPhone(phone.standIn, 'Hazel'), storyId);
    return [
      [`lobby/${id}/friend/true`, '.lobby-screen :text("Hazel")'],
      ['showcase', FEED],
      [`lobby/${storyId}`, '.lobby-screen'],
    ];
  },
};

test.each(Object.entries(GROUPS))(
  'each address of %s opens its screen, in a running app and at a start',
  async (_, rowsFor) => {
    const phone = await openPhone({
      services: { community: true },
      flags: FAKE_MEDIA,
      context: { deviceScaleFactor: 1 },
    });
    const { page } = phone;
    const rows = await rowsFor(phone);
    // Errors from the preparation don't count, only those that the addresses cause.
    phone.errors.length = 0;
    for (const [route, shows] of rows) {
      // Earlier screens may still be in the page but hidden, hence the filter. The locator looks
      // afresh at every wait, so the same one serves before and after the reload.
      const screen = page.locator(shows).filter({ visible: true }).first();
      // The route is handed over as an argument because the function runs in the page and can't
      // see the test's variables.
      await page.evaluate(route => location.assign(`#${route}`), route);
      await screen.waitFor();
      // The screen has written an address of its own.
      await page.evaluate(route => history.replaceState(null, '', `#${route}`), route);
      await page.reload({ waitUntil: 'commit' });
      await screen.waitFor();
      // The next address is entered only after the loading screen has gone.
      await phone.waitForLoadingScreen();
    }
    expect(phone.errors).toEqual([]);
  },
);

test('a step back closes the phone’s sheet, then the page, and only then changes the screen', async () => {
  const phone = await openPhone({ services: { community: true } });
  const { page } = phone;
  await phone.goto('/#friends');
  await page.locator('.friends-screen').waitFor();
  await phone.goto(`/#player_profile/${author.playerId}`);
  await page.locator('nrv-viewmanagerpage').waitFor();
  // An address opens its screen in front of that page.
  await phone.goto('/#friends');
  await page.locator('nrv-viewmanagerpage').waitFor({ state: 'detached' });
  await phone.goto(`/#player_profile/${author.playerId}`);
  const profile = page.locator('nrv-viewmanagerpage');
  await profile.getByText(author.name).first().waitFor();
  // The page over the screen has no address of its own: the bar ends up at the showcase beneath
  // it. That address is kept to show that closing the page doesn't change it.
  await page.waitForURL(/#showcase/);
  const address = page.url();
  const sheet = page.getByRole('dialog', { name: 'Share' });
  const stepBack = () => page.evaluate(() => history.back());

  // The device's back button and the browser's history both have to close the sheet and leave the
  // profile open, so the sheet is opened anew for each.
  for (const goBack of [() => phone.fire('backbutton'), stepBack]) {
    // A tap soon after the last share is taken for a double tap.
    await until('the share sheet', async () => {
      // Clicks only while no sheet is there, then gives it three seconds to show before trying
      // again.
      if (!(await sheet.count())) await phone.button('Share profile').dispatchEvent('click');
      return within(3000, () => sheet.isVisible());
    });
    await goBack();
    await sheet.waitFor({ state: 'detached' });
  }
  await stepBack();
  await profile.waitFor({ state: 'detached' });
  // The first step back after the sheet takes away the page alone: same address, and the friends
  // screen not yet in sight. The next step changes the screen.
  expect([page.url(), await page.locator('.friends-screen').isVisible()]).toEqual([address, false]);
  await stepBack();
  await page.locator('.friends-screen').waitFor();

  // An address that leads nowhere, or to another one's screen, doesn't catch the steps back.
  const rows: Rows = [
    ...['filtered_stories', 'lobby', 'lobby/987654', 'lobby/987654/friend/true'].map(
      route => [route, FEED] as Rows[number],
    ),
    ['snapshot', '.memories-screen'],
    [`player_profile/${await playerIdOf(phone)}`, '.screen.profile .profile-more'],
  ];
  // Each round starts and ends on the friends screen. A bad address may fall back to another
  // screen, but one step back has to be enough to leave it.
  for (const [route, shows] of rows) {
    await phone.goto(`/#${route}`);
    await page.locator(shows).filter({ visible: true }).first().waitFor();
    // A dialog that came with the address is left first, so that the step below goes to the
    // screen.
    await phone.backOutOfDialog();
    await stepBack();
    await page.locator('.friends-screen').waitFor();
  }
});
