/*
 * Checks that a received emoji carries its configured style, that a flood stops at 40 elements,
 * and that the player's own emoji still gets in.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { El } from '../../core/elements';
import { setUpRoom } from '../testing/set-up-room';

it('lets emojis fly in their look, and the own one also through a flood', async () => {
  const { room, view, enter, hear } = setUpRoom();
  view.screenClassName = 'lobby';
  const area = El('div', 'emoji-lobby-broadcast');
  document.body.append(area);
  onTestFinished(() => area.remove());
  const measure = vi.spyOn(area, 'clientWidth', 'get');
  await enter(5);
  room.room.commands.emojis = [{ name: 'fire', properties: { maxWidth: '20px' } }];
  hear('emoji_v2', { key: 'fire' });
  const first = area.querySelector('img')!;
  expect(first.style.maxWidth).toBe('20px');

  // After the first emoji, 39 more fill the area and the other 661 are dropped.
  for (let count = 0; count < 700; count++) hear('emoji_v2', { key: 'fire' });
  expect([area.childElementCount, first.isConnected]).toEqual([40, true]);
  // Only the first emoji met an empty area.
  expect(measure).toHaveBeenCalledOnce();
  room.tapEmoji('thumbsUp');
  hear('emoji_v2', { key: 'thumbsUp' });
  expect(area.lastElementChild?.getAttribute('src')).toContain('thumbs-up');
});
