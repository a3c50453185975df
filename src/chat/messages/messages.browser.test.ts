/*
 * Checks in a real browser that stacked accents in one message don't paint over the message above,
 * by comparing screenshots of the upper text before and after the lower one changes.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { El } from '../../core/elements';
import '../../core/theme.css';
import './messages.css';

test('accents that are piled up cover no other message', async () => {
  const [above, message] = ['Good morning', 'e'].map(text => El('p', 'chat-message__text', text));
  const list = El(
    'div',
    '',
    [above!, message!].map(text => El('div', 'chat-message', text)),
  );
  document.body.append(list);
  onTestFinished(() => list.remove());
  const look = () => page.screenshot({ element: above!, save: false });
  const before = await look();
  // Sixty pairs put 120 combining marks on one letter, by turns below and above it.
  message!.textContent = `e${'\u0316\u0301'.repeat(60)}`;
  expect(await look()).toBe(before);
});
