/*
 * Tests the dialog for one line of text: the length limits, the path of a submission, Cancel, and
 * the handling of focus and keys. The first tests use a fake clock to pass the entrance of 500 ms.
 * Those that send real keys and clicks switch to the real clock and wait 550 ms instead.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../../theme.css';
import { sleep } from '../../timing/waits';
import { Modal } from './modal';
import { TextInputModal } from './text-input-modal';

/**
 * Looks the element up at each call, because every opening builds its content anew.
 */
const part = <Type extends HTMLElement>(selector: string) =>
  document.querySelector<Type>(`.modal ${selector}`)!;
const ok = () => part<HTMLButtonElement>('.modal-ok');
const message = () => part('.field-message').textContent;

/**
 * Setting the value by script sends no event, so one is dispatched; it has to bubble, as the
 * dialog listens on its outer element.
 */
function type(text: string) {
  part<HTMLInputElement>('.field-input').value = text;
  part('.field-input').dispatchEvent(new InputEvent('input', { bubbles: true }));
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  Modal.$root.replaceChildren();
});

it('allows OK only within the length limits', () => {
  const dialog = new TextInputModal();
  dialog.minLength = 1;
  dialog.maxLength = 24;
  void dialog.open();
  // The first entry is the state right after opening, so nothing is typed for it. With limits 1
  // and 24, 24 characters pass and 25 bring the message.
  const states = ['', 'a', '', 'a'.repeat(24), 'a'.repeat(25)].map((text, index) => {
    if (index) type(text);
    return [ok().disabled, message()];
  });
  expect(states).toEqual([
    [true, ''],
    [false, ''],
    [true, ''],
    [false, ''],
    [true, 'Too many characters'],
  ]);
  dialog.close(undefined, true);
});

it('keeps open on a refusal and closes with what the submission yields', async () => {
  const dialog = new TextInputModal<{ hearts: number }>();
  const submit = vi
    .spyOn(dialog, 'handleSubmit')
    .mockRejectedValueOnce(new Error('Used already'))
    .mockResolvedValueOnce({ hearts: 5 });
  const answer = dialog.open({ value: 'ABC' });
  vi.advanceTimersByTime(500);
  ok().click();
  // The second click meets a disabled button, which is why "ABC" appears just once among the calls
  // below.
  ok().click();
  expect([ok().disabled, part<HTMLInputElement>('.field-input').disabled]).toEqual([true, true]);
  // Moves no time but lets the rejected promise reach the dialog.
  await vi.advanceTimersByTimeAsync(0);
  expect([message(), document.activeElement]).toEqual(['Used already', part('.field-input')]);
  type('ABD');
  ok().click();
  expect(await answer).toEqual({ hearts: 5 });
  expect(submit.mock.calls).toEqual([['ABC'], ['ABD']]);
});

it('answers Cancel with the first text, and drops a submission that was overtaken', async () => {
  const dialog = new TextInputModal();
  const answer = dialog.open('Mira');
  vi.advanceTimersByTime(500);
  type('Someone else');
  part('.modal-cancel').click();
  expect(await answer).toBe('Mira');

  let finish = (_: string) => {};
  // Keeps the submission pending until `finish` is called, which happens after the dialog has
  // closed and opened again. The late result must not close the second opening.
  dialog.handleSubmit = () => new Promise(resolve => (finish = resolve));
  void dialog.open('One');
  vi.advanceTimersByTime(500);
  ok().click();
  dialog.close(undefined, true);
  void dialog.open('Two');
  finish('One');
  await vi.advanceTimersByTimeAsync(0);
  expect(dialog.isOpen()).toBe(true);
  dialog.close(undefined, true);
});

it('takes Enter for OK without pressing the button that gets the focus back', async () => {
  vi.useRealTimers();
  const opener = document.createElement('button');
  const answers: unknown[] = [];
  opener.addEventListener('click', async () => answers.push(await new TextInputModal().open('Mira')));
  document.body.append(opener);
  opener.focus();
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(document.activeElement).toBe(part('.field-input')));
  await sleep(550);
  // Closing returns the focus to the opener. If this key also pressed it, a new dialog would be
  // open and the count below would be 1.
  await userEvent.keyboard('{Enter}');
  expect(answers).toEqual(['Mira']);
  expect(document.querySelectorAll('.modal:not(.anim-out)').length).toBe(0);
  opener.remove();
});

// An untouched "Alex" is selected as a whole by the tap; after "Ma" was typed the tap selects
// nothing.
it.each([
  ['', 'Alex'],
  ['Ma', ''],
])('selects what is suggested at a tap, and not what was typed: "%s"', async (typed, selected) => {
  vi.useRealTimers();
  const dialog = new TextInputModal();
  void dialog.open('Alex');
  await sleep(550);
  const field = document.activeElement as HTMLInputElement;
  if (typed) await userEvent.fill(field, typed);
  await userEvent.click(field);
  // The selection is made by a timer after the click, so it needs a moment.
  await sleep(50);
  expect(field.value.slice(field.selectionStart!, field.selectionEnd!)).toBe(selected);
  dialog.close(undefined, true);
});
