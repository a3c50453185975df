/*
 * Measures how a profile opens and how its list of 5,000 followers scrolls and searches. The
 * followers never come from a server: the page's request for them is answered with a list built
 * once when the module loads. Openings are first repeated at full speed to see what piles up, then
 * the processor is slowed for the list, and at the end the network too for the taps. The friends'
 * requests serve as the starting point for both series of openings.
 */
import { authors, crowd } from '../../services/community/people';
import { type Bench, median } from '../measures/bench';
import { timeEmptyDialog } from '../measures/empty-dialog';
import { flickedList } from '../measures/flicked-list';
import { growth } from '../measures/growth';
import { LONG_TASK_MS, longestTask, slowDown, slowNetwork } from '../measures/slow-phone';
import { repeatTaps, tapToPaint } from '../measures/taps';

const FOLLOWERS = 5000;
/**
 * Leaves out a body marked as removed, so that a profile on its way out cannot end the timing of
 * the next tap.
 */
const NAME = '.profile-body:not(.removed) .profile-name';
const PAUSE = 400;

/**
 * The crowd is gone through again and again, and the index behind the name keeps the usernames
 * distinct. Every ninth follower is a creator: indexes 0, 9, 18 and so on.
 */
const followersList = Array.from({ length: FOLLOWERS }, (_, index) => {
  const { playerId, name, authorId } = crowd[index % crowd.length]!;
  const avatar_url = `/assets/prod/portraits/${authorId}.webp`;
  return {
    player_id: playerId,
    creator_id: authorId,
    username: `${name} ${index}`,
    avatar_url,
    is_creator: index % 9 === 0,
  };
});

export const bench: Bench = {
  services: { community: true },
  async run(standIn) {
    const phone = await standIn.phone();
    const { page } = phone;
    // A friend's row is a way to a profile that needs nothing loaded on the way back.
    await phone.goto('/#friends/requests');
    // A locator looks its element up at each use, so this one still works after the page has gone
    // elsewhere and come back.
    const portrait = page.locator('.friends-main .person-row__picture').first();
    const close = async () => {
      await phone.fire('backbutton');
      await page.locator('.profile-page').waitFor({ state: 'detached' });
    };
    // The app has settled, and its late start-up is over.
    await page.waitForTimeout(6000);
    const grown = await growth(phone, 3, 33, async () => {
      await phone.tap(portrait);
      await page.locator('.story-cell__title').first().waitFor();
      await close();
    });

    await slowDown(phone);
    // The route has to be in place before the profile is opened, or the request could go out to
    // the server first.
    await page.route('**/getFollowersListForProfile', route => route.fulfill({ json: { followersList } }));
    await phone.goto(`/#player_profile/${authors[0]!.playerId}`);
    await phone.tap(page.locator('.profile-followers'));
    await page.locator('.people-list .person-row__name').first().waitFor();
    const list = await flickedList(phone, { list: '.people-list__rows', row: '.person-row', flicks: 15 });
    // The pause gives each of the six keys its own turn of filtering and drawing, and the longest
    // task among them is what counts.
    const search = await longestTask(phone, () =>
      page.getByPlaceholder('Search by username').pressSequentially('maya 1', { delay: 200 }),
    );
    // Two steps back are needed: this one leaves the list of followers, and the next leaves the
    // profile and waits until it is gone.
    await phone.fire('backbutton');
    await close();

    await phone.goto('/#friends/requests');
    await portrait.waitFor();
    // Slowed only once the portrait is there, so that the return to the friends does not load over
    // the slow network.
    await slowNetwork(phone);
    const empty = await repeatTaps(phone, 5, PAUSE, () => timeEmptyDialog(phone));
    const profile = await repeatTaps(phone, 5, PAUSE, async () => {
      const time = await tapToPaint(phone, portrait, NAME);
      await close();
      return time;
    });
    return [
      { name: 'Profile: tap to name (ms)', value: median(profile) },
      { name: 'Profile: the same against an empty page', value: median(profile) / median(empty), limit: 1.5 },
      { name: '5,000 followers: most elements at once', value: list.elements, limit: 500 },
      {
        name: '5,000 followers: longest task while flicked (ms)',
        value: list.longestTask,
        limit: LONG_TASK_MS,
      },
      { name: '5,000 followers: longest task while searched (ms)', value: search, limit: LONG_TASK_MS },
      { name: 'Profile: elements after 30 more openings', value: grown.elements, limit: 1.02 },
      { name: 'Profile: listeners after 30 more openings', value: grown.listeners, limit: 1.02 },
    ];
  },
};
