/*
 * Runs RoomStory against a simulated room, with hear() delivering the room's messages and small
 * stubs in place of the story screen. The first test covers when a phone follows the room to
 * another place, the second which memory a guest's alert shows.
 */
import { expect, it, vi } from 'vitest';
import { Scope } from '../../core/scope';
import { Memory } from '../../memory/variables/memory';
import { person, setUpRoom } from '../../multiplayer/testing/set-up-room';
import type { StoryOnScreen } from '../../story/live/live-session';
import { universalRewardModal } from '../../story/reward-dialog/universal-reward-modal';
import { RoomStory } from './room-story';

/**
 * Differs from the stubs' starting place, intro at 3, so RoomStory takes it for elsewhere.
 */
const END = { branch: 'end', branchId: 2, index: 9 };

// The last column counts the expected nextPath calls. Only a guest within the return time after a
// resync follows a vote's place; the others just check their countdown.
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
  // moveTo() refuses a branch that the content lacks, so 'end' must be here even without steps.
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
  // The first story's scope has ended, so no RoomStory hears this advance. The next one has to ask
  // for the room's place as it is constructed.
  hear('multiplayerStarted', {});
  hear('advance', END);
  open();
  expect(commands().slice(before)).toEqual(['resync']);
});

it('tells a guest of the memory that has changed, also of one that has only now been set to show', async () => {
  const { enter, hear } = setUpRoom();
  await enter(5, [person('me'), person('ann', { host: true })]);
  // Both memories share their description, so only the icon can tell them apart.
  const [ann, bo] = ['ann', 'bo'].map(icon =>
    Memory.fromDTO(icon, {
      type: 'number',
      defaultValue: 0,
      icon,
      defaultChangeDescription: 'They noticed.',
    }),
  );
  const getMemoryDataForRewardModal = vi.fn(() => ({}));
  const choiceMemoryManager = { getMemories: () => [ann, bo], getMemoryDataForRewardModal };
  const play = { path: {}, state: {}, partners: { choiceMemoryManager } };
  vi.spyOn(universalRewardModal, 'open').mockResolvedValue(undefined as never);
  const scope = new Scope();
  new RoomStory(scope, { play } as unknown as StoryOnScreen);
  // The icon is compared by its own address, so a path from elsewhere still finds bo, and '+2'
  // becomes the number 2.
  hear('showChoiceMemoryAlertModal', {
    subHeading: 'They noticed.',
    image: '/elsewhere/bo.png',
    imageText: '+2',
  });
  scope.end();
  expect(getMemoryDataForRewardModal).toHaveBeenCalledWith({ delta: 2, memory: bo });
});
