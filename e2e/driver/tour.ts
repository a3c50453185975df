import { FIRST_EPISODE } from '../../services/live/testing/live-player';
import { openCloset } from './avatar';
import { commentsOn } from './comments';
import { SHELVES } from './discovery';
import { copyTemplate } from './editor';
import { findPlayButton } from './landing';
import type { Phone } from './phone';
import { hostRoom, leaveLobby } from './room-phones';

const BOOK = 'Saffron After Midnight';

interface Stop {
  /** From the feed to the screen with its content. */
  open(phone: Phone): Promise<unknown>;
  /** Where the feed's address alone doesn't lead back. */
  leave?(phone: Phone): Promise<unknown>;
}

const shows = ({ page }: Phone, selector: string) =>
  page.locator(selector).locator('visible=true').first().waitFor();

/** The feed must have nothing that fits the selector, or the screen would count before it has come. */
const address = (hash: string, selector: string): Stop => ({
  async open(phone) {
    await phone.goto(`/#${hash}`);
    await shows(phone, selector);
  },
});

const pressEscape = ({ page }: Phone) => page.keyboard.press('Escape');

/** Every screen of the app, with the sample community. */
export const TOUR: Record<string, Stop> = {
  feed: address('showcase', '.cover__title'),
  episodes: { open: ({ page }) => findPlayButton(page, BOOK), leave: pressEscape },
  comments: {
    async open(phone) {
      await commentsOn(phone).openBoard();
      await shows(phone, '.comment');
    },
    leave: pressEscape,
  },
  story: {
    open: ({ reader }) => reader.open(BOOK),
    async leave(phone) {
      await phone.reader.leave();
      await pressEscape(phone);
    },
  },
  discovery: address('discovery', SHELVES),
  templates: address('prompt_search', 'input'),
  'group chat': address('chat_system', 'text=The Lounge'),
  schedule: address('event_schedule', '.schedule-screen [role=tab]'),
  rewards: address('rewards', '.rewards-screen [role=tab]'),
  'message center': address('message_center', '.message-center [role=tab]'),
  profile: address('profile', '.social_button'),
  friends: address('friends', '.person-row'),
  memes: address('memories', '[data-template]'),
  closet: { open: phone => openCloset(phone, 'Outfits') },
  cropper: address('profile_image_cropper/', 'h1'),
  credits: address('music_license_attribution/', 'h1'),
  lobby: { open: phone => hostRoom(phone, FIRST_EPISODE), leave: leaveLobby },
  editor: { open: copyTemplate },
};

/** Visits each screen from the feed, and calls `look` while it shows. */
export async function tour(phone: Phone, look?: (name: string) => Promise<unknown>) {
  for (const [name, { open, leave }] of Object.entries(TOUR)) {
    await open(phone);
    await look?.(name);
    await leave?.(phone);
    await TOUR.feed!.open(phone);
  }
}
