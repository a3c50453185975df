import { expect, test } from 'vitest';
import { answerFor } from './answer-for';

class Lamp {
  brightness = 0;
  name = 'lamp';
  dim(brightness: number) {
    this.brightness = brightness;
  }
}

test('an object answers for its part, with the part’s present state, but first for itself', () => {
  const room = { name: 'room' };
  answerFor(room, new Lamp());
  const { dim } = room as typeof room & Lamp;
  dim(7);
  expect(room).toMatchObject({ name: 'room', brightness: 7 });
});
