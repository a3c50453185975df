/*
 * Plays a server's messages to a multiplayer room and checks what the room sends, what it
 * remembers and what it asks of the screens and the video. `setUpRoom` gives each test its room:
 * `enter` brings the player, who goes by "me", into a session, `hear` delivers a message, and
 * `commands` lists what was sent. Time is simulated, so countdowns and timeouts are stepped to the
 * millisecond, and a step of 0 lets waiting promises go on. The groups run from joining and
 * leaving over the story's start to the people in the room, with single cases between and after
 * them.
 */
import { describe, expect, it, vi } from 'vitest';
import type { Participant } from '../../contracts/live/records';
import { app } from '../app/registry';
import { NETWORK_FAILURE } from '../config/texts';
import { Scope } from '../core/scope';
import { closeAllModals } from '../core/ui/dialogs/close-all-modals';
import { competitiveModeManager } from './competition/competitive-mode-manager';
import { person, STORY, setUpRoom } from './testing/set-up-room';

describe('joining and leaving', () => {
  it('stops the heartbeat before it leaves, and tears down with the confirmation', async () => {
    const { room, enter, hear, commands, socket, video } = setUpRoom();
    await enter(5);
    // Gives the teardown something to reset: `isMutedByHost` has to be false again below.
    hear('setMuteAll', { muted: true });
    room.leaveRoom();
    // The heartbeat stops first, and the socket stays connected after "leave" because the
    // confirmation arrives on it.
    expect([commands(), socket.connected]).toEqual([['join', 'heartbeatStop', 'leave'], true]);
    hear('disconnectedFromRoom', { multiplayerId: 5 });
    expect([room.isInStream, room.isMutedByHost, socket.connected]).toEqual([false, false, false]);
    expect(video.leaveChannel).toHaveBeenCalledOnce();
    expect(app.Managers.choiceMemoryManager.clearLocalSavePointRepository).toHaveBeenCalled();
    // A timer or an `advance` listener left over here could act on the next room.
    expect([vi.getTimerCount(), socket.listeners('advance')]).toEqual([0, []]);
    // Camera and microphone don't stay on when no confirmation comes.
    await enter(6);
    room.leaveRoom();
    // The first stay accounts for one call. After 2999 ms without a confirmation there is still
    // that one, and at 3000 ms the second follows.
    const left = [2999, 1].map(ms => {
      vi.advanceTimersByTime(ms);
      return video.leaveChannel.mock.calls.length;
    });
    expect(left).toEqual([1, 2]);
  });

  it('lets neither an unconfirmed leave nor a late one end the next room', async () => {
    const { room, enter, socket } = setUpRoom();
    await enter(5);
    // Taken before the move to room 6, so that the former room can be told to leave once more when
    // the next one stands.
    const { room: before } = room;
    room.leaveRoom();
    await enter(6);
    before.leaveRoom();
    // Far beyond the 3 seconds after which an unconfirmed leave tears down, so a timer left from
    // room 5 would have struck room 6 by now.
    await vi.advanceTimersByTimeAsync(20_000);
    expect([room.multiplayerId, socket.connected]).toEqual([6, true]);
  });

  it('cancels a join that is under way', async () => {
    const { room, commands, socket } = setUpRoom();
    // Deliberately not awaited: the leave has to fall into the middle of the join. The join then
    // resolves with false and nothing is sent, not even a "leave".
    const unsent = room.joinMultiplayerRoom({ multiplayerId: 5, storyId: STORY });
    room.leaveRoom();
    expect([await unsent, commands()]).toEqual([false, []]);

    // Here the join has gone out but has no answer yet. The room sends no "leave" for it; it
    // closes the socket and stops waiting.
    await room.joinRoom({ storyId: 'episode-one' });
    room.leaveRoom();
    expect([commands(), socket.connected, room.waiting]).toEqual([['join'], false, false]);
  });

  it('keeps whoever comes back to their room while one answer fails', async () => {
    const { room, enter } = setUpRoom();
    await enter(5);
    // Fails one status request only. The player is in room 5 already, so the failure must neither
    // stop the join nor cost them the room.
    vi.spyOn(room, 'getMultiplayerStartStatus').mockRejectedValueOnce(new Error('Down'));
    const isSent = await room.joinMultiplayerRoom({
      multiplayerId: 5,
      storyId: STORY,
      isStoppingHeartbit: false,
    });
    expect([isSent, room.multiplayerId]).toEqual([true, 5]);
  });

  it('gives up a join without an answer, and closes the lobby with its address', async () => {
    const { room, view, notice, socket } = setUpRoom();
    view.screenClassName = 'lobby';
    const replace = vi.fn();
    // Screen and address both stand at the lobby, since giving up has to undo both: the screen
    // goes back and the address is emptied.
    Object.assign(view.router, { current: 'lobby', replace });
    await room.joinRoom({ storyId: STORY });
    // No `connectedToRoom` is played, so the join runs into its limit of 10 seconds.
    await vi.advanceTimersByTimeAsync(10_000);
    expect([notice(), socket.connected]).toEqual([NETWORK_FAILURE, false]);
    expect(view.showPreviousInstantStoryScreen).toHaveBeenCalledOnce();
    expect(replace).toHaveBeenCalledExactlyOnceWith('');
  });

  it('beats at whole minutes, and once after a sleep', async () => {
    const { enter, sent } = setUpRoom();
    await enter(5);
    // Names are compared whole, version included, so `heartbeatStop` isn't counted.
    const beats = () => sent.filter(([name]) => name === 'v5/heartbeat').map(([, beat]) => beat.heartbeats);
    // Moves the clock by 200 s without running timers, as a sleeping phone does. The first beat
    // comes after 60 s of timer, with the clock at 260 s. The next whole minute is 300 s, so the
    // second follows 40 s later and the third after a full 60 s. The beats count 1, 2, 3: minutes
    // slept through aren't made up for.
    vi.setSystemTime(Date.now() + 200_000);
    const seen = [59_999, 1, 39_999, 1, 60_000].map(ms => {
      vi.advanceTimersByTime(ms);
      return beats().length;
    });
    expect([seen, beats()]).toEqual([
      [0, 1, 1, 2, 3],
      [1, 2, 3],
    ]);
  });
});

it('hosts no new room for somebody who has gone elsewhere before its lobby opens', async () => {
  const { room, hear, commands } = setUpRoom();
  await room.joinMultiplayerRoom({ storyId: STORY, multiplayerId: 5 });
  // The player asked for room 5, but the answer makes them host of a new room 6, because 5 was
  // full.
  hear('connectedToRoom', { multiplayerId: 6, liveChatUrl: 'chat', host: true, overflow: true });
  await vi.waitFor(() => expect(commands()).toContain('leave'));
});

// Going live takes both the wish and a room of one's own. The second row has the wish without
// being host; the third is host through overflow, without the wish.
it.each([
  ['the room that it has opened', true, { host: true }, true],
  ['a room that waited with the episode', true, { host: false }, false],
  ['the new room of whoever joined a full one', false, { host: true, overflow: true }, false],
])('"Go live" counts for %s: %s', async (_, goesLive, answer, isGoingLive) => {
  const { room, hear, video } = setUpRoom();
  if (goesLive) await room.joinRoom({ storyId: STORY, goesLive });
  else await room.joinMultiplayerRoom({ storyId: STORY, multiplayerId: 5 });
  hear('connectedToRoom', { multiplayerId: 6, liveChatUrl: 'chat', canBroadcast: true, ...answer });
  expect(video.beginStay).toHaveBeenCalledExactlyOnceWith(isGoingLive);
  // Back from a pause: into the room again, then into another one, since it was full.
  for (const multiplayerId of [6, 7])
    hear('connectedToRoom', { multiplayerId, liveChatUrl: 'chat', canBroadcast: true, host: true });
  // Two more answers bring just one more call, and that one with false: the wish counts for the
  // first room and isn't carried into another.
  expect(video.beginStay.mock.calls).toEqual([[isGoingLive], [false]]);
});

it('a host’s large video is large again after a pause', async () => {
  const { enter, hear, video, sent } = setUpRoom();
  await enter(5);
  // Set by hand in place of the host's tap. The second `connectedToRoom` for the same room stands
  // for the return from the pause, and the room has to send the size again from this switch.
  Object.assign(video.hostSwitch, { isLarge: true });
  hear('connectedToRoom', { multiplayerId: 5, liveChatUrl: 'chat', host: true });
  const large = expect.objectContaining({ multiplayerId: 5, largeVideo: true });
  expect(sent).toContainEqual([expect.stringContaining('setLargeVideo'), large]);
});

describe('the start', () => {
  // The last column counts the openings after 5999 ms and after 6000 ms. In the lobby a countdown
  // of 6 seconds comes first, and leaving cancels it; on another screen the story opens at once.
  it.each([
    ['the lobby', 'lobby', false, [0, 1]],
    ['a lobby that the player leaves', 'lobby', true, [0, 0]],
    ['another screen', 'showcase', false, [1, 1]],
  ])('on %s', async (_, screen, leaves, openings) => {
    const { room, enter, hear, view } = setUpRoom();
    view.screenClassName = screen;
    await enter(5, [person('ada', { host: true }), person('me')]);
    hear('multiplayerStarted', {});
    if (leaves) room.leaveRoom();
    const opened = [5999, 1].map(ms => {
      vi.advanceTimersByTime(ms);
      return view.showStoryScreen.mock.calls.length;
    });
    expect([opened, room.shouldConfirmJoin]).toEqual([openings, screen !== 'lobby']);
  });

  it('notes that the room goes on while its story takes the place of another', async () => {
    const { room, enter, hear } = setUpRoom();
    await enter(5);
    hear('multiplayerStarted', {});
    const before = new Scope();
    const follow = vi.fn();
    room.on('advance', before, follow);
    room.on('voteStart', before, follow);
    // Both messages arrive while the old story's listeners are still attached, yet `follow` must
    // not hear them, for they belong to the story that is opening. The room records them in
    // `hasMissedStory` and `voteTimer` instead.
    hear('advance', {});
    hear('voteTimerInProgress', { playerId: 'me', voteTimer: Date.now() + 5000 });
    before.end();
    // At the episode's end it would leave the room.
    expect([room.hasMissedStory, room.voteTimer > 0, follow.mock.calls]).toEqual([true, true, []]);
  });

  it('opens the story anew for a phone that has missed how the room began it again', async () => {
    const { enter, hear, view } = setUpRoom();
    await enter(5);
    hear('multiplayerStarted', { decisionCount: 1 });
    view.screenClassName = 'story';
    // The room is known to stand at decision 1. A resync with 1 changes nothing, so the count
    // stays at the one opening from the start. A resync with 0 lies behind what the phone has
    // seen, which means a new beginning, and the story opens a second time.
    const openings = [1, 0].map(decisionCount => {
      const place = { active: 1, started: 1, leaderboardActive: 0, lastAdvance: null } as const;
      hear('resyncedToRoom', { statusData: { status: 200 }, progressData: { ...place, decisionCount } });
      return view.showStoryScreen.mock.calls.length;
    });
    expect(openings).toEqual([1, 2]);
  });

  it('takes the answer to a join from the leaderboard for no start', async () => {
    const { room, enter, hear, view } = setUpRoom();
    await enter(5);
    const lastAdvance = { branch: 'end', branchId: 0, index: 1 };
    // Puts the player at the results, at the very place that the next message names. The same
    // place means that nothing has started; the other branch afterwards does count as a start.
    Object.assign(room, { phase: 'results', currentPath: lastAdvance });
    hear('multiplayerStarted', { lastAdvance });
    expect(view.showStoryScreen).not.toHaveBeenCalled();
    hear('multiplayerStarted', { lastAdvance: { ...lastAdvance, branch: 'intro' } });
    expect(view.showStoryScreen).toHaveBeenCalledOnce();
  });

  it.each([
    ['after a countdown', true, 0],
    ['at once for whoever joins it', false, 1],
  ])('opens the episode that was started, %s', async (_, wasThere, atOnce) => {
    const { room, enter, hear, view } = setUpRoom();
    vi.spyOn(competitiveModeManager, 'setNextEpisode').mockReturnValue(undefined);
    const replace = vi.fn();
    Object.assign(view, { screenClassName: 'lobby', router: { current: 'lobby/null', replace } });
    // Both rows stand in the lobby. They differ in whether the player was in the room before the
    // start or gets `connectedToRoom` just ahead of it.
    if (wasThere) await enter(5, [person('ada', { host: true }), person('me')]);
    else await room.joinMultiplayerRoom({ multiplayerId: 5, storyId: STORY });
    if (!wasThere) hear('connectedToRoom', { multiplayerId: 5, liveChatUrl: 'chat', canBroadcast: false });
    // Its author may have released another revision since.
    hear('multiplayerStarted', { revision: 3 });
    expect(view.showStoryScreen).toHaveBeenCalledTimes(atOnce);
    // The host has ended it and chosen another.
    hear('setNextEpisode', { storyIdInt: STORY + 1, episodeId: 'episode-two' });
    await vi.advanceTimersByTimeAsync(6000);
    // The episode chosen during the countdown must not replace the one that was started, and
    // revision 3 has to arrive as `version`. "Once" also shows that whoever joined late gets no
    // second opening when the 6 seconds are over.
    expect(view.showStoryScreen).toHaveBeenCalledExactlyOnceWith(
      String(STORY),
      expect.objectContaining({ version: 3 }),
    );
    // A step back after the story leads past the lobby.
    expect(replace).toHaveBeenCalledWith('');
  });

  it.each([
    ['waits for a lost line', false, 0],
    ['needs no network beyond the room’s own server', true, 1],
  ])('%s', async (_, isConnected, openings) => {
    const { room, enter, hear, view, socket } = setUpRoom();
    view.screenClassName = 'lobby';
    await enter(5, [person('ada', { host: true }), person('me')]);
    hear('multiplayerStarted', {});
    // The browser reports no network in both rows, so the socket's state alone makes the
    // difference.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    Object.assign(socket, { connected: isConnected });
    vi.advanceTimersByTime(20_000);
    // 20 seconds are well past the countdown. Without a line the story hasn't opened, but the
    // visit goes on, so the player isn't put out of the room.
    expect([view.showStoryScreen.mock.calls.length, room.visit.isEnded]).toEqual([openings, false]);
    Object.assign(socket, { connected: true });
    // Setting `connected` fires no event, so the listeners are called by hand. The waiting start
    // opens now, and the one that has opened already doesn't open again.
    for (const listener of socket.listeners('connect')) listener.call(socket);
    expect(view.showStoryScreen).toHaveBeenCalledOnce();
  });

  it('stays in the room when another start overtakes an episode that loads', async () => {
    const { room, enter, hear, view } = setUpRoom();
    await enter(5);
    // The first opening resolves with false because the second overtakes it, and the second never
    // settles. If the room took that false for a failure to load, it would end the visit.
    view.showStoryScreen.mockResolvedValueOnce(false).mockReturnValueOnce(new Promise(() => {}));
    hear('multiplayerStarted', {});
    hear('multiplayerStarted', {});
    await vi.advanceTimersByTimeAsync(0);
    expect(room.visit.isEnded).toBe(false);
  });
});

describe('the people', () => {
  // The rows show which mark wins: broadcaster before patron, patron before follower, and guest
  // for somebody without marks. The host counts as broadcaster even when the update carries no
  // mark at all.
  it.each<[Partial<Participant>, string]>([
    [{ canBroadcast: true, isPatron: true }, 'broadcaster'],
    [{ playerId: 'HOST' }, 'broadcaster'],
    [{ isPatron: true, isFollower: true }, 'patron'],
    [{ isFollower: true }, 'follower'],
    [{}, 'guest'],
  ])('files %o as %s alone', async (marks, group) => {
    const { room, enter } = setUpRoom();
    const { playerId = 'ada' } = marks;
    await enter(5, [person('ada'), person('HOST', { host: true })]);
    room.updateUserAudienceType(person(playerId, marks));
    // Looks through all groups, so somebody who was filed twice would show up with two names. The
    // host leads `playerIds` although ada was listed first.
    const groups = Object.entries(room.audienceMaps).filter(([, list]) => list.has(playerId));
    expect([groups.map(([name]) => name), room.playerIds]).toEqual([[group], ['HOST', 'ada']]);
  });

  it('keeps the row of the web’s viewers last', async () => {
    const { room, enter, hear } = setUpRoom();
    await enter(5);
    const profile = person('web', { audienceType: 'webGuest' });
    // The web's viewers share one row, named after `totalWebCount`. It is added before ada's here,
    // so the order of arrival alone would leave it first.
    hear('someoneConnectedToRoom', { profile, totalWebCount: 2, isWebGuest: true });
    hear('someoneConnectedToRoom', { profile: person('ada') });
    expect([...room.audienceMaps.guest.values()].map(row => row.username)).toEqual(['ada', '2 Guests']);
  });

  it('learns from a resync who has left, who hosts, and that nobody does', async () => {
    const { room, enter, hear } = setUpRoom();
    await enter(5, [person('ada', { host: true }), person('me')]);
    const statusData = { status: 200 };
    // The list replaces what the room knew: ada is missing and so has left, and "me" now hosts and
    // moves to the front.
    hear('resyncedToRoom', { statusData, participants: [person('bo'), person('me', { host: true })] });
    expect([room.playerIds, room.host]).toEqual([['me', 'bo'], true]);
    // Nobody is marked as host here. The room must drop the former host instead of keeping the
    // last one known.
    hear('resyncedToRoom', { statusData, participants: [person('bo'), person('me')] });
    expect([room.host, room.hostName]).toEqual([false, null]);
  });

  it('forgets who has left while the list of participants was on its way', async () => {
    const { room, enter, hear } = setUpRoom();
    await enter(5, [person('ada', { host: true }), person('bo'), person('me')]);
    hear('reconnectedToRoom', { canBroadcast: false });
    // Falls between the request for the participants and its answer. A list that still names bo
    // must not bring them back.
    hear('leaving', { playerId: 'bo' });
    await vi.advanceTimersByTimeAsync(0);
    expect(room.playerIds).toEqual(['ada', 'me']);
  });

  it('asks again when a newcomer’s list of participants is older than the new host', async () => {
    const { room, enter, hear, wire } = setUpRoom();
    await enter(5, [person('cy', { host: true }), person('ada')]);
    hear('connectedToRoom', { multiplayerId: 5, canBroadcast: false });
    hear('someoneConnectedToRoom', { profile: person('me') });
    // What a request gets from now on. A list asked for earlier may still name cy as host, and it
    // must not win over the `newHost` that follows.
    wire.answer = { participants: [person('cy'), person('ada', { host: true, canBroadcast: true })] };
    hear('changeBroadcastersSet', { broadcasters: ['ada'] });
    hear('newHost', { playerId: 'ada' });
    await vi.advanceTimersByTimeAsync(0);
    expect([room.hostName, room.broadcasterIds]).toEqual(['ada', ['ada']]);
  });

  it.each([
    ['is still there', false, ''],
    ['has left', true, 'The previous host has left the session.'],
  ])('names the new host to a room whose former host %s', async (_, hasLeft, words) => {
    const { enter, hear } = setUpRoom();
    await enter(5, [person('ada', { host: true }), person('me', { username: 'נועה' })]);
    if (hasLeft) hear('leaving', { playerId: 'ada' });
    hear('newHost', { playerId: 'me' });
    expect(document.querySelector('.toast p')!.textContent).toBe(words);
    // The new host's name is in Hebrew letters. A direction taken from the text itself could turn
    // the English heading around, so it has to stay left to right.
    expect(document.querySelector('.toast h2')!.matches(':dir(ltr)')).toBe(true);
  });

  it('asks who takes over once the question about the camera is answered', async () => {
    const { enter, hear, commands } = setUpRoom();
    await enter(5, [person('ada', { host: true }), person('me')]);
    hear('requestPermissions', { status: 'request', message: 'Camera?' });
    hear('leaving', { playerId: 'ada' });
    hear('requestHostTransfer', { transferType: 'auto', message: 'Take over?' });
    // Two questions wait in line, first the camera's, then the host's. Each round gives one a
    // second to appear and confirms the dialog that isn't inert; a missing dialog makes the test
    // fail at the click.
    for (let question = 0; question < 2; question++) {
      await vi.advanceTimersByTimeAsync(1000);
      document.querySelector<HTMLElement>('.modal-container:not([inert]) .modal-ok')!.click();
    }
    await vi.advanceTimersByTimeAsync(0);
    expect(commands()).toContain('makeSelfHost');
  });

  it('asks again who takes over when the opening story has closed the question', async () => {
    const { enter, hear, room, commands, view } = setUpRoom();
    view.screenClassName = 'lobby';
    await enter(5, [person('ada', { host: true }), person('me')]);
    hear('multiplayerStarted', {});
    hear('leaving', { playerId: 'ada' });
    hear('requestHostTransfer', { transferType: 'auto', message: 'Take over?', okLabel: 'Yes' });
    const question = () => document.querySelector<HTMLElement>('.modal-container:not([inert]) .modal-ok');
    await vi.advanceTimersByTimeAsync(6000);
    // Stands for the opening story, which closes all dialogs. The question that vanishes this way
    // must not count as a refusal, so no `rejectHostTransfer` may go out.
    closeAllModals();
    await vi.advanceTimersByTimeAsync(1000);
    expect([question(), commands().includes('rejectHostTransfer')]).toEqual([null, false]);
    // Signals that the story is there, and only now may the question come back.
    room.storyGate.open();
    await vi.advanceTimersByTimeAsync(1000);
    // Nobody needs to answer once somebody else hosts.
    expect(question()).not.toBeNull();
    // With bo as host the question closes by itself, again without a refusal being sent.
    hear('newHost', { playerId: 'bo' });
    await vi.advanceTimersByTimeAsync(1000);
    expect([question(), commands().includes('rejectHostTransfer')]).toEqual([null, false]);
    // A question that was dropped must not block the next one: this one appears and can be
    // accepted.
    hear('requestHostTransfer', { transferType: 'auto', message: 'Take over?', okLabel: 'Yes' });
    await vi.advanceTimersByTimeAsync(1000);
    question()!.click();
    await vi.advanceTimersByTimeAsync(0);
    expect(commands()).toContain('makeSelfHost');
  });
});

it('tells the competition who is out before a screen shows the result', async () => {
  const { room, enter, hear } = setUpRoom();
  await enter(
    5,
    ['me', 'bo'].map(name => person(name, { isPlayer: true })),
  );
  const scope = new Scope();
  // Notes the number of competitors at the moment when the screen hears of the result. It has to
  // be 1, for bo alone; 2 would mean that the screen was told before the competition.
  const screen = vi.fn(() => competitiveModeManager.getCompetitorsNum());
  room.on('voteEnd', scope, screen);
  hear('voteEnd', { scoreBoard: {}, survivingPlayers: [person('bo')] });
  scope.end();
  // The scope has ended, so this second result must not reach the screen; the list below keeps its
  // single entry.
  hear('voteEnd', {});
  expect(screen.mock.results.map(({ value }) => value)).toEqual([1]);
});

it('counts a competition’s host who has left and comes back as a competitor', async () => {
  const { enter, hear } = setUpRoom();
  const ada = person('ada', { isPlayer: true });
  await enter(5, [{ ...ada, host: true }, person('me', { isPlayer: true })]);
  hear('leaving', { playerId: 'ada' });
  // ada returns without the host's mark but with `isPlayer`, and has to be among the competitors
  // again.
  hear('someoneConnectedToRoom', { profile: ada });
  expect(competitiveModeManager.getCompetitors()).toContainEqual(expect.objectContaining(ada));
});

it('lets a closing screen remove only its own callback', () => {
  const { room } = setUpRoom();
  const later = vi.fn();
  // Both callbacks go under one name, and the first is removed after the second was added, as when
  // a new screen opens before the old one closes. Removal by name alone would silence the new
  // screen too.
  const removeFirst = room.addCallback('playerLeftWaitingRoom', vi.fn());
  room.addCallback('playerLeftWaitingRoom', later);
  removeFirst();
  room.makeCall('playerLeftWaitingRoom');
  expect(later).toHaveBeenCalledOnce();
});
