/*
 * Checks that reads, writes and calls on an object reach its current part, while its own name
 * wins.
 */
import { expect, test } from 'vitest';
import { answerFor } from './answer-for';

class Lamp {
  brightness = 0;
  name = 'lamp';
  dim(brightness: number) {
    this.brightness = brightness;
  }
}

test('an object answers for the part of the moment, but first for itself', () => {
  const room = { name: 'room', lamp: new Lamp() };
  answerFor(room, () => room.lamp);
  // Works detached because the getter returns it bound to the lamp.
  const { dim } = room as typeof room & Lamp;
  dim(7);
  expect(room).toMatchObject({ name: 'room', brightness: 7 });
  room.lamp = new Lamp();
  Object.assign(room, { brightness: 3 });
  expect(room.lamp.brightness).toBe(3);
});
