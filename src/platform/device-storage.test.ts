/*
 * Stacks one store on another that refuses long texts, and checks that refused entries stay
 * readable above while the lower one keeps its older text.
 */
import { expect, test } from 'vitest';
import { DeviceStorage } from './device-storage';

/** Takes ten characters. */
class SmallStorage extends DeviceStorage {
  override setItem(key: string, text: string) {
    if (text.length > 10) throw new DOMException('full', 'QuotaExceededError');
    super.setItem(key, text);
  }
}

test('what finds no room holds until the app ends, over what was there before', () => {
  const small = new SmallStorage();
  const store = new DeviceStorage(small);
  store.setItem('place', 'page 1');
  store.setItem('place', 'page 2, after the storm');
  store.setItem('picture', 'a portrait in oil');
  expect([store.getItem('place'), store.length, store.key(1)]).toEqual([
    'page 2, after the storm',
    2,
    'picture',
  ]);
  expect(new DeviceStorage(small).getItem('place')).toBe('page 1');
  // With six characters this fits, and the successful write drops the held text that would
  // otherwise hide it.
  store.setItem('place', 'page 3');
  store.removeItem('picture');
  expect([small.getItem('place'), store.getItem('picture'), store.length]).toEqual(['page 3', null, 1]);
});
