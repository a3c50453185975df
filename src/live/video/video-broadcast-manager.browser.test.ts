/*
 * Drives the video manager against a fake port that records its calls, next to a plain room and
 * renderer. Every test gets its own set from `setUp` and compares the recorded calls with the
 * manager's own state. Tiles and notices are read from the real document, which is emptied after
 * each test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { DEFAULT_VIDEO_LAYOUT, videoGrid } from '../../platform/ports/video-grid';
import type { VideoPort } from '../../platform/ports/video-port';
import { VideoBroadcastManager } from './video-broadcast-manager';

function setUp({ hasPort = true, isGranted = true } = {}) {
  const calls: unknown[][] = [];
  // Any method name yields a function that notes its call before the promise settles, so tests can
  // read `calls` without awaiting. The same answer serves every method, though only the permission
  // requests look at it.
  const port = new Proxy({} as VideoPort, {
    get:
      (_, name) =>
      async (...values: unknown[]) => {
        calls.push([name, ...values]);
        return { hasPermission: isGranted };
      },
  });
  // The volume starts away from the default, so that the reset to 100 on leaving can be seen.
  const room = {
    hostId: 'host',
    isMutedByHost: false,
    volumeLevel: 300,
    getRoomId: () => 7,
    forceToggle: vi.fn(),
    displayVideoTooltip: vi.fn(),
  };
  const renderer = { sleep: vi.fn(), wake: vi.fn() };
  const video = new VideoBroadcastManager({
    port: hasPort ? port : undefined,
    room: () => room,
    // Differs from the room's `hostId` in case only; the large video test expects both to count as
    // the same player.
    playerId: () => 'HOST',
    renderer: () => renderer,
    logEvent: () => {},
  });
  const called = (name: keyof VideoPort) => calls.filter(call => call[0] === name).map(call => call.slice(1));
  return { video, room, renderer, called };
}

afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

// On a screen 390 wide a single tile of 58 leaves 166 on either side. Six tiles fill a row at
// steps of 62, from 11 to 321, so the seventh starts a new row 66 lower.
it.each([
  [1, ['166/92']],
  [3, ['57/92', '165/92', '273/92']],
  [7, ['11/92', '73/92', '135/92', '197/92', '259/92', '321/92', '11/158']],
])('spreads %i videos over the screen, all of one size', (count, places) => {
  const grid = videoGrid(DEFAULT_VIDEO_LAYOUT, { width: 390, height: 844 }, count);
  expect(grid.map(({ left, top }) => `${left}/${top}`.replaceAll('px', ''))).toEqual(places);
  expect(new Set(grid.flatMap(({ width, height }) => [width, height]))).toEqual(new Set(['58px']));
});

it('draws an order that came before its consumer, and a portrait that comes after it', () => {
  const { video } = setUp();
  const place = document.createElement('div');
  // Nobody has registered for tiles yet, so the order is only stored and the broadcast doesn't
  // count as started.
  video.updateVideoData([{ playerId: 'ada' }]);
  expect(video.broadcastStarted).toBe(false);
  video.showVideoChatPreview(place);
  expect([place.children.length, place.querySelector('img'), video.broadcastStarted]).toEqual([
    1,
    null,
    true,
  ]);
  video.setPlayerData({ playerId: 'ada', avatarUrl: 'data:,' });
  expect(place.querySelector('img')?.src).toBe('data:,');

  // Leaving drops the stored order, so the next preview has nothing to draw.
  video.leaveChannel();
  video.showVideoChatPreview(place);
  expect(place.children).toHaveLength(0);
});

it('changes the microphone once a second from the slider, and the last request wins', () => {
  vi.useFakeTimers();
  const { video, called } = setUp();
  video.joinChannel('room7', 'host');
  expect(called('muteAudio')).toEqual([[true]]);
  // The first request finds no recent change and goes through at once. The second starts the
  // timer, and the other two merely replace the value that it will apply, which ends as true.
  for (const mute of [false, true, false, true]) video.muteAudioWithDelay(mute);
  expect(called('muteAudio').slice(1)).toEqual([[false]]);
  vi.advanceTimersByTime(1000);
  expect(called('muteAudio').slice(1)).toEqual([[false], [true]]);
});

it('turns microphone and camera on by the reader’s own tap alone, and a host’s mute stands above it', () => {
  const { video, room, called } = setUp();
  const isOn = () => {
    // Before the first `setBroadcaster` there is no recorded call, so the defaults leave
    // `audioMuted` undefined and the comparison with the port is skipped.
    const [[, audioMuted, videoMuted] = []] = called('setBroadcaster').slice(-1);
    const own = [!video.audioMuted, !video.videoMuted];
    if (audioMuted !== undefined) expect([!audioMuted, !videoMuted]).toEqual(own);
    return own;
  };
  // "Go live" counts once, also where the role comes after the room.
  video.beginStay(true);
  // Joining off air is no change of role, so the "Go live" tap isn't spent and still counts at the
  // `setBroadcaster` below.
  video.joinChannel('room7', 'HOST', false);
  expect(isOn()).toEqual([false, false]);
  video.setBroadcaster(true);
  expect(isOn()).toEqual([true, true]);
  // A phone that comes back into the room's story joins its channel once more.
  video.joinChannel('room7', 'HOST', true);
  expect(isOn()).toEqual([true, true]);
  // Going off air mutes both devices, and the tap was spent the first time, so the second time on
  // air starts muted.
  video.setBroadcaster(false);
  video.setBroadcaster(true);
  expect(isOn()).toEqual([false, false]);

  // Another room, without such a tap.
  video.beginStay(false);
  video.joinChannel('room8', 'HOST', true);
  expect([called('muteAudio').at(-1), called('muteVideo').at(-1)]).toEqual([[true], [true]]);
  room.isMutedByHost = true;
  // The host's mute holds the microphone only; the camera still turns on.
  expect([video.muteAudio(), video.muteVideo()]).toEqual([true, false]);
  room.isMutedByHost = false;
  expect(video.muteAudio()).toBe(false);
  video.setBroadcaster(false);
  expect([video.muteAudio(), video.muteVideo()]).toEqual([true, true]);
});

it.each([
  [true, [[true, true, true]], ''],
  [false, [], 'Please enable the microphone and camera to broadcast in this stream'],
])('asks a new broadcaster for the permission (granted: %s)', async (isGranted, rejoins, notice) => {
  const { video, called } = setUp({ isGranted });
  await video.setBroadcaster(true);
  // The three values are the role and both mutes: on air, but muted, as no "Go live" tap came
  // before.
  expect(called('rejoin')).toEqual(rejoins);
  expect(document.querySelector('.modal')?.textContent ?? '').toBe(notice);
});

it('ends the large video and resets volume and switch when the channel is left', () => {
  const { video, room, renderer, called } = setUp();
  video.setLargeVideo('host', 1);
  // Already large, so the stage is put to sleep again but the port gets no second order.
  video.setLargeVideo('host', true);
  video.hostSwitch.set(true);
  expect(renderer.sleep).toHaveBeenCalledTimes(2);
  video.leaveChannel();
  expect(called('setLargeVideo')).toEqual([
    [true, 'host', true, null, false],
    [true, 'host', false, null, true],
  ]);
  expect(renderer.wake).toHaveBeenCalled();
  expect([room.volumeLevel, video.hostSwitch.isLarge, document.body.matches('.is-big-video')]).toEqual([
    100,
    false,
    false,
  ]);
});

it('blocks no join on a device without video', async () => {
  const { video } = setUp({ hasPort: false });
  video.joinChannel('room7', 'host');
  video.setLargeVideo('host', true);
  expect([video.joined, video.muteVideo(), video.isShowingLargeVideo()]).toEqual([false, true, false]);
  // The status is false without a port, but a request answers true, so that a caller waiting for
  // permission can go on.
  expect([await video.getPermissionStatus(), await video.requestPermissions()]).toEqual([false, true]);
});
