/*
 * Tests three separate helpers of the kit: the keyboard service, the validation of story tags and
 * the writing of a list into a query. The tables pair an input with the exact result that callers
 * receive.
 */
import { expect, it } from 'vitest';
import { KeyboardService } from './hooks/keyboard-service';
import { createStoryTagsValidationSchema } from './utilities/create-story-tags-validation-schema';
import { convertArrayToURLString } from './utilities/texts';

// The first row expects 852, which is 900 - 48, although the event's own `keyboardHeight` is 0.
it.each([
  [
    'native.keyboardshow',
    { keyboardHeight: 0, pixelHeightDiff: 900, navBarHeight: 48 },
    [true, 852, 'android'],
  ],
  ['native.keyboardhide', {}, [false, 0, 'android']],
  ['keyboardDidShow', { keyboardHeight: 300, pixelHeightDiff: 900 }, [true, 300, 'ios']],
  ['keyboardDidHide', {}, [false, 0, 'ios']],
])('reports the event %s until it is detached', (type, details, expected) => {
  // A plain event target takes the place of the global window, so no listener outlives the test.
  const window = new EventTarget();
  const service = new KeyboardService(window);
  const reports: unknown[] = [];
  service.on('visibility', ({ visible, height, platform }) => reports.push([visible, height, platform]));
  service.attach();
  window.dispatchEvent(Object.assign(new Event(type), details));
  service.detach();
  // Sent after `detach`, this must add no second report.
  window.dispatchEvent(new Event(type));
  expect(reports).toEqual([expected]);
});

/**
 * Each letter becomes one tag: "123456" gives six genres, one more than allowed.
 */
const group = (titles: string) => ({ tags: [...titles].map(title => ({ title })) });
const tags = createStoryTagsValidationSchema({
  ArtStyle: group('a'),
  Protagonist: group('p'),
  LoveInterest: group('l'),
  Genre: group('123456'),
});

it.each([
  [undefined, 'Please select Art Style'],
  ['a', 'Please select who is main character'],
  ['ap1', 'Please select love interest'],
  ['aplx', 'Please select genre'],
  ['apl123456', 'Please select 5 or less genres'],
  ['apl12345', undefined],
])('the tags %s are answered with %s', (titles, message) => {
  // An undefined list stays undefined here, which tests the schema's own default. Only the first
  // issue is compared, so the order of the rules matters.
  expect(tags.safeParse(titles && [...titles]).error?.issues[0]?.message).toBe(message);
});

it('escapes the values of a list in a query', () => {
  expect(convertArrayToURLString(['x', 'R&B'], 'tags')).toBe('&tags[0]=x&tags[1]=R%26B');
});
