/*
 * Measures a live feed of 50 rooms: how soon a room's story step shows after a flick, what 30
 * previews leave open, how long the page blocks, and how often it asks for the list. One room is
 * hosted by a phone with a camera, the others by scripted players. The connection counter must be
 * in the page before the feed opens, and the hosts stay connected until the last flick. The same
 * episode opened alone gives the base for the first time.
 */
import { FIRST_EPISODE } from '../../services/live/testing/live-player';
import { findPlayButton } from '../driver/landing';
import { flick, openLiveFeed, scriptedRoom } from '../driver/live-feed';
import type { Phone } from '../driver/phone';
import { hostRoom, roomPhone } from '../driver/room-phones';
import type { StandIn } from '../driver/stand-in';
import { until } from '../driver/until';
import type { Bench } from '../measures/bench';
import { growth } from '../measures/growth';
import { LONG_TASK_MS, longestTask, slowDown } from '../measures/slow-phone';
import { eventToPaint, tapToPaint } from '../measures/taps';

const TITLE = 'Saffron After Midnight';
const EPISODE = 7201;
const CARDS = 50;
/**
 * Taken off the measured time, which runs from the lifted finger: 1200 ms counts as 1000.
 */
const SETTLE_TIME = 200;
const POLL = 15_000;
const STEP = '.schedule-screen:has(.is-see-through) .is-drawn nrv-dialogue';

/** Weak references, so that counting keeps nothing alive. */
const COUNT_CONNECTIONS = `globalThis.connections = [];
for (const name of ['WebSocket', 'RTCPeerConnection'])
  globalThis[name] = new Proxy(globalThis[name], {
    construct(Class, parts) {
      const connection = new Class(...parts);
      connections.push(new WeakRef(connection));
      return connection;
    },
  });`;

/**
 * `test` is source text, because it is put into an expression that runs in the page. Connections
 * already collected give undefined and drop out.
 */
const countOpen = (phone: Phone, test: string) =>
  phone.page.evaluate<number>(`connections.map(one => one.deref()).filter(one => one && ${test}).length`);

async function openingAlone(standIn: StandIn) {
  const phone = await standIn.phone();
  const play = await findPlayButton(phone.page, TITLE);
  await slowDown(phone);
  const time = await tapToPaint(phone, play, '.story nrv-dialogue');
  await phone.close();
  return time;
}

/** The live feed on a slow phone: how soon a room shows, and whether previews leave anything behind. */
export const bench: Bench = {
  async run(standIn) {
    const alone = await openingAlone(standIn);
    const hostPhone = await roomPhone(standIn, 'Hana');
    const filmed = await hostRoom(hostPhone, FIRST_EPISODE);
    await hostPhone.tap('Settings');
    await hostPhone.tap('Camera');
    const rooms = [await scriptedRoom(standIn, EPISODE)];
    // Stops at 49 scripted rooms, which with the filmed one make 50 cards.
    while (rooms.length < CARDS - 1) rooms.push(await scriptedRoom(standIn, FIRST_EPISODE));

    const phone = await standIn.phone();
    const { page } = phone;
    // Only connections made after this line are counted.
    await page.evaluate(COUNT_CONNECTIONS);
    await openLiveFeed(phone);
    await page.getByText('Waiting for others to join').waitFor();
    // Time and request count are noted together, as the list requests are later judged over this
    // span.
    const [began, pollsBefore] = [Date.now(), standIn.requests('/getMultiplayerLobbiesForStrip').length];
    await slowDown(phone);
    const toStep = (await eventToPaint(phone, 'pointerup', () => flick(phone, 'up'), STEP)) - SETTLE_TIME;
    await slowDown(phone, 1);

    // To and fro between the room with a camera and the one with a story; the last preview is the story's.
    let previews = 0;
    // Starts with the filmed room and alternates, so an even number of rounds ends on the story.
    // The growth is taken between the 4th and the 30th round.
    const { memory } = await growth(phone, 4, 30, async () => {
      const isFilmed = previews++ % 2 === 0;
      await flick(phone, isFilmed ? 'down' : 'up');
      // The server's own list of spectators shows that the preview has really joined, not just
      // that the card is in view.
      await until('a spectator', () => (isFilmed ? filmed : rooms[0]!.room).spectators.size);
      if (!isFilmed) return page.locator(STEP).waitFor();
      // The width stays 0 until the video knows its picture size, so this waits for a real stream.
      await page.waitForFunction(
        () => document.querySelector<HTMLVideoElement>('.channel-video')?.videoWidth,
      );
    });
    // Peer connections have no `url`, hence the `?.`; a ready state of 1 means open.
    const sockets = await countOpen(phone, `one.url?.includes('/live/') && one.readyState === 1`);
    // Only peer connections have a signaling state. None should remain, as the last room shown has
    // no camera.
    const peers = await countOpen(phone, `one.signalingState && one.signalingState !== 'closed'`);
    const canvases = await page.locator('canvas').count();
    await hostPhone.page.close();

    await slowDown(phone);
    const longest = await longestTask(phone, async () => {
      for (let card = 0; card < CARDS; card++) await flick(phone, 'up');
    });
    // Judged per started 15 seconds: after 40 seconds there are three such spans, so three
    // requests give 1.
    const polls = standIn.requests('/getMultiplayerLobbiesForStrip').length - pollsBefore;
    for (const { host } of rooms) host.socket.disconnect();
    return [
      { name: "Live feed: a settle to the room's step (ms)", value: toStep },
      { name: 'Live feed: the same against opening that episode alone', value: toStep / alone, limit: 1.5 },
      { name: 'Live feed: longest task through 50 cards (ms)', value: longest, limit: LONG_TASK_MS },
      { name: 'Live feed: room sockets after 30 previews', value: sockets, limit: 1 },
      { name: 'Live feed: canvases after 30 previews', value: canvases, limit: 1 },
      { name: 'Live feed: peer connections of earlier rooms', value: peers, limit: 0 },
      { name: 'Live feed: memory after 30 previews against the first few', value: memory, limit: 1.2 },
      {
        name: 'Live feed: list requests in 15 s',
        value: polls / Math.ceil((Date.now() - began) / POLL),
        limit: 1,
      },
    ];
  },
};
