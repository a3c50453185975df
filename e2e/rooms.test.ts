import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from '../services/live/testing/live-player';
import { sampleLibrary } from '../services/sample-library';
import { competitionBook } from '../services/testing/scheduling';
import { FAKE_MEDIA } from './driver/browser';
import { commentsOn } from './driver/comments';
import type { Phone } from './driver/phone';
import {
  followRoomLink,
  goLive,
  hostRoom,
  joinRoom,
  leaveLobby,
  lobbyStatus,
  openHostDialog,
  playerIdOf,
  roomOf,
  roomPhone,
  tapInRow,
} from './driver/room-phones';
import { see } from './driver/screen';
import { until } from './driver/until';
import { openPhone, openStandIn } from './journey';

const BOOK = sampleLibrary()[0]!.record.title;

/** Waits until frames from another phone's camera keep arriving in the view. */
async function seeMovingPicture(phone: Phone, view = '.channel-video') {
  // Leaves out the phone's own picture and cameras that are turned off, so the frames counted come
  // from somebody else.
  const video = phone.page.locator(`${view}:not(.is-self, .is-off)`);
  const frames = () =>
    video.evaluate((one: HTMLVideoElement) => one.getVideoPlaybackQuality().totalVideoFrames);
  // A still picture keeps its count. Starting from 10 frames, the view passes once it has played
  // 13.
  const before = await frames();
  await expect.poll(frames).toBeGreaterThan(before + 2);
}

/** A room whose host needs no browser. */
async function otherRoom(address: string, storyId = FIRST_EPISODE) {
  // Joining 0 with a story hands back the id of a room, which guests can then join. The disconnect
  // is registered before that, so it also runs if the join fails.
  const host = await LivePlayer.connect(address);
  onTestFinished(() => void host.socket.disconnect());
  return { host, id: (await host.join(0, { storyId }))! };
}

test('a host and a guest see each other, and start the episode together', async () => {
  const standIn = await openStandIn();
  // The guest's name contains a tag, and their row is looked up by the name exactly as written, so
  // the host's dialog has to show it as plain text.
  const [host, guest] = await Promise.all([roomPhone(standIn, 'Hana'), roomPhone(standIn, '<b>Gil')]);
  // The test browser grants everything beforehand; a phone has to be asked first.
  await guest.page.evaluate(() => {
    navigator.permissions.query = async () => ({ state: 'prompt' }) as PermissionStatus;
  });
  await goLive(host, BOOK);
  await lobbyStatus(host, 'Waiting for Friends');
  expect(await host.button('Start Now').isDisabled()).toBe(true);
  const room = await roomOf(host);
  // The host's own link changes nothing.
  await followRoomLink(host, room.id);
  await goLive(guest, BOOK);
  await guest.tap(guest.page.getByRole('button', { name: 'Hosted by: Hana' }));
  await lobbyStatus(guest, 'Waiting for Host');
  await seeMovingPicture(guest);

  await guest.tap('Emojis');
  // Listens before the emoji is sent, because it may be gone soon. Being attached is enough, so
  // the image needn't count as visible at that moment.
  const arrival = host.page
    .locator('.emoji-lobby-broadcast img[src$="fire.png"]')
    .waitFor({ state: 'attached' });
  await guest.tap('fire');
  await arrival;
  await guest.tap('Close');

  await openHostDialog(host);
  await tapInRow(host, '<b>Gil', 'Profile');
  await host.tap(host.page.locator('nrv-viewmanagerpage .profile-back'));
  // The camera takes three consents: the host asks, the guest agrees, and the host makes them a
  // broadcaster. The guest still has to turn the camera on before a picture arrives.
  await tapInRow(host, '<b>Gil', 'Ask for the camera');
  await guest.closeDialog('YES');
  await tapInRow(host, '<b>Gil', 'Add as a broadcaster');
  await guest.tap('Settings');
  await guest.tap('Camera');
  await seeMovingPicture(host);

  await host.tap('Mute all');
  await expect.poll(() => guest.button('Microphone').isDisabled()).toBe(true);
  await host.fire('backbutton');
  await host.tap('Close');

  await host.tap('Game Mode');
  await seeMovingPicture(guest, '.is-big-video .channel-video-large');
  await host.tap('Full Screen');
  await guest.page.locator('.channel-video-large').waitFor({ state: 'detached' });

  await host.tap('Start Now');
  await see(guest, 'STARTING IN');
  await Promise.all([host.reader.waitForStory(), guest.reader.waitForStory()]);
  const { text } = await host.reader.look();
  expect(text).not.toBe('');
  // Nobody taps in between, so the host's words stand still while the guest catches up with them.
  await expect.poll(async () => (await guest.reader.look()).text).toBe(text);
  await seeMovingPicture(guest);
  // Host and guest are the two members; the host following their own link has added nobody.
  expect(room.members.size).toBe(2);
  expect([...host.errors, ...guest.errors]).toEqual([]);
});

test('the guest takes over from a host who leaves, and removes them for good', async () => {
  const standIn = await openStandIn();
  const [first, second] = await Promise.all([roomPhone(standIn, 'Hana'), roomPhone(standIn, 'Gil')]);
  const room = await hostRoom(first, FIRST_EPISODE);
  await joinRoom(second, room.id);
  // Once the host is gone, the second phone takes the role, and the first comes back as an
  // ordinary guest who can be removed.
  await leaveLobby(first);
  await second.closeDialog('Be the host');
  await lobbyStatus(second, 'Waiting for Friends');

  await joinRoom(first, room.id);
  await openHostDialog(second);
  await tapInRow(second, 'Hana', 'More');
  await second.tap(second.page.getByRole('menuitem', { name: 'Remove from your streams' }));
  // The wait begins before the removal is confirmed, since the message may show before closeDialog
  // returns.
  const told = see(first, 'The host removed you from this session');
  await second.closeDialog('OK');
  await told;
  await first.waitForLanding();

  // The room still exists, with the second phone in it, yet its link tells the removed player that
  // the stream is finished.
  await followRoomLink(first, room.id);
  await see(first, 'This stream is finished, start your own!');
  expect([...room.members.keys()]).toEqual([await playerIdOf(second)]);
});

test('a guest stays in the room that they join, however they have left the last', async () => {
  const standIn = await openStandIn();
  const guest = await roomPhone(standIn, 'Gil', { clock: true });
  const [one, two] = [await otherRoom(standIn.address), await otherRoom(standIn.address)];
  await joinRoom(guest, one.id);
  // The guest's request to leave the first room gets an error, and they go straight on to the
  // second.
  standIn.answerNext('/leave', { status: 500 });
  await leaveLobby(guest);
  await joinRoom(guest, two.id);
  // Gives leftovers of the failed leave four seconds to act, after the second room has been
  // joined. The emoji, the room id and the single tile then show that the guest is still there.
  await guest.skip(4000);

  const arrival = guest.page.locator('.emoji-lobby-broadcast img').waitFor({ state: 'attached' });
  // The host of the second room sends this one, so its arrival proves that the guest hears that
  // room.
  await two.host.post('/broadcastToRoomFromClient', {
    room: two.id,
    event: 'emoji_v2',
    data: { key: 'fire' },
  });
  await arrival;
  expect((await roomOf(guest)).id).toBe(two.id);
  await expect.poll(() => guest.page.locator('.video-tile').count()).toBe(1);

  // From its story straight to a competition, whose lobby counts them.
  const competition = await otherRoom(standIn.address, Number(competitionBook().episodes[0]!.storyId));
  // Starting the episode brings the guest into a story, so the next join begins there and not on
  // the shelf.
  await two.host.ask('startMultiplayer', BEGINNING);
  await guest.reader.waitForStory();
  // The badge counts the guest alone: 1 competitor, though the host is in the room too.
  await joinRoom(guest, competition.id);
  await expect
    .poll(() => guest.page.locator('.competitive-mode-badge').textContent())
    .toContain('1 competitor');
});

test('a dropped socket finds its room again, and a restarted server ends the session', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'rooms-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  // The state is kept in a file that outlasts the server's restart, and the session has to end all
  // the same.
  const standIn = await openStandIn({ state: join(folder, 'state.db') });
  const host = await roomPhone(standIn, 'Hana');
  const room = await hostRoom(host, FIRST_EPISODE);
  const guest = await LivePlayer.connect(standIn.address);
  // Cuts the connection beneath the socket from the server's side. The host hasn't chosen to
  // leave, so the phone has to find its way back by itself.
  room.host!.socket!.conn.close();
  // The guest joins right after the cut, so the host's status may depend on what it catches up
  // with after coming back.
  await guest.join(room.id);
  await lobbyStatus(host, 'Ready for start');
  await standIn.waitForRequest('/resync');

  await standIn.restart();
  await see(host, 'The livestream has ended.');
  await host.waitForLanding();
  // No picture may be left on the landing page once the session is over.
  await expect.poll(() => host.page.locator('video, .video-tile').count()).toBe(0);
});

test('a start that the server swallows frees the button again, and a guest plays on without the host', async () => {
  const standIn = await openStandIn();
  const host = await roomPhone(standIn, 'Hana', { clock: true });
  const room = await hostRoom(host, FIRST_EPISODE);
  const guest = await roomPhone(standIn, 'Gil');
  await joinRoom(guest, room.id);
  // The first start gets an error, so the button stays at its waiting text until ten seconds have
  // been skipped. The second tap then reaches the server and sets room.started.
  standIn.answerNext('/startMultiplayer', { status: 500 });
  await host.tap('Start Now');
  await see(host, 'WAIT...');
  await standIn.waitForRequest('/startMultiplayer');
  await host.skip(10_000);
  await see(host, 'Something went wrong');
  await host.tap('Start Now');
  await until('the start', () => room.started);
  await leaveLobby(host);
  await see(guest, 'The Host Has Left');
  // The story's opening closes every dialog.
  await guest.reader.waitForStory();
  await guest.closeDialog('Be the host');
  const { text } = await guest.reader.look();
  // A tap that comes before the step is complete counts for nothing, so tapping goes on until the
  // words differ.
  await until('the next step', async () => {
    await guest.reader.tapOn();
    return (await guest.reader.look()).text !== text;
  });
});

test('an address puts nobody on air, also from a page of another origin', async () => {
  const standIn = await openStandIn();
  const host = await roomPhone(standIn, 'Hana');
  // An init script runs again in every new document before the page's own code, so the list of
  // tracks starts empty after each arrival.
  await host.context.addInitScript(() => {
    const { mediaDevices } = navigator;
    const tracks: MediaStreamTrack[] = [];
    // getUserMedia has to be called on its own object; without the binding, the browser would
    // reject the call through this variable.
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    // Passes the real stream on unchanged and remembers its tracks, so that onAir can later ask
    // which of them are still live.
    mediaDevices.getUserMedia = async wanted => {
      const stream = await open(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(globalThis, { tracks });
  });
  /** The host's open devices. */
  const onAir = () =>
    host.page.evaluate(() =>
      (globalThis as unknown as { tracks: MediaStreamTrack[] }).tracks
        .filter(track => track.readyState === 'live')
        .map(track => track.kind)
        .sort(),
    );
  const arrive = async (route: string) => {
    // A server on another port counts as another origin. Its page does nothing but replace itself
    // with the app's address. Port 0 lets the system pick a free one, which is known once the
    // server is listening.
    const other = createServer((_, answer) => {
      answer.setHeader('content-type', 'text/html');
      answer.end(`<script>location.replace('${standIn.address}/#${route}')</script>`);
    }).listen(0);
    onTestFinished(() => void other.close());
    await once(other, 'listening');
    // The page leaves at once, so waiting for its full load could be interrupted by the next
    // navigation.
    await host.page.goto(`http://localhost:${(other.address() as AddressInfo).port}`, {
      waitUntil: 'commit',
    });
    await lobbyStatus(host, 'Waiting for Friends');
    await host.page.locator('.mp-cam-button:enabled').waitFor({ state: 'attached' });
    // The microphone's sound is ready: it would flow now.
    await host.page.locator('.mp-mic-spinner.removed').waitFor({ state: 'attached' });
  };
  await arrive(`lobby/${FIRST_EPISODE}`);
  expect(await onAir()).toEqual([]);

  // What the host turns on stays on, until an address leads back into the room.
  await host.tap('Settings');
  await host.tap('Camera');
  await expect.poll(onAir).toEqual(['video']);
  const { id } = await roomOf(host);
  // The address now names the room itself. The host has to land in the same room, with the camera
  // they had turned on off again.
  await arrive(`lobby/${id}/friend/true`);
  expect([await onAir(), (await roomOf(host)).id]).toEqual([[], id]);
});

test('a refused camera opens no room', async () => {
  // The browser has a fake camera but answers the request for it with a refusal, as a reader would
  // who taps "deny".
  const flags = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream=deny'];
  const phone = await openPhone({ flags });
  const told = see(phone, 'Please enable the microphone and camera to use this feature');
  await goLive(phone, BOOK);
  await told;
  expect(phone.services.rooms.all).toEqual([]);
});

test('nobody is taken to a lobby after they have left its page', async () => {
  const standIn = await openStandIn();
  // The promotion of cheers comes before every lobby, and must not open here either.
  await standIn.configure('sections', 'hearts_for_cheers', { active: true, forcePromo: true });
  const phone = await standIn.phone({ flags: FAKE_MEDIA });
  const { page } = phone;
  // Lets the request from the app's start pass first, so that the hold below catches the one that
  // going live sends.
  await standIn.waitForRequest('/checkBuildVersion');
  // The answer is held until letIn is called. The reader leaves the page in between, so it comes
  // too late to open a lobby.
  const letIn = standIn.holdNext('/checkBuildVersion');
  await Promise.all([page.waitForRequest('**/checkBuildVersion'), goLive(phone, BOOK)]);
  await page.locator('.episode-page[aria-busy]').waitFor();
  await phone.fire('backbutton');
  letIn();
  // Counts two requests, the one from the start and the one held back, before looking at what the
  // late answer did.
  await standIn.waitForRequest('/checkBuildVersion', 2);
  await page.locator('#screen-container:not([aria-busy])').waitFor();

  // The second round holds a later step, the list of lobbies. This time the reader stays on the
  // episode page but opens the comments over it.
  const tellRooms = standIn.holdNext('/getStoryMultiplayerLobbies');
  await Promise.all([page.waitForRequest('**/getStoryMultiplayerLobbies'), goLive(phone, BOOK)]);
  // The page takes a tap so soon after the last one for a double tap.
  const comments = page.locator('.episode-comments').first();
  await phone.tapUntil('the comments', comments, () => commentsOn(phone).pane.isVisible(), 500);
  tellRooms();
  await page.locator('.episode-page:not([aria-busy])').waitFor();
  // Both late answers are in by now, and neither a lobby nor its promotion may have opened, nor a
  // room on the server.
  expect(await page.locator('.lobby, .promo-modal').count()).toBe(0);
  expect(phone.services.rooms.all).toEqual([]);
});

test('alone and without a camera, a reader joins the sample lobby and its story starts', async () => {
  const standIn = await openStandIn({ community: true });
  await standIn.configure('sections', 'hearts_for_cheers', { active: false });
  const phone = await standIn.phone();
  // A player without a browser asks for the strip of lobbies, and the test then looks for a room
  // that hasn't started yet.
  await (await LivePlayer.connect(standIn.address)).post('/getMultiplayerLobbiesForStrip');
  const room = await until('the waiting room', () => standIn.services.rooms.all.find(one => !one.started));
  await goLive(phone, room.story.book.record.title);
  await phone.tap(phone.page.locator('.story-lobby-item'));
  await phone.page.locator('.video-portrait').first().waitFor();
  await see(phone, 'STARTING IN');
  await phone.reader.waitForStory();
  // It has to be the very same room object: the phone has joined the waiting room and not opened
  // one of its own.
  expect(await roomOf(phone)).toBe(room);
  expect(phone.errors).toEqual([]);
});
