import { expect, it, vi } from 'vitest';
import { Scope } from '../../core/scope';
import { person, setUpRoom } from '../../multiplayer/testing/set-up-room';
import type { StoryOnScreen } from '../../story/live/live-session';
import { RoomStory } from './room-story';

const END = { branch: 'end', branchId: 2, index: 9 };

it.each([
  ['a guest in the middle of the story', false, false, 0],
  ['the host, even back from a break', true, true, 0],
  ['a guest who is just back', false, true, 1],
])('a running vote’s place moves %s: %#', async (_, isHost, isBack, moves) => {
  const { room, enter, hear, socket, commands } = setUpRoom();
  await enter(5, [person('me', { host: isHost }), person('ann', { host: !isHost })]);
  hear('newHost', { playerId: isHost ? 'me' : 'ann' });
  const nextPath = vi.fn();
  const state = { decisionCount: 0 };
  const content = { branches: { intro: { steps: [] }, end: { steps: [] } } };
  const play = { path: { branch: 'intro', index: 3 }, state, content };
  const scope = new Scope();
  const open = () =>
    new RoomStory(scope, { play, player: { advance: { nextPath } } } as unknown as StoryOnScreen);
  open();
  if (isBack) for (const back of socket.listeners('connect')) back();
  hear('voteTimerInProgress', { currentPath: END, voteTimer: Date.now() + 5000, playerId: 'me' });
  expect([room.host, nextPath.mock.calls.length]).toEqual([isHost, moves]);
  scope.end();

  // The room moves on while this phone loads the next episode.
  const before = commands().length;
  hear('multiplayerStarted', {});
  hear('advance', END);
  open();
  expect(commands().slice(before)).toEqual(['resync']);
});
