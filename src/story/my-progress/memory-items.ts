/*
 * Turns remembered values into the small elements that show them: pins on a button and rows on a
 * page. Both kinds put names and values in as text and share the same formatting and picture
 * helpers. A pin sets its picture at once, whereas a row stores the address in update() and
 * applies it in loadIcon(), so update() has to come first.
 */
import { createElement, html } from '../../core/markup';
import { formatForThousands } from '../../core/text/formats';
import { partsOf } from '../../core/ui/parts';
import type { Memory } from '../../memory/variables/memory';
import { ownIconAddress } from '../../memory/variables/memory-context';
import './memory-items.css';

/** A memory of this device, or the plain record that a room relays. */
export type ShownMemory = Partial<
  Pick<Memory, 'displayName' | 'icon' | 'value'> & Record<'_displayName' | '_icon' | '_value', unknown>
>;

/**
 * Falls back for null and undefined alone: a value of 0, false or an empty string is a real one
 * and is kept.
 */
export const valueOfMemory = ({ value, _value }: ShownMemory) => value ?? _value;

/**
 * 1234 becomes 1.2k, false becomes "false", and a missing value leaves the badge empty.
 */
export const formatMemoryValue = (value: unknown) =>
  typeof value === 'number' ? formatForThousands(value) : String(value ?? '');

/** The address may come from another player, so it is escaped. */
export function setBackgroundPicture(element: HTMLElement, address: unknown) {
  // Escaped quotes and brackets can't end the url() early. An empty address removes the picture,
  // which matters when an element is filled again.
  element.style.backgroundImage = address ? `url("${CSS.escape(String(address))}")` : '';
}

/** One of the pins that hang from the My Progress button. */
export class ChoiceMemoryMyProgressHudListItem {
  readonly el = createElement(html`
    <span class="cm-my-progress-hud-item">
      <span class="line"></span><span class="cm-icon"></span><span class="badge-count count-badge"></span>
    </span>`);
  private readonly part = partsOf(this.el);
  key = '';

  update({ key, icon, value }: Memory) {
    this.key = key;
    this.el.dataset.id = key;
    setBackgroundPicture(this.part('cm-icon'), icon);
    this.setValue(value);
  }

  /**
   * Changes the count alone, without setting the picture again.
   */
  setValue(value: unknown) {
    this.part('badge-count').textContent = formatMemoryValue(value);
  }
}

/** One row of the My Progress page. */
export class ChoiceMemoryMyProgressItem {
  readonly el = createElement(html`
    <div class="cm-my-progress-item" role="listitem">
      <span class="cm-icon"></span><span class="name line-clamp-2" dir="auto"></span><span class="badge-count"></span>
    </div>`);
  private readonly part = partsOf(this.el);

  update(memory: ShownMemory) {
    // Here an empty icon also falls back to the relayed one, unlike in valueOfMemory(). The
    // address waits in the data attribute until loadIcon() reads it.
    this.el.dataset.icon = ownIconAddress(memory.icon || memory._icon);
    this.el.classList.add('lazy');
    this.part('name').textContent = String(memory.displayName || memory._displayName || '');
    this.part('badge-count').textContent = formatMemoryValue(valueOfMemory(memory));
  }

  loadIcon() {
    this.el.classList.remove('lazy');
    setBackgroundPicture(this.part('cm-icon'), this.el.dataset.icon);
  }
}
