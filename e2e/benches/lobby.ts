/*
 * Checks that a host's lobby leaves nothing behind after many rooms and redraws little when a
 * crowd arrives. `watchResources` wraps the page's timers, camera access and peer connections, and
 * hands back a function that counts what is still alive. The host visits one room as a warm-up, is
 * counted, visits ten more and is counted again; the differences are the leftovers. The wrappers
 * live in the page, so they have to be in place before the first visit and last only while it
 * isn't reloaded.
 */
import { FIRST_EPISODE, LivePlayer } from '../../services/live/testing/live-player';
import type { Phone } from '../driver/phone';
import { hostRoom, leaveLobby, lobbyStatus, roomPhone } from '../driver/room-phones';
import type { StandIn } from '../driver/stand-in';
import type { Bench } from '../measures/bench';

const ARRIVALS = 200;
const ROOMS = 10;

/** Runs in the page: counts its timers, camera and microphone tracks and peer connections from here on. */
function watchResources() {
  const timers = new Set<unknown>();
  const tracks: MediaStreamTrack[] = [];
  const links: RTCPeerConnection[] = [];
  // The native functions are taken out before they are replaced; the wrappers call these and so
  // don't call themselves.
  const { setTimeout, setInterval, clearTimeout, RTCPeerConnection: Link } = window;
  const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  // `add` gives back the set, which is truthy, so the expression yields the timer itself.
  const keep = <Value>(timer: Value) => timers.add(timer) && timer;
  // Gives a falsy value for known and unknown timers alike, so the callers go on to the native
  // clear. Timers from before the watch are thus cleared too, and clearing one twice does nothing.
  const clear = (timer: number) => timers.delete(timer) && clearTimeout(timer);
  Object.assign(window, {
    setTimeout(action: () => void, ms: number) {
      // A timer that fires takes itself off the set first, so only pending ones count.
      const timer: unknown = setTimeout(() => timers.delete(timer) && action(), ms);
      return keep(timer);
    },
    setInterval: (action: () => void, ms: number) => keep(setInterval(action, ms)),
    clearTimeout: (timer: number) => clear(timer) || clearTimeout(timer),
    // Browsers keep timeouts and intervals under one set of ids, so `clearTimeout` ends an
    // interval too.
    clearInterval: (timer: number) => clear(timer) || clearTimeout(timer),
    RTCPeerConnection: class extends Link {
      constructor() {
        super();
        links.push(this);
      }
    },
  });
  navigator.mediaDevices.getUserMedia = async wanted => {
    const stream = await getUserMedia(wanted);
    tracks.push(...stream.getTracks());
    return stream;
  };
  // Counts at the moment of the call: a stopped track is no longer live, and a closed connection
  // drops out.
  return () => ({
    timers: timers.size,
    tracks: tracks.filter(track => track.readyState === 'live').length,
    'peer connections': links.filter(link => link.connectionState !== 'closed').length,
  });
}

async function countListeners(phone: Phone) {
  // `getEventListeners` exists only among the developer tools' console helpers, so the count goes
  // through a session with that option. Listeners on other elements aren't included.
  const session = await phone.devTools();
  const { result } = await session.send('Runtime.evaluate', {
    expression:
      '[window, document].flatMap(target => Object.values(getEventListeners(target)).flat()).length',
    includeCommandLineAPI: true,
  });
  return result.value as number;
}

/** Every redraw writes the status line. */
async function redrawsInAFrame(standIn: StandIn, host: Phone) {
  const room = await hostRoom(host, FIRST_EPISODE);
  // All guests connect beforehand, so that their joins arrive in one burst.
  const guests = await Promise.all(
    Array.from({ length: ARRIVALS }, () => LivePlayer.connect(standIn.address)),
  );
  const most = await host.page.evaluateHandle(() => {
    const redraws = new Map<unknown, number>();
    // The timeline's time stands still within a frame and can serve as its key: batches of 1 and 2
    // changes in one frame add up to 3.
    new MutationObserver(({ length }) => {
      const frame = document.timeline.currentTime;
      redraws.set(frame, (redraws.get(frame) ?? 0) + length);
    }).observe(document.querySelector('.lobby-status-text')!, { childList: true });
    return () => Math.max(...redraws.values());
  });
  // `send` doesn't wait for an answer, which would spread the arrivals out.
  for (const guest of guests) guest.send('join', { multiplayerId: room.id, storyId: FIRST_EPISODE });
  // `nth` counts from zero, so this waits for slot 201, one more than there are guests.
  await host.page.locator('.lobby-audience .player-slot').nth(ARRIVALS).waitFor();
  const value = await most.evaluate(read => read());
  for (const guest of guests) guest.socket.disconnect();
  await leaveLobby(host);
  return value;
}

/** Each room has a receiver, so that a peer connection is opened. */
async function visitRoom(standIn: StandIn, host: Phone) {
  const room = await hostRoom(host, FIRST_EPISODE);
  const guest = await LivePlayer.connect(standIn.address);
  await guest.join(room.id);
  const video = guest.openVideo();
  video.emit('present', { channel: room.channel, isSending: false, videoMuted: true });
  // The answer can't come before this code yields, so listening after the `emit` misses nothing.
  await new Promise(resolve => video.once('signal', resolve));
  await lobbyStatus(host, 'Ready for start');
  // The guest goes first and the host last, so that the next visit starts outside any room.
  video.disconnect();
  await guest.ask('leave', { multiplayerId: room.id });
  guest.socket.disconnect();
  await leaveLobby(host);
}

export const bench: Bench = {
  async run(standIn) {
    const host = await roomPhone(standIn, 'Hana');
    const resources = await host.page.evaluateHandle(watchResources);
    const count = async () => {
      // Notices and toasts take a few seconds to go.
      await host.page.waitForTimeout(4000);
      return { ...(await resources.evaluate(read => read())), listeners: await countListeners(host) };
    };
    // Timers and listeners are compared with the count after this visit. Tracks and peer
    // connections are compared with zero, so one left by this first room shows as well.
    await visitRoom(standIn, host);
    // The first room loads code that listens for good.
    const before = { ...(await count()), tracks: 0, 'peer connections': 0 };
    for (let visit = 0; visit < ROOMS; visit++) await visitRoom(standIn, host);
    const leftovers = Object.entries(await count()).map(([name, value]) => ({
      name: `Lobby: ${name} left by ${ROOMS} rooms`,
      value: value - before[name as keyof typeof before],
      limit: 0,
    }));
    // Comes after the leftovers are counted, so that the crowd can't add to them.
    const value = await redrawsInAFrame(standIn, host);
    return [...leftovers, { name: `Lobby: most redraws in a frame, ${ARRIVALS} arrivals`, value, limit: 1 }];
  },
};
