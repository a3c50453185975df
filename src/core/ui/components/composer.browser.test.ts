/*
 * Runs a real composer in a browser page against a mocked submit and checks cutting, growth,
 * sending and drafts. Each test gets a fresh scope and a composer attached to the document, and
 * afterwards the scope ends and the element goes. The submit mock is shared by the tests and
 * nothing here resets it, so its call count adds up through the file.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Scope } from '../../scope';
import { Composer } from './composer';
import '../../theme.css';

let scope: Scope;
let composer: Composer;
const submit = vi.fn<(text: string) => Promise<boolean>>();
const field = () => composer.el.querySelector('textarea')!;
const button = () => composer.el.querySelector('button')!;

function type(text: string, isComposing = false) {
  // Assigning a value fires no event, so the input event that the composer listens for is sent by
  // hand.
  field().value = text;
  field().dispatchEvent(new InputEvent('input', { isComposing }));
}

beforeEach(() => {
  scope = new Scope();
  composer = new Composer(scope, { submit });
  document.body.append(composer.el);
});
afterEach(() => {
  scope.end();
  composer.el.remove();
});

it('cuts a long text before a whole emoji, once the keyboard has finished composing', () => {
  const text = `${'a'.repeat(472)}👩‍🚀 more`;
  type(text, true);
  // A composing input leaves the text whole; only the end of the composition cuts it.
  expect(composer.text).toBe(text);
  field().dispatchEvent(new CompositionEvent('compositionend'));
  expect(composer.text).toBe('a'.repeat(472));
});

it('grows to three lines, empty ones included', () => {
  const heights = ['a', 'a\n', 'a\n\nb', 'a\nb\nc\nd'].map(text => {
    type(text);
    return field().offsetHeight;
  });
  // One extra line adds 22 pixels: the texts have one, two, three and four lines, and the fourth
  // adds nothing.
  expect(heights.map(height => (height - heights[0]!) / 22)).toEqual([0, 1, 2, 2]);
});

it('sends no blank text and none twice, and keeps a refused one', async () => {
  type(' \n ');
  expect(button().disabled).toBe(true);
  submit.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  type('Hello');
  composer.el.requestSubmit();
  // requestSubmit ignores a disabled button, so here the composer's own check has to turn the
  // second submission away.
  composer.el.requestSubmit();
  await vi.waitFor(() => expect(button().disabled).toBe(false));
  expect([submit.mock.calls.length, composer.text]).toEqual([1, 'Hello']);
  button().click();
  await vi.waitFor(() => expect(composer.text).toBe(''));
});

it('keeps its draft for the next field, which loses it when a late answer says that it was sent', async () => {
  let kept = '';
  const unsent = {
    read: () => kept,
    keep(text: string) {
      kept = text;
    },
  };
  const closing = scope.inner();
  const first = new Composer(closing, { submit, unsent });
  let answer = (_isSent: boolean) => {};
  submit.mockImplementationOnce(
    () =>
      new Promise(resolve => {
        answer = resolve;
      }),
  );
  // A form outside the document fires no submit event.
  document.body.append(first.el);
  first.text = 'Hello';
  first.el.requestSubmit();
  closing.end();
  first.el.remove();
  const next = new Composer(scope, { submit, unsent });
  expect(next.text).toBe('Hello');
  answer(true);
  await vi.waitFor(() => expect([next.text, kept]).toEqual(['', '']));
});
