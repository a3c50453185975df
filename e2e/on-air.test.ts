/*
 * Checks who is seen and heard in a live room by measuring what really arrives at another phone.
 * Every connection that a page opens is recorded from its start, and `arrivals` reads decoded
 * video frames and sound levels from them. The tests change who is on air, break lines, remove a
 * guest and fill a room, partly by taps and partly on the server's room object. Silence is checked
 * only after the sender is ready to broadcast, since otherwise it would prove nothing.
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { BrowserContextOptions } from 'playwright-core';
import { expect, test } from 'vitest';
import { FIRST_EPISODE } from '../services/live/testing/live-player';
import { sampleLibrary } from '../services/sample-library';
import { joinCard, openLiveFeed, withStaleList } from './driver/live-feed';
import type { Phone } from './driver/phone';
import {
  followRoomLink,
  goLive,
  hostRoom,
  joinRoom,
  lobbyStatus,
  openHostDialog,
  playerIdOf,
  roomOf,
  roomPhone,
  tapInRow,
} from './driver/room-phones';
import type { StandIn } from './driver/stand-in';
import { openStandIn } from './journey';

const BOOK = sampleLibrary()[0]!.record.title;

/** `context` can hold another phone's storage: then this one is its second window. */
async function openPhone(standIn: StandIn, name: string, context?: BrowserContextOptions) {
  // The phone opens no page yet, because the script below must be in place before the app's own
  // code makes a connection. The caller's context comes last and can override the defaults.
  const phone = await roomPhone(standIn, name, {
    open: false,
    context: { deviceScaleFactor: 1, reducedMotion: 'reduce', ...context },
  });
  await phone.context.addInitScript(() => {
    const links: RTCPeerConnection[] = [];
    // The class extends the browser's own constructor, which is looked up before the global name
    // is replaced. The app notices no difference, and each connection it makes is kept in `links`.
    // The script runs anew at every load, so the list starts empty then.
    globalThis.RTCPeerConnection = class extends RTCPeerConnection {
      constructor(configuration?: RTCConfiguration) {
        super(configuration);
        links.push(this);
      }
    };
    Object.assign(globalThis, { links });
  });
  await phone.goto();
  await phone.waitForLanding();
  return phone;
}

/** What comes from the others within a second and a half: the browser's own microphone beeps once a second. */
const arrivals = ({ page }: Phone) =>
  page.evaluate(async () => {
    // Connections that were closed stay in the list, so they are left out here.
    const links = (globalThis as unknown as { links: RTCPeerConnection[] }).links.filter(
      link => link.connectionState !== 'closed',
    );
    const countFrames = async () => {
      const reports = (await Promise.all(links.map(link => link.getStats()))).flatMap(all => [
        ...all.values(),
      ]);
      // Reports that aren't about received video have no `framesDecoded` and add 0. The count only
      // grows while a connection lives, so a higher sum later means that a picture is moving.
      return reports.reduce((sum, report) => sum + (report.framesDecoded ?? 0), 0);
    };
    const context = new AudioContext();
    const ears = links
      .flatMap(link => link.getReceivers())
      .filter(({ track }) => track.kind === 'audio')
      .map(({ track }) => {
        // The analyser isn't connected to an output: the sound is measured but not played.
        const ear = new AnalyserNode(context);
        context.createMediaStreamSource(new MediaStream([track])).connect(ear);
        return ear;
      });
    const before = await countFrames();
    // At 48 kHz, 2048 samples are about 43 ms. A look every 20 ms therefore overlaps the one
    // before, and a short beep can't fall between two looks.
    const samples = new Float32Array(2048);
    let loudest = 0;
    for (const end = performance.now() + 1500; performance.now() < end; ) {
      for (const ear of ears) {
        ear.getFloatTimeDomainData(samples);
        loudest = Math.max(loudest, ...samples);
      }
      await new Promise(resolve => setTimeout(resolve, 20));
    }
    const hasPicture = (await countFrames()) > before;
    await context.close();
    // Whatever is missing becomes false and is dropped. Frames with a peak of 0.005 give
    // "picture", and neither gives an empty string.
    return [hasPicture && 'picture', loudest > 0.01 && 'sound'].filter(Boolean).join(' and ');
  });

/**
 * Measures again until the result fits, so a connection may take its time. For an empty string,
 * one quiet measure is enough.
 */
const expectArrivals = (phone: Phone, what: string) => expect.poll(() => arrivals(phone)).toBe(what);

/** As the host's tap does. */
async function setOnAir({ services: { rooms } }: StandIn, phone: Phone, canBroadcast: boolean) {
  // The flag is set before the others are told, so that both the announcement and the event go out
  // with the new value.
  const room = await roomOf(phone);
  room.members.get(await playerIdOf(phone))!.canBroadcast = canBroadcast;
  room.announceBroadcasters();
  rooms.emit('change', room);
}

/** The phone is among those who broadcast, and what it sends would flow by now. */
async function expectToBeSilentOnAir(phone: Phone, listener: Phone) {
  // Waits for the elements to be attached, not visible, as the controls may be hidden at the time.
  await phone.page.locator('.mp-cam-button:not(.removed):enabled').waitFor({ state: 'attached' });
  await phone.page.locator('.mp-mic-spinner.removed').waitFor({ state: 'attached' });
  // One measure without a poll: a poll would forgive a sound or picture that stops after a while.
  expect(await arrivals(listener)).toBe('');
}

/** `meanwhile` happens while the phone has no line. */
async function breakLine(phone: Phone, meanwhile: () => Promise<unknown>) {
  // The socket is taken from the server's room while the member still has it.
  const { socket } = (await roomOf(phone)).members.get(await playerIdOf(phone))!;
  // Counted beforehand, so that the wait at the end is for one more: after two earlier returns, it
  // is for the third.
  const returns = phone.standIn.requests('/resync').length;
  // Offline comes first, or the phone could connect again as soon as its socket closes.
  await phone.setOffline(true);
  socket!.conn.close();
  await meanwhile();
  await phone.setOffline(false);
  await phone.standIn.waitForRequest('/resync', returns + 1);
}

test('whoever taps "Go live" is seen and heard, also after a broken line, until they go off the air', async () => {
  const standIn = await openStandIn();
  const [host, guest] = await Promise.all(['Hana', 'Gil'].map(name => openPhone(standIn, name)));
  await goLive(host!, BOOK);
  await lobbyStatus(host!, 'Waiting for Friends');
  await joinRoom(guest!, (await roomOf(host!)).id);
  await expectArrivals(guest!, 'picture and sound');
  await breakLine(host!, () => pause(3000));
  await expectArrivals(guest!, 'picture and sound');

  await setOnAir(standIn, host!, false);
  await expectArrivals(guest!, '');
  // Permission to broadcast again doesn't switch the camera or microphone back on. That is left to
  // the host.
  await setOnAir(standIn, host!, true);
  await expectToBeSilentOnAir(host!, guest!);
});

test('no host, no repaired line and no return puts a guest on air', async () => {
  const standIn = await openStandIn();
  const [host, guest] = await Promise.all(['Hana', 'Gil'].map(name => openPhone(standIn, name)));
  const room = await hostRoom(host!, FIRST_EPISODE);
  await joinRoom(guest!, room.id);
  // The guest is put on air while offline and learns of it on return, which mustn't start the
  // camera or microphone.
  await breakLine(guest!, () => setOnAir(standIn, guest!, true));
  await expectToBeSilentOnAir(guest!, host!);
  await guest!.tap('Settings');
  await guest!.tap('Camera');
  // The guest turned on the camera alone, so a picture without sound is expected.
  await expectArrivals(host!, 'picture');

  await guest!.kill();
  await guest!.goto();
  await guest!.waitForLanding();
  await openLiveFeed(guest!);
  await joinCard(guest!, 0);
  await lobbyStatus(guest!, 'Waiting for Host');
  // The guest is still allowed to broadcast after the restart, but the camera that was on before
  // mustn't come back by itself.
  await expectToBeSilentOnAir(guest!, host!);
});

test('whom the host removes sees and hears the room no longer, in any window', async () => {
  const standIn = await openStandIn();
  const [host, guest] = await Promise.all(['Hana', 'Gil'].map(name => openPhone(standIn, name)));
  await goLive(host!, BOOK);
  await lobbyStatus(host!, 'Waiting for Friends');
  await joinRoom(guest!, (await roomOf(host!)).id);
  // The copy includes IndexedDB, so that the second window belongs to the same player.
  const storageState = await guest!.context.storageState({ indexedDB: true });
  const window = await openPhone(standIn, 'Gil', { storageState });
  await openLiveFeed(window);
  // This window has joined nothing: the feed itself already plays the room.
  await expectArrivals(window, 'picture and sound');

  await openHostDialog(host!);
  await tapInRow(host!, 'Gil', 'More');
  await host!.tap(host!.page.getByRole('menuitem', { name: 'Remove from your streams' }));
  await withStaleList(window, async () => {
    // Confirming the dialog carries out the removal. Afterwards both the joined phone and the
    // window at the feed must fall silent.
    await host!.closeDialog('OK');
    await expectArrivals(guest!, '');
    await expectArrivals(window, '');
  });
});

test('whoever joins a full room hosts a new one, silent and unseen', async () => {
  const standIn = await openStandIn();
  const [host, guest] = await Promise.all(['Hana', 'Gil'].map(name => openPhone(standIn, name)));
  const full = await hostRoom(host!, FIRST_EPISODE);
  await openLiveFeed(guest!);
  await guest!.page.locator('.stream-join').first().waitFor();
  // Lowered only after the guest's feed shows the room, with the host alone filling it. The guest
  // thus taps a card that looked open and is turned away by the room.
  full.max = 1;
  await joinCard(guest!, 0);
  await lobbyStatus(guest!, 'Waiting for Friends');
  const { id } = await roomOf(guest!);
  expect(id).not.toBe(full.id);
  // The first host moves over as a listener, since someone has to be in the new room to tell
  // whether its host sends anything.
  await followRoomLink(host!, id);
  await lobbyStatus(host!, 'Waiting for Host');
  await expectToBeSilentOnAir(guest!, host!);
});
