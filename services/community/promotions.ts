/*
 * Supplies what the app uses to promote stories: carousel slides, the look of the invitation to
 * play together, and a greeting push. Slides are HTML strings made in layers, from button to
 * poster to slide, and samplePromotions numbers them before the fill stores them. The live part
 * waits for a reader to finish the avatar tutorial and allow notifications, then sends one push
 * and remembers the reader in a table.
 */
import type { EventScreen } from '../../contracts/game-server/content';
import { gameDataOf } from '../game-server/players';
import { creativesOf, eventScreensOf } from '../game-server/promotions';
import { table } from '../plumbing/state';
import { pushReportsOf, sendPush } from '../push/send-push';
import { sampleLibrary } from '../sample-library';
import type { Subject } from './community';
import { pictureOf } from './looks';
import { authors } from './people';

const GREETING_MS = 12_000;

const greetedOf = table<true>('greeted-by-push');

/**
 * Takes the first title that contains the words and throws if there is none, so the library must
 * keep a book for each fragment used here.
 */
const book = (title: string) => sampleLibrary().find(({ record }) => record.title.includes(title))!.record;

/**
 * The name ends up as a class of the button, beside the two that give it its look.
 */
const button = (name: string, text: string, look = 'primary') =>
  `<button type="button" class="button button--${look} ${name}">${text}</button>`;

/** A picture that fills the screen, with words and buttons over its lower half. */
const poster = (root: string, scene: string, [label, title, text]: string[], buttons: string) => `
  <div class="${root}" style="position:relative;text-align:start">
    <img src="/assets/prod/backgrounds/${scene}.jpg" alt="" style="position:absolute;left:0;width:100%;height:78%;object-fit:cover">
    <div style="position:absolute;inset:0;display:grid;align-content:end;gap:12px;padding:0 28px 84px;background:linear-gradient(to top,#100d20 max(28%,240px),#100d20cc 380px,transparent 540px)">
      <small style="color:#f6b35e;font-weight:700;letter-spacing:.12em;text-transform:uppercase">${label}</small>
      <h2 style="font:650 34px/1.1 Fraunces,serif">${title}</h2>
      <p style="margin-bottom:12px;color:#d9d3e6;font-size:18px">${text}</p>
      ${buttons}
    </div>
  </div>`;

/**
 * The kind becomes part of the first button's class: "follow" gives event-promo-follow-btn, and
 * without a kind it is event-promo-yes-btn. The second button always closes.
 */
const slide = (scene: string, texts: string[], action: string, kind = 'yes') =>
  poster(
    'swiper-slide',
    scene,
    texts,
    button(`event-promo-${kind}-btn`, action) + button('event-promo-close-btn', 'Maybe later', 'quiet'),
  );

/** One for each author, of which a reader gets that of the author whom they have read last. */
function meetTheAuthors(): Omit<EventScreen, 'sort_order'>[] {
  // Returning an empty list drops a person from the result. This happens to those who are only
  // co-authors, because they have no book of their own to show.
  return authors.flatMap(person => {
    const own = sampleLibrary().filter(({ record }) => record.author.id === person.authorId);
    const [first] = own;
    if (!first) return [];
    // The background is the scene in which the author's first book opens, found by the setting's
    // scene number in the list of scenes.
    const { content } = first.episodes[0]!;
    const portrait = `<img src="${pictureOf(person)}" alt="" style="width:132px;height:132px;border-radius:50%;border:3px solid #f6b35e">`;
    const titles = own.map(({ record }) => `“${record.title}”`).join(', ');
    return {
      identifier: 'meet-the-author',
      type: 'creator',
      ftue: 1 as const,
      data: { follow_creator: person.authorId },
      template: slide(
        content.scenes[content.setting.scene]!.alias,
        [`${portrait}<br>Meet the author`, person.name, `Wrote ${titles}. Hear of the next story first.`],
        'Follow the author',
        'follow',
      ),
    };
  });
}

/**
 * Puts the slides in their order of appearance. Ids and sort orders are given last, by place, so a
 * slide added in the middle renumbers those after it: with three authors the slides about them are
 * 3 to 5, and the two at the end 6 and 7.
 */
export function samplePromotions(): EventScreen[] {
  const marrow = book('Marrow');
  // The price of 10 is also written out in the slide's text below, so the two have to be changed
  // together.
  const sale = {
    curls_pink: { price: 10, specialLabel: 'Sale', order: -1 },
    curls_teal: { price: 10, specialLabel: 'Sale', order: -1 },
  };
  return [
    {
      identifier: 'last-ferry',
      type: 'episode',
      data: { redirect: 'showcase', story: marrow.id, episode: marrow.episodes[0]!.uuid },
      template: slide(
        'marrow_ferry',
        ['Story of the week', marrow.title, 'The fog is in, and the island keeps its secrets.'],
        'Take the ferry',
      ),
    },
    {
      identifier: 'hair-sale',
      type: 'avatar',
      ftue: 1 as const,
      data: {
        redirect: 'avatar',
        // The closet opens at what is on sale: one of its first categories leaves skin and eyes in view.
        categories: [{ category: 'hairstyle', label: 'Hair sale', items: sale }],
      },
      template: slide(
        'saffron_tram',
        [
          'Closet special',
          'Curls to light up the rain',
          'Pink curls and teal ones cost 10 coins in place of 20.',
        ],
        'Open my closet',
      ),
    },
    ...meetTheAuthors(),
    {
      identifier: 'choose-notifications',
      type: 'notification_setting',
      data: { redirect: 'settings' },
      template: slide(
        'marrow_lamp',
        ['Notifications', 'Never miss an episode', 'Choose what you want to hear about, and nothing else.'],
        'Choose notifications',
      ),
    },
    {
      identifier: 'write-for-norvan',
      type: 'engine',
      data: { redirect: 'engine' },
      template: slide(
        'dark_dome',
        ['For writers', 'Your story belongs here', 'Write an episode, and see what readers choose.'],
        'Start writing',
      ),
    },
  ].map((event, index) => ({ ...event, id: index + 1, sort_order: index + 1, active: 1 }));
}

/** The carousel's slides, the invitation's look, and one push for each reader who allows notifications. */
export const promotions: Subject = {
  name: 'promotions',
  fill({ state }) {
    // Uses the same poster as the slides under another root class, with its own pair of buttons.
    const template = poster(
      'promo-multiplayer-modal',
      'saffron_rooftop',
      ['Play together', 'Stories are better with friends', 'Read live, and vote on every choice.'],
      button('promo-multiplayer-yes-btn', 'Invite friends') +
        button('promo-multiplayer-no-btn', 'Not now', 'quiet'),
    );
    state.transaction(() => {
      // The table is keyed by the id as a string, so filling again writes over slides with the
      // same id.
      for (const event of samplePromotions()) eventScreensOf(state).set(String(event.id), event);
      creativesOf(state).set('ftue-creative', { name: 'better-with-friends', template });
    });
  },

  live(community) {
    const { state, timers } = community;
    // The book is looked up once, when the community goes live, and each push is about this one.
    const { id, title, author, episodes, image } = book('Saffron');
    // Sends the push if the reader is ready for it. All conditions are read when the timer fires,
    // not when the request came, so a permission withdrawn within the twelve seconds prevents the
    // push.
    const greet = (playerId: string) => {
      // A player without game data or tutorials gives undefined here and counts as not ready. A
      // later request of either kind tries again.
      const isPastFirstRun = gameDataOf(state).get(playerId)?.user?.tutorials?.avatar;
      const isAllowed = pushReportsOf(state, playerId).notifications?.enabled;
      // Two requests within twelve seconds start two timers. The first one to fire marks the
      // reader, and the second stops at this test.
      if (!isPastFirstRun || !isAllowed || greetedOf(state).has(playerId)) return;
      greetedOf(state).set(playerId, true);
      // The text and the target both use the last episode in the list: with five episodes it names
      // the fifth one's chapter and opens that episode in the showcase.
      sendPush(state, playerId, 'creator_releases', {
        title: `New from ${author.name}`,
        body: `Episode ${episodes.at(-1)!.chapter} of “${title}” is out.`,
        image: `/images${image}`,
        cta: 'Read',
        action: `gotohash:showcase/${id}/${episodes.at(-1)!.uuid}`,
      });
    };
    // Either of the two may come last.
    for (const path of ['/updateNotificationPermissionStatus', '/updateUserObject']) {
      community.onRequest<{ playerId: string }>(path, ({ call: { body } }) => {
        // Ids are brought to lower case before use, so that the greeted table and the player's
        // data are asked with one spelling.
        const playerId = String(body.playerId).toLowerCase();
        // Spares a timer for those already greeted. The test in greet is still needed for timers
        // that are already running.
        if (!greetedOf(state).has(playerId)) timers.after(GREETING_MS, () => greet(playerId));
      });
    }
  },
};
