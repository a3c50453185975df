/*
 * Prepares a test of the multiplayer room: the shared room manager runs against a real client
 * whose sending function and socket are replaced. Requests get `wire.answer`, emitted commands
 * collect in `sent`, and `hear` plays the server's events to the socket's listeners. setUpRoom
 * must run inside a test, because it registers its own clean-up there; after it, `enter` brings
 * the player into a room.
 */
import { onTestFinished, vi } from 'vitest';
import type { Participant } from '../../../contracts/live/records';
import type { RoomEvents } from '../../../contracts/live/room-events';
import { app } from '../../app/registry';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { competitiveModeManager } from '../competition/competitive-mode-manager';
import { createLiveSocket } from '../live-socket';
import { multiplayerManager as room } from '../multiplayer-manager';
import { ServerMultiplayer } from '../server-multiplayer';

export const STORY = 71;

/**
 * The marks are spread last, so they override the defaults: person('A', { audienceType: 'patron'
 * }) is a patron. The cast lets the other fields of a participant stay absent.
 */
export const person = (playerId: string, marks: Partial<Participant> = {}) =>
  ({
    playerId,
    norvanId: `account-${playerId}`,
    username: playerId,
    audienceType: 'guest',
    ...marks,
  }) as Participant;

/** A real socket that never opens a connection. */
function quietSocket(sent: [string, Record<string, unknown>][]) {
  const socket = createLiveSocket('http://localhost/live');
  // A getter follows `connected` at each read, so `active` turns true with the fake connect and
  // false with the fake disconnect.
  Object.defineProperty(socket, 'active', { get: () => socket.connected });
  return Object.assign(socket, {
    // Connecting only sets the flag and fires no event; a test plays the server's side through
    // `hear`.
    connect: () => Object.assign(socket, { connected: true }),
    disconnect: () => Object.assign(socket, { connected: false }),
    emit: (name: string, payload: Record<string, unknown>) => sent.push([name, payload]),
  });
}

/** The player "me" with the real room state and client; the wire, the screens and the video are fakes. */
export function setUpRoom() {
  // Only these timers and the date stand still until a test advances them. Promises and intervals
  // keep running by themselves.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  const sent: [string, Record<string, unknown>][] = [];
  const socket = quietSocket(sent);
  /** What every path answers; the test may change it. */
  const wire = {
    answer: { storyId: STORY, active: 1, started: false, participants: [] } as object,
    isDown: false,
  };
  const server = new ServerMultiplayer({
    ...{ url: 'http://localhost/live', port: '', apiVersion: 'v5', socketVersion: 'v5', platform: 'browser' },
    player: () => ({ id: 'ME', serverId: 'secret' }),
    // Both fields of `wire` are read at each request, so a test can cut the line or change the
    // answer midway.
    send: async () => (wire.isDown ? Promise.reject(new Error('Down')) : { status: 200, body: wire.answer }),
    store: { set() {} },
    showMaintenanceScreen() {},
  });
  // The replacement has to be in place before the room asks for a socket, or `sent` and `hear`
  // would miss its traffic.
  Object.assign(server, { createSocket: () => socket });

  // Makes an object of fresh spies: calls('show', 'set') gives { show, set }. They return
  // undefined, which reads as false for questions such as isAudioMuted, until a test sets a
  // result.
  const calls = <Name extends string>(...names: Name[]) =>
    Object.fromEntries(names.map(name => [name, vi.fn()])) as Record<Name, ReturnType<typeof vi.fn>>;
  const video = {
    ...calls('joinChannel', 'leaveChannel', 'showVideoChat', 'setPlayerData', 'setConfig', 'setLargeVideo'),
    ...calls(
      'beginStay',
      'muteAudio',
      'muteVideo',
      'isAudioMuted',
      'isVideoMuted',
      'setBroadcaster',
      'getPermissionStatus',
    ),
    ...calls('getCameraPermission', 'getNumberOfUsers'),
    requestPermissions: vi.fn(async () => true),
    hostSwitch: calls('show', 'set'),
  };
  const view = {
    ...calls(
      'showLobbyScreen',
      'showMainScreen',
      'showDiscoveryNewScreen',
      'showPreviousInstantStoryScreen',
      'screen',
    ),
    showStoryScreen: vi.fn(async () => true),
    screenClassName: 'showcase',
    router: { current: '' },
  };
  const analytics = calls('logEvent');
  // Replaces just the named managers; others in the registry stay as they are.
  Object.assign(app.Managers, {
    ...{ analytics, competitiveModeManager, serverMultiplayer: server, videoBroadcaster: video },
    choiceMemoryManager: calls('clearLocalSavePointRepository'),
    liveChatManager: {
      ...calls('connect', 'enterChannel', 'returnToChannel', 'disconnect'),
      isAvailable: true,
    },
    streamsFeedManager: calls('start', 'stop'),
  });
  const episodes = {
    ...calls('getEpisodeId', 'getFromStoriesById'),
    getStoryInfo: async () => ({ id: 'episode-one' }),
    findEpisodeNumber: async () => STORY,
  };
  Object.assign(app, { user: { id: 'ME' }, getInstance: () => view, episodes });

  const hear = <Name extends keyof RoomEvents>(name: Name, data: Partial<RoomEvents[Name]>) => {
    // The loop runs over a copy, because a listener may remove itself while it is called.
    for (const listener of [...socket.listeners(name)])
      (listener as (data: unknown) => void).call(socket, data);
  };
  onTestFinished(() => {
    // Leaving and resetting come first, while the fakes still stand. Timers that this leaves
    // behind are run before the real clock returns, so none is carried into the next test.
    room.completeLeave();
    room.reset_();
    closeAllModals();
    vi.runOnlyPendingTimers();
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  return {
    ...{ room, socket, sent, wire, video, view, analytics, hear },
    // The version prefix is cut off: "v5/start" is listed as "start".
    commands: () => sent.map(([name]) => name.replace('v5/', '')),
    notice: () => [...document.querySelectorAll('.modal--notice')].at(-1)?.textContent?.trim(),
    /** Joins the room and hears the server's confirmation. */
    async enter(multiplayerId: number, participants: Participant[] = []) {
      // Copying the answer keeps what the test has changed in its other fields.
      wire.answer = { ...wire.answer, participants };
      // The join is awaited before the confirmation is played, since `hear` reaches only listeners
      // that are already registered.
      await room.joinMultiplayerRoom({ multiplayerId, storyId: STORY });
      hear('connectedToRoom', { multiplayerId, liveChatUrl: 'chat', canBroadcast: false });
      // Advancing by zero runs the timers that are due and lets waiting promises go on, without
      // moving the clock.
      await vi.advanceTimersByTimeAsync(0);
    },
  };
}
