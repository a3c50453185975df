/*
 * Runs the feed of live rooms and the strips that lead into them, with real rooms on the servers
 * of each test. Some rooms are hosted from a second phone, others are scripted, so the test itself
 * starts them, advances them and ends them. The reader's phone shows a preview of a room as its
 * spectator and becomes a member only on joining, so the tests compare `spectators` and `members`
 * on the server with what the page draws. Late answers, refusals and closed connections are put
 * between these steps to check that the feed recovers.
 */
import { afterAll, expect, test } from 'vitest';
import { holdVotes } from '../services/live/testing/held-timers';
import { FIRST_EPISODE } from '../services/live/testing/live-player';
import { openDiscovery } from './driver/discovery';
import {
  addGuest,
  flick,
  joinCard,
  openLiveFeed,
  previewText,
  scriptedRoom,
  withStaleList,
} from './driver/live-feed';
import type { Phone } from './driver/phone';
import { hostRoom, leaveLobby, lobbyStatus, playerIdOf, roomOf, roomPhone, vote } from './driver/room-phones';
import { shortenEpisodes, WITH_ALERT } from './driver/short-episodes';
import type { StandIn } from './driver/stand-in';
import { until, within } from './driver/until';
import { openStandIn } from './journey';

const FINISHED = 'This stream is finished, start your own!';
/**
 * The time to skip on the phone's clock so that the feed asks for its list again.
 */
const POLL = 15_000;
// `shortenEpisodes` is called while the file loads, before any test. Only the function that it
// returns waits until the last test is over.
afterAll(shortenEpisodes(WITH_ALERT, FIRST_EPISODE));

/**
 * The same text can also stand in hidden elements or several times on the page, so this settles
 * for the first visible one.
 */
const see = (phone: Phone, text: string) =>
  phone.page.getByText(text).filter({ visible: true }).first().waitFor();
const counts = ({ page }: Phone) => page.locator('.stream-number').allTextContents();
const noticeGone = ({ page }: Phone) => page.locator('.modal').waitFor({ state: 'detached' });
/**
 * The phone needs a clock of its own for the tests that call `phone.skip`.
 */
const newReader = (standIn: StandIn) =>
  roomPhone(standIn, 'Remy', { clock: true, context: { deviceScaleFactor: 1, reducedMotion: 'reduce' } });

test('a reader watches two rooms, joins one, votes, and comes back to the feed', async () => {
  const standIn = await openStandIn();
  const waiting = await scriptedRoom(standIn, FIRST_EPISODE, { isStarted: false });
  // The name contains markup on purpose. The feed must show it letter by letter and not as bold
  // text, which is checked below.
  const hostPhone = await roomPhone(standIn, '<b>Hana');
  const room = await hostRoom(hostPhone, WITH_ALERT);
  await addGuest(standIn, room.id);
  await hostPhone.tap('Start Now');
  await hostPhone.reader.waitForStory();
  // Whoever hosts by an address starts with it off.
  await hostPhone.tap('Camera');

  const phone = await newReader(standIn);
  const { page } = phone;
  await page.locator('.footer__icon_pulse').waitFor();
  // Counted before the feed opens, so that the later comparison shows whether watching alone has
  // begun a book.
  const threads = standIn.requests('/threads').length;
  await openLiveFeed(phone);
  await previewText(phone, 'The lights go out.');
  // The host and one guest make 2 in the first room. The waiting room has only its host.
  expect(await counts(phone)).toEqual(['2', '1']);
  await see(phone, '<b>Hana');
  // The width stays 0 until the video knows its picture size, so a truthy value means that the
  // stream has really arrived and not just its element.
  await page.waitForFunction(() => document.querySelector<HTMLVideoElement>('.channel-video')?.videoWidth);
  await hostPhone.reader.tapOn();
  await hostPhone.tap(hostPhone.page.locator('.universal-reward__button'));
  await previewText(phone, 'You have 1 proof.');
  // Still the host and the guest: the watching reader is a spectator and must not count as a
  // member.
  expect(room.members.size).toBe(2);

  await flick(phone, 'up');
  await see(phone, 'Waiting for others to join');
  expect(await page.locator('canvas').count()).toBe(0);
  await waiting.start();
  await previewText(phone, 'The lights go out.');
  await waiting.advance('door', 0);
  // The vote and its timer must name the same decision, so both calls share this object.
  const ballot = { choice: 'door', decision: 1 };
  // Keeps the vote from ending by itself, so the countdown can be seen before `endVote` settles
  // the result.
  const endVote = holdVotes(standIn.services.rooms);
  await waiting.host.ask('vote_v2', { ...ballot, answer: 1 });
  await waiting.host.ask('startVoteTimer_v2', ballot);
  // Fits any time below ten seconds, such as 0:07, so the check doesn't depend on the exact
  // second.
  await page.locator('.choice-timer-container', { hasText: '0:0' }).waitFor();
  await endVote();
  await page.locator('nrv-choice.winning-check-mark-visible', { hasText: 'Take the lift' }).waitFor();
  expect(await page.locator('.choice-timer-container').count()).toBe(0);
  // Watching has begun no book.
  expect(standIn.requests('/threads')).toHaveLength(threads);

  // The reader is at the second room. Down leads to the first and up back to the second, so these
  // five flicks end at the first, which is card 0. Passing by so often must leave no spectator
  // behind.
  for (const direction of ['down', 'up', 'down', 'up', 'down'] as const) await flick(phone, direction);
  await joinCard(phone, 0);
  await phone.reader.waitForStory();
  expect(await roomOf(phone)).toBe(room);
  // Joining ends the watching: no spectators in either room, and the waiting room still has only
  // its host.
  await expect
    .poll(() => [room.spectators.size, waiting.room.spectators.size, waiting.room.members.size])
    .toEqual([0, 0, 1]);
  await hostPhone.reader.readToChoice();
  await vote(phone, 'Stay here');
  expect(standIn.requests('/vote_v2').at(-1)?.status).toBe(200);

  await phone.tap('Leave the session');
  await phone.closeDialog('OK');
  await previewText(phone, 'Which way?');
  expect(room.members.has(await playerIdOf(phone))).toBe(false);
  expect(phone.errors).toEqual([]);
});

test('a preview follows its room into a large video and the next episode', async () => {
  const standIn = await openStandIn();
  const { host, room, start, advance } = await scriptedRoom(standIn, FIRST_EPISODE, { isStarted: false });
  const phone = await newReader(standIn);
  const { page } = phone;

  // The status says "not started", but arrives after the start.
  let release = () => {};
  const isHeld = new Promise<void>(held =>
    page.route(
      '**/getMultiplayerStatusV2',
      async route => {
        // The real answer is fetched at once, while the room has not started, and is handed over
        // only on `release`. That makes it out of date by the time it arrives.
        const response = await route.fetch();
        release = () => void route.fulfill({ response });
        held();
      },
      { times: 1 },
    ),
  );
  await openLiveFeed(phone);
  await isHeld;
  await start();
  // The preview is already drawn when the old status comes in. That status must not put the room
  // back to waiting.
  await page.locator('.is-drawn').waitFor({ state: 'attached' });
  release();
  await previewText(phone, 'The lights go out.');
  await addGuest(standIn, room.id);
  await expect.poll(() => counts(phone)).toEqual(['2']);

  await advance('nowhere', 0);
  await see(phone, 'Please find another stream or try again.');
  await advance('end', 1);
  await see(phone, 'Choosing another episode');

  // The start and an advance arrive while the next episode still loads.
  let load = () => {};
  // Until `load` is called, requests for an episode wait on this promise, so the order of events
  // doesn't depend on the speed of the machine.
  const loading = new Promise<void>(resolve => (load = resolve));
  await page.route('**/getEpisodeInfo/*', route => loading.then(() => route.continue()));
  await host.ask('setNextEpisode', { nextStoryInfo: { storyIdInt: WITH_ALERT } as never });
  await start();
  // The value 7 appears in the preview's text below, which proves that an advance received during
  // loading was kept and applied.
  await advance('intro', 2, { proof: 7 });
  await page.getByText('Choosing another episode').waitFor({ state: 'detached' });
  load();
  await previewText(phone, 'You have 7 proof.');
  // Closes the spectators' connections from the server's side. The phone has to connect again by
  // itself, or the advance to 8 would not reach it.
  for (const socket of room.spectators.keys()) socket.conn.close();
  await advance('intro', 2, { proof: 8 });
  await previewText(phone, 'You have 8 proof.');
  expect(await page.locator('canvas').count()).toBe(1);

  room.setLargeVideo(true);
  await page.locator('body.item-no-background.is-big-video').waitFor();
  await phone.tap(page.locator('.schedule-title-tab'));
  // The large video marks the body, which outlives the feed. Leaving the tab must therefore take
  // the classes away along with the canvas.
  expect(await page.locator('.item-no-background, .is-big-video, canvas').count()).toBe(0);
  await expect.poll(() => room.spectators.size).toBe(0);
});

test('the feed outlives refusals and rooms that end', async () => {
  const standIn = await openStandIn();
  const rooms = [];
  // Created one after the other, with 3, 2 and 1 members counting the hosts. The numbers show
  // later which rooms are left.
  for (const guests of [2, 1, 0]) rooms.push(await scriptedRoom(standIn, FIRST_EPISODE, { guests }));
  const [first, second, last] = rooms.map(({ room }) => room);
  const phone = await newReader(standIn);
  const { page } = phone;
  await page.route('**/getMultiplayerStatusV2', route => route.abort());
  await openLiveFeed(phone);
  await page.locator('.stream-card').first().locator('.spinner.removed').waitFor({ state: 'attached' });
  await expect.poll(() => first!.spectators.size).toBe(0);
  expect(await page.locator('.is-see-through, canvas').count()).toBe(0);

  await page.unrouteAll();
  // Going offline and back makes the feed try again, now that its status requests get through.
  await phone.setOffline(true);
  await phone.setOffline(false);
  await previewText(phone, 'The lights go out.');
  standIn.answerNext('/getMultiplayerStatusV2', { status: 500 });
  await joinCard(phone, 0);
  await see(phone, 'Please check your network connection');
  await previewText(phone, 'The lights go out.');
  await noticeGone(phone);
  const [spectator] = first!.spectators.keys();
  spectator!.conn.close();
  // The size alone could still count the old connection. One spectator who is not the closed one
  // means that the phone has come back with a new connection.
  await expect.poll(() => [first!.spectators.size, first!.spectators.has(spectator!)]).toEqual([1, false]);
  await phone.tap(page.locator('.stream-share').first());
  await see(phone, 'Open as the second reader');
  await page.keyboard.press('Escape');

  // The list must still show the room when it is tapped, though it has just ended. With a fresh
  // list there would be no card to tap.
  await withStaleList(phone, () => {
    standIn.services.rooms.end(first!);
    return joinCard(phone, 0);
  });
  await see(phone, FINISHED);
  await expect.poll(() => second!.spectators.size).toBe(1);
  expect(await counts(phone)).toEqual(['2', '1']);

  standIn.services.rooms.end(second!);
  await phone.skip(POLL);
  await expect.poll(() => last!.spectators.size).toBe(1);
  await previewText(phone, 'The lights go out.');

  // The number so far lets the wait below recognise the refused poll. After it the feed must keep
  // the one room it knows instead of emptying the list.
  const polls = standIn.requests('/getMultiplayerLobbiesForStrip').length;
  standIn.answerNext('/getMultiplayerLobbiesForStrip', { status: 500 });
  await phone.skip(POLL);
  await standIn.waitForRequest('/getMultiplayerLobbiesForStrip', polls + 1);
  expect(await counts(phone)).toEqual(['1']);

  standIn.services.rooms.end(last!);
  // One skipped interval may not be enough for the list to come back empty, so each attempt skips
  // another before it looks for the button.
  await until('the invitation to stream', async () => {
    await phone.skip(POLL);
    return within(1000, () => phone.button('Stream any Game!').isVisible());
  });
  await page.locator('.no-streams-games li').first().waitFor();
  expect(await page.locator('canvas, .footer__icon_pulse').count()).toBe(0);
});

test('a tap in either strip leads into a room, or says that it has ended', async () => {
  const standIn = await openStandIn();
  const waiting = () => scriptedRoom(standIn, FIRST_EPISODE, { isStarted: false });
  // Awaited in turn, so the rooms are created in a fixed order. The open one is the last, which is
  // why `hosts.last()` is used for it.
  const [ended, endedLater, open] = [await waiting(), await waiting(), await waiting()];
  const phone = await newReader(standIn);
  // A locator looks the buttons up anew at each use, so the same one serves for both strips.
  const hosts = phone.page
    .getByRole('region', { name: 'Live sessions' })
    .getByRole('button', { name: 'LIVE' });
  // Waits for the expected number of rooms first, so the tap on the first button meets the room
  // that is about to end: 3 at the beginning, 2 once one has ended.
  const tapEnded = async ({ room }: typeof ended, count: number) => {
    await expect.poll(() => hosts.count()).toBe(count);
    await withStaleList(phone, () => {
      standIn.services.rooms.end(room);
      return phone.tap(hosts.first());
    });
    await see(phone, FINISHED);
    await noticeGone(phone);
  };
  const tapOpen = async () => {
    await phone.tapUntil('the lobby', hosts.last(), () => phone.page.locator('.lobby').isVisible(), 3000);
    await lobbyStatus(phone, 'Waiting for Host');
    expect(await roomOf(phone)).toBe(open.room);
    await leaveLobby(phone);
  };

  await tapEnded(ended, 3);
  standIn.answerNext('/getMultiplayerStartStatus', { status: 500 });
  await phone.tap(hosts.last());
  await see(phone, 'Please check your network connection');
  await noticeGone(phone);
  await tapOpen();

  // Discovery has no strip for an account's first day.
  await standIn.skip(25 * 3_600_000);
  await openDiscovery(phone);
  await tapEnded(endedLater, 2);
  await tapOpen();
});
