/*
 * Follows links from the click to the screen that they open, with the app's services replaced by
 * fakes. A test calls setUp, hands over a link through click, then runs redirect, lead or
 * checkBranch and compares the recorded places. The app object is shared by the tests, so setUp
 * must come first to drop the link of the test before. The cases cover the choice of destination,
 * links that come up during a story, newcomers, and a player who is already in the room.
 */
import { expect, it, vi } from 'vitest';
import type { LinkData } from '../../../contracts/links';
import { closeEveryDialog, closeWithAllModals } from '../../core/ui/dialogs/close-all-modals';
import { openModals } from '../../core/ui/dialogs/modal';
import type { Platform } from '../../platform/platform';
import { DeviceEvents } from '../device-events';
import { checkBranch, hasPendingLink, lead, redirect } from '../opening-link';
import { app } from '../registry';
import { takeLinkData } from './take-link-data';

/** An event whose attendance list doesn't answer. */
const SILENT = 4;

/**
 * Puts the fakes on app and returns what a test needs to act and to look. Overrides go onto the
 * returned view, which getInstance hands out each time, so changes are seen at once.
 */
function setUp({ isPastFirstRun = true } = {}) {
  const places: string[] = [];
  // Makes a fake that records its name and its last argument as JSON. Undefined fields vanish
  // there: a feed opened with only a story and an action gives feed
  // {"storyId":"b","action":"skip-carousel"}, and a call without arguments leaves the bare name.
  const place =
    (name: string) =>
    async (...given: unknown[]) =>
      void places.push(`${name} ${JSON.stringify(given.at(-1)) ?? ''}`.trim());
  const logEvent = vi.fn();
  const view = {
    previousScreen: {},
    screenClassName: '',
    hasStarted: true,
    startPhase: 'open',
    resume() {},
    showShowcaseScreen: place('feed'),
    // Drops the options, so that the record is the bare word however the screen was asked for.
    showMainScreenSimple: () => place('landing')(),
    showProfileScreen: place('own profile'),
    showFilteredStoriesScreen: ({ book }: { book: string }) => place('similar')(book),
    showGroupChatScreen: place('chat'),
    showRewardsScreen: place('rewards'),
    showEventScheduleScreen: place('schedule'),
  };
  Object.assign(app, {
    branchRedirectData: undefined,
    getInstance: () => view,
    user: { userData: { id: 'me', authorId: 5 }, isTutorialComplete: () => isPastFirstRun },
    promotions: { closeCarousel() {} },
    sidemenu: { close() {} },
    storyManager: { findStory: async (id: string) => (id === 'lost' ? null : { id }) },
    friends: { queueAddFriend: () => Promise.reject(new Error('No friends today')) },
    checkAccountLink() {},
    prepareProfilePage: async () => undefined,
    // Records the player's id or, when that is null, the creator's.
    viewPlayerProfile: (id: string | null, { creatorId }: { creatorId?: number }) =>
      place('profile')(id ?? creatorId),
    enterRoom: async (entry: string, { multiplayerId }: { multiplayerId: number }) => {
      // The entry tells a room reached through an event from one that the link names itself.
      await place(entry === 'eventLink' ? 'event room' : 'room')(multiplayerId);
      return { status: 'entered' };
    },
  });
  Object.assign(app.Managers, {
    analytics: { logEvent },
    serverGateway: {
      whenAuthorized: async () => undefined,
      updatePendingInvite: place('invited by'),
      // Attendance either never answers or is refused. Neither may stop the player, so event 9
      // still leads to room 90.
      addScheduledEventAttendee: (id: number) =>
        id === SILENT ? new Promise(() => {}) : Promise.reject(new Error('Refused')),
      // Event 404 doesn't exist, event 9 has room 90, and the others have room 0, which counts as
      // none and leads to the schedule or the rewards.
      getScheduledEvent: async (id: number) => (id === 404 ? null : { multiplayerId: id === 9 ? 90 : 0 }),
      // The status is what isThere looks at to tell a missing profile from a failed question.
      getPlayerProfile: async ({ profilePlayerId }: { profilePlayerId: string }) =>
        profilePlayerId === 'lost' ? Promise.reject(Object.assign(new Error(), { status: 404 })) : {},
    },
  });
  // Data comes last, so a case can replace the sharer or the click mark.
  const click = (data: LinkData) =>
    takeLinkData({ '+clicked_branch_link': true, player_id: 'sharer', ...data });
  return { places, logEvent, click, view };
}

// Each row holds the link, the one place it opens and the kind in its analytics event. The kind
// can differ from the place: a competitive link opens the rewards but reports app. The text "null"
// counts as no player, so creator 7 is shown, and ME is the player me in spite of the capitals. A
// story that is neither text nor number names nothing, so no place opens.
it.each<[LinkData, string | undefined, string]>([
  [
    { story: 'b', multiplayerId: '', isPrompt: 'false' },
    'feed {"storyId":"b","action":"skip-carousel"}',
    'episode',
  ],
  [{ story: 'b', episode: 'e', isPrompt: 'true' }, 'similar "b"', 'prompt'],
  [{ story: 'b', multiplayerId: 4 }, 'room "4"', 'livestream'],
  [{ share_type: 'profile', shared_player_id: 'p' }, 'profile "p"', 'profile'],
  [{ share_type: 'profile', shared_player_id: 'null', shared_creator_id: '7' }, 'profile 7', 'profile'],
  [{ share_type: 'profile', shared_player_id: 'ME', shared_creator_id: 5 }, 'own profile', 'profile'],
  [{ share_type: 'schedule', event_id: 3 }, 'schedule {"eventId":"3"}', 'event'],
  [{ share_type: 'schedule', event_id: SILENT }, 'schedule {"eventId":"4"}', 'event'],
  [{ share_type: 'competitive', event_id: '3' }, 'rewards {"eventId":"3"}', 'app'],
  [{ share_type: 'competitive', event_id: '9' }, 'event room 90', 'app'],
  [{ messageId: 'm', channelId: 'c' }, 'chat {"channelId":"c","messageId":"m"}', 'app'],
  [{ share_type: 'reward_modal' }, 'landing', 'app'],
  [{ story: { odd: true } }, undefined, 'app'],
])('%j leads once to %s, although the friend request fails', async (data, place, kind) => {
  const { places, logEvent, click } = setUp();
  click(data);
  // Two calls at the same time share one journey: both tell true, yet only one place is recorded.
  expect(await Promise.all([redirect(), redirect()])).toEqual([!!place, !!place]);
  // The link is used up by then, so a third call finds nothing to follow.
  expect([places, await redirect()]).toEqual([place ? [place] : [], false]);
  expect(logEvent.mock.calls.map(([name]) => name)).toEqual(['branch', `shared_${kind}_link_clicked`]);
});

// Two signs of a begun story: its screen is in front, or it is still opening.
it.each([{ screenClassName: 'story' }, { isOpeningStory: true }])(
  'takes nobody out of a story that they have begun while their link was under way: %j',
  async story => {
    const { places, click, view } = setUp();
    click({ story: 'b' });
    // Not awaited yet, so that the story begins while the check is under way. The link must then
    // stay pending.
    const asked = checkBranch();
    Object.assign(view, story);
    await asked;
    expect([places, hasPendingLink()]).toEqual([[], true]);
  },
);

// The third value tells whether a dialog is open afterwards. Things that are looked up and not
// found bring one, whereas a share type without a destination passes in silence.
it.each<[LinkData, string[], hasNotice?: boolean]>([
  [{ story: 'lost' }, [], true],
  [{ story: 'b' }, ['feed {"storyId":"b","action":"skip-carousel"}']],
  [{ share_type: 'profile', shared_player_id: 'lost' }, [], true],
  [{ share_type: 'schedule', event_id: 404 }, [], true],
  [{ share_type: 'schedule' }, ['schedule {}']],
  [{ share_type: 'reward_modal' }, []],
])(
  'takes a reader out of their story only for what exists: %j',
  async (data, expected, hasNotice = false) => {
    // A notice from the row before would otherwise still count in openModals.
    closeEveryDialog();
    const { places, click, view } = setUp();
    view.screenClassName = 'story';
    click(data);
    // The answer of lead is true in all rows, even when no place opens.
    expect([await lead(), places, openModals.size > 0]).toEqual([true, expected, hasNotice]);
  },
);

it('keeps a link that a start has yet to follow when the reader comes back to the app', () => {
  const { click } = setUp();
  click({ story: 'b' });
  // Coming back to the app must not clear the pending link.
  new DeviceEvents({ platform: {} as Platform, reloadAvatars() {} }).onResume();
  expect(app.branchRedirectData).toMatchObject({ story: 'b' });
});

it('keeps a newcomer’s link until the first run is over, and reports the inviter', async () => {
  const { places, click } = setUp({ isPastFirstRun: false });
  click({ story: 'b' });
  // The inviter is reported at once, although the link itself has to wait and redirect tells
  // false.
  expect([await redirect(), places]).toEqual([false, ['invited by "sharer"']]);
  expect(app.branchRedirectData).toMatchObject({ share_type: 'episode', story: 'b' });
});

it('keeps a player on the leaderboard whose room the event is in, or over which a profile opens', async () => {
  const { places, click } = setUp();
  const closeLeaderboard = vi.fn();
  // Registers the leaderboard as something that closes along with all dialogs, so the spy shows
  // whether they were closed.
  closeWithAllModals('leaderboard', closeLeaderboard);
  // Event 9 has room 90, the very room that is shown, so the first link has nothing to open.
  const room = { isInStream: true, leaderboardOpen: true, isShown: (id: number) => id === 90 };
  Object.assign(app, { multiplayerManager: room });
  click({ share_type: 'schedule', event_id: 9 });
  expect([await redirect(), places]).toEqual([true, []]);
  // The profile does open, but over the leaderboard, which must stay because closing it leaves the
  // room.
  click({ share_type: 'profile', shared_player_id: 'p' });
  expect([await redirect(), places]).toEqual([true, ['profile "p"']]);
  expect(closeLeaderboard).not.toHaveBeenCalled();
});
