/*
 * Checks how a tap on any of the ways into a room ends: in the lobby, in a running story, or with
 * a notice. The room, the view and the server's answers are mocked, so each test sets an answer,
 * enters and looks at which screens, requests and notices followed. Several tests make two taps
 * overlap, with promises held open to fix the order in which their steps finish. Afterwards the
 * joining flag must be down again, or later taps would be refused.
 */
import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { ENABLE_MIC_AND_CAMERA, NETWORK_FAILURE } from '../../config/texts';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { STREAM_FINISHED } from '../../multiplayer/room/room-notices';
import { STORY, setUpRoom } from '../../multiplayer/testing/set-up-room';
import { enterRoom } from './enter-room';
import type { EntryPoint, EntryTarget } from './entry-points';

const existing = { multiplayerId: 5, storyId: STORY };
/**
 * A listed session names its story as the episode number, and the lobby must still receive it as
 * the story id.
 */
const listed = { multiplayerId: 5, episodeNumber: STORY };
const fresh = { episodeId: 'episode-one' };

// The columns are the way in, its target, how camera and microphone are checked, the source in the
// first analytics event and what the lobby must be given. With "request" the player is asked, with
// "state" the permission is only looked up, and with "none" neither happens. The competition's
// room id of 0 counts as no room, so a new one is expected.
it.each<[EntryPoint, EntryTarget, string, string | undefined, object]>([
  ['roomLink', existing, 'none', undefined, existing],
  ['eventLink', existing, 'request', undefined, existing],
  ['createSession', fresh, 'request', 'story', { storyId: STORY, ...fresh, newRoom: true, goesLive: true }],
  ['listedSession', listed, 'state', undefined, existing],
  ['feedStrip', existing, 'state', undefined, existing],
  ['discoveryStrip', existing, 'state', undefined, existing],
  ['liveFeed', existing, 'none', undefined, { backToScreenType: 'event_schedule' }],
  ['schedule', existing, 'state', 'schedule', existing],
  ['schedule', fresh, 'request', 'schedule', { newRoom: true, goesLive: true }],
  ['competition', { multiplayerId: 0, ...fresh }, 'request', 'competitive_event', { newRoom: true }],
  ['promotion', fresh, 'request', 'multiplayer_suggestions', { newRoom: false }],
  ['episodeSelection', fresh, 'request', 'feed', { ...fresh, goesLive: true }],
  ['resume', existing, 'none', undefined, existing],
])('%s opens the lobby once', async (point, target, permission, source, lobby) => {
  const { view, video, analytics } = setUpRoom();
  // Both taps start before either has finished. The second, for the same target, must be turned
  // away as busy and open no second lobby.
  const taps = await Promise.all([enterRoom(point, target), enterRoom(point, target)]);
  expect([taps.map(tap => tap.status), app.isJoiningMultiplayer]).toEqual([['entered', 'busy'], false]);
  expect(view.showLobbyScreen).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining(lobby),
    expect.any(Function),
  );
  expect(video.requestPermissions).toHaveBeenCalledTimes(Number(permission === 'request'));
  expect(video.getPermissionStatus).toHaveBeenCalledTimes(Number(permission === 'state'));
  expect(analytics.logEvent.mock.calls[0]?.[1].source).toBe(source);
});

it('joins a running story without the lobby, and leaves no address that would do it again', async () => {
  const { view, wire, sent } = setUpRoom();
  wire.answer = { storyId: STORY, started: true };
  const replace = vi.fn();
  Object.assign(view.router, { current: 'lobby/5/friend/true', replace });
  // The id comes as text, as in an address, while the request must carry the number 5.
  await enterRoom('roomLink', { multiplayerId: '5' });
  expect(sent).toMatchObject([['v5/join', { playerId: 'ME', ...existing, isSpectatorOnly: null }]]);
  expect(view.showLobbyScreen).not.toHaveBeenCalled();
  expect(replace).toHaveBeenCalledExactlyOnceWith('');
});

// A link to the room the player is already in counts as entered and opens nothing, in the lobby as
// in the story. A link to room 6 does open a lobby, and so does resuming room 5 from its story.
it.each<[string, EntryPoint, number, number]>([
  ['lobby', 'roomLink', 5, 0],
  ['story', 'roomLink', 5, 0],
  ['lobby', 'roomLink', 6, 1],
  ['story', 'resume', 5, 1],
])('in the %s of room 5, "%s" to room %i opens %i lobbies', async (screen, point, id, lobbies) => {
  const { enter, room, view } = setUpRoom();
  view.screenClassName = screen;
  await enter(5);
  if (screen === 'story') room.phase = 'story';
  expect(await enterRoom(point, { multiplayerId: id })).toEqual({ status: 'entered' });
  expect(view.showLobbyScreen).toHaveBeenCalledTimes(lobbies);
});

it('answers with an error when the join could not be sent', async () => {
  setUpRoom().wire.answer = { storyId: STORY, started: true };
  // The join reports its failure by resolving to false instead of throwing, and that too must end
  // as an error.
  vi.spyOn(multiplayerManager, 'joinMultiplayerRoom').mockResolvedValueOnce(false);
  expect(await enterRoom('feedStrip', existing)).toMatchObject({ status: 'error' });
});

// The lobby of room 5 is held open at its first step while a tap for room 6 runs to its end. When
// room 5 goes on, its check must say that it is no longer wanted, or it would replace the newer
// room.
it('follows the last tap, which closes what still stands before the first one’s room', async () => {
  const { view } = setUpRoom();
  const wanted: boolean[] = [];
  let closePromotion = () => {};
  view.showLobbyScreen.mockImplementation(async ({ multiplayerId }, isWanted) => {
    if (multiplayerId === 5) await new Promise<void>(resolve => (closePromotion = resolve));
    wanted[multiplayerId] = isWanted();
  });
  const first = enterRoom('roomLink', { multiplayerId: 5 });
  // The second tap has to wait until the first is inside the lobby's opening; earlier, it would
  // test another moment.
  await vi.waitFor(() => expect(view.showLobbyScreen).toHaveBeenCalled());
  await enterRoom('roomLink', { multiplayerId: 6 });
  closePromotion();
  await first;
  expect([wanted[5], wanted[6], app.isJoiningMultiplayer]).toEqual([false, true, false]);
});

it.each<[string, object]>([
  ['is gone', { errorCode: 'session_ended' }],
  ['can’t be joined', { storyId: STORY, started: true }],
  ['has opened first', { storyId: STORY }],
])('follows the last tap, also when the first one’s room %s', async (_, first) => {
  const { room, view, notice } = setUpRoom();
  Object.assign(view, { previousScreen: 'feed' });
  // Like a real screen change, the mocked lobby takes effect only while its tap is still wanted,
  // so the previous screen tells whose lobby won.
  view.showLobbyScreen.mockImplementation(async ({ multiplayerId }, isWanted) => {
    if (isWanted()) Object.assign(view, { previousScreen: multiplayerId, screenClassName: 'lobby' });
  });
  vi.spyOn(room, 'joinMultiplayerRoom').mockImplementation(async () => {
    // Until the second room's lobby ends the join.
    await vi.waitFor(() => expect(view.showLobbyScreen).toHaveBeenCalled());
    return false;
  });
  const status = vi.spyOn(room, 'getMultiplayerStatus');
  let answerSecond = (_: object) => {};
  // The first status call answers immediately and the second is held back. The first tap thus runs
  // into its ending while the second is still under way, and must neither show a notice nor go to
  // the main screen.
  status.mockResolvedValueOnce(first as never);
  status.mockReturnValueOnce(new Promise(resolve => (answerSecond = resolve as never)));
  const taps = [5, 6].map(multiplayerId => enterRoom('roomLink', { multiplayerId }));
  // Advancing by zero lets the first tap get as far as it can before the second room answers.
  await vi.advanceTimersByTimeAsync(0);
  answerSecond({ storyId: STORY });
  await Promise.all(taps);
  expect(view).toMatchObject({ previousScreen: 6 });
  expect(view.showMainScreen).not.toHaveBeenCalled();
  expect(notice()).toBeUndefined();
});

// The new room's status is judged before the old room is left, so a failure keeps the player in
// room 5 with only a notice.
it.each<[string, object | 'down']>([
  ['has ended', { errorCode: 'session_ended' }],
  ['doesn’t tell its status', 'down'],
])('nobody leaves their own room for one that %s', async (_, answer) => {
  const { enter, room, view, wire, notice } = setUpRoom();
  await enter(5);
  Object.assign(wire, { answer, isDown: answer === 'down' });
  expect(await enterRoom('roomLink', { multiplayerId: 6 })).toMatchObject({ status: 'error' });
  expect([room.multiplayerId, notice()]).toEqual([5, answer === 'down' ? NETWORK_FAILURE : STREAM_FINISHED]);
  expect(view.showMainScreen).not.toHaveBeenCalled();
  // Whoever was about to leave anyway isn't kept.
  await enterRoom('roomLink', { multiplayerId: 6, hasLeft: true });
  // With the old room already given up there is nothing to stay in, so the same failure leads to
  // the main screen.
  expect(view.showMainScreen).toHaveBeenCalledOnce();
});

const full = { storyId: STORY, isFull: true };

// The columns are the way in, its target, the server's answer and the notice. A full room has its
// own text for invited players, and an answer with story 72 means that the listed session is gone.
it.each<[EntryPoint, EntryTarget, object | 'down', string]>([
  ['roomLink', existing, { errorCode: 'session_ended' }, STREAM_FINISHED],
  ['roomLink', existing, { ...full, started: true }, 'We are very sorry, but this game has already started'],
  ['roomLink', { ...existing, isInvitation: true }, full, 'We are very sorry, but this session is now full'],
  ['eventLink', existing, { active: 0 }, STREAM_FINISHED],
  ['listedSession', listed, { storyId: 72 }, 'We are very sorry but this session no longer exists'],
  ['listedSession', listed, { error: 'Internal' }, NETWORK_FAILURE],
  ['feedStrip', existing, 'down', NETWORK_FAILURE],
  ['createSession', fresh, {}, ENABLE_MIC_AND_CAMERA],
])(
  '%s with %o, answered %o, ends with a notice and frees the next tap',
  async (point, target, answer, message) => {
    const { view, wire, video, notice, sent } = setUpRoom();
    Object.assign(wire, { answer, isDown: answer === 'down' });
    // Permission is refused in each row, yet only the new session ends with that notice. The event
    // link asks for permission too, but its finished stream is reported first.
    video.requestPermissions.mockResolvedValue(false);
    expect(await enterRoom(point, target)).toEqual({ status: 'error', message });
    // No join request may have gone out, and the flag must be down for the next tap.
    expect([notice(), app.isJoiningMultiplayer, sent]).toEqual([message, false, []]);
    expect(view.showLobbyScreen).not.toHaveBeenCalled();
  },
);
