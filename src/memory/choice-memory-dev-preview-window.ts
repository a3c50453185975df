/*
 * Writes the bank's memories as JSON into an element at the end of the story section. The update
 * that creates the element leaves it empty, and later ones replace its whole text.
 */
import { runtime } from '../config/runtime';
import type { MemoryBank } from './variables/memory-bank';
import './choice-memory-dev-preview-window.css';

const storySection = () => document.querySelector('.story-section');

/** Shows developers all memories of the play over the story, while their switch is on. */
export class ChoiceMemoryDevPreviewWindow {
  private element: HTMLElement | undefined;

  update(bank: MemoryBank) {
    if (!runtime.CHOICE_MEMORY_VARIABLES_DISPLAYED) return;
    // An element that has left the document with its section is replaced by a new one.
    if (!this.element?.isConnected) return this.create();
    // A Map itself would be written as "{}".
    const entries = JSON.stringify(Object.fromEntries(bank.memories), null, 2);
    this.element.textContent = `Choice Memory Variables:${entries}`;
  }

  clear() {
    this.element?.remove();
    this.element = undefined;
  }

  private create() {
    const section = storySection();
    if (!section) return;
    this.element = document.createElement('pre');
    this.element.className = 'choice-memory-preview';
    section.append(this.element);
  }
}
