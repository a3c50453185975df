/*
 * Plays through the question that guards a way out of a live room: refused once, then open while
 * the room ends, then no longer needed. The cropper stands for the screen that the control leads
 * to, so its calls tell whether the player was let through.
 */
import { expect, it, vi } from 'vitest';
import { setUpRoom } from '../multiplayer/testing/set-up-room';
import { ProfileUserInfo } from '../social/profile/profile-user-info';
import { app } from './registry';

it('a control on a page over a room asks before it leads out, and not once the room is left', async () => {
  const { room, enter, view } = setUpRoom();
  const showCropper = vi.fn();
  Object.assign(view, { showProfileImageCropper: showCropper, screenClassName: 'lobby' });
  Object.assign(app.user, { userData: {}, isUserRegistered: () => true });
  await enter(5);
  vi.spyOn(performance, 'now').mockImplementation(Date.now);
  const tap = (button: HTMLElement | null) => {
    button!.click();
    return vi.advanceTimersByTimeAsync(1000);
  };
  const changePicture = new ProfileUserInfo().part('profile-edit');
  await tap(changePicture);
  await tap(document.querySelector('.modal-container:not([inert]) .modal-cancel'));
  // A refusal isn't remembered, so the second tap has to ask again.
  await tap(changePicture);
  expect(document.querySelector('.modal-container:not([inert])')).not.toBeNull();
  // As when the host removes them while they think about it.
  room.leaveRoom();
  expect(document.querySelector('.modal-container:not([inert])')).toBeNull();
  await vi.advanceTimersByTimeAsync(1000);
  // The question withdrawn with the room counts as a no, so the earlier tap leads nowhere
  // afterwards.
  expect(showCropper).not.toHaveBeenCalled();
  await tap(changePicture);
  expect(showCropper).toHaveBeenCalledOnce();
});
