/*
 * Runs the developers' preview through a whole life in a real DOM: switched off, created, filled
 * and cleared.
 */
import { afterEach, expect, it } from 'vitest';
import { runtime } from '../config/runtime';
import { ChoiceMemoryDevPreviewWindow } from './choice-memory-dev-preview-window';
import { Memory } from './variables/memory';
import { MemoryBank } from './variables/memory-bank';

// The switch and the document are shared, so what a test leaves there would reach the next one.
afterEach(() => {
  runtime.CHOICE_MEMORY_VARIABLES_DISPLAYED = false;
  document.body.replaceChildren();
});

it('shows developers the memories as text, and leaves with the reader', () => {
  document.body.innerHTML = '<section class="story-section"><canvas></canvas></section>';
  const section = document.querySelector('.story-section')!;
  const name = Memory.fromDTO('name', { type: 'string', defaultValue: '<b>Ann</b>' });
  const bank = new MemoryBank(new Map([['name', name]]));
  const preview = new ChoiceMemoryDevPreviewWindow();
  preview.update(bank);
  expect(section.children).toHaveLength(1);

  runtime.CHOICE_MEMORY_VARIABLES_DISPLAYED = true;
  preview.update(bank);
  // The first update with the switch on only adds the empty element; the next one writes the text.
  expect(section.lastElementChild?.textContent).toBe('');
  preview.update(bank);
  expect(section.textContent).toContain('Choice Memory Variables:{\n  "name": {\n    "_key": "name",');
  expect(section.querySelector('b')).toBeNull();
  // The second call finds no element and changes nothing, so the canvas stays.
  preview.clear();
  preview.clear();
  expect(section.children).toHaveLength(1);
});
