/*
 * Puts a text input with an icon into a shadow root and passes its value and disabled state
 * through to the host element. The input itself holds this state, so there is no copy to keep in
 * step.
 */
import { html, setMarkup } from '../../markup';
import { defineElement, HostElement } from '../host-element';
import { icon } from '../icons';
import style from './search-field.css?inline';

/** A rounded field to search in: `<norvan-searchfield>`. Its "input" events reach the page. */
export class SearchField extends HostElement {
  private readonly field: HTMLInputElement;

  constructor(placeholder = 'Search', maxLength?: number) {
    super();
    // With delegatesFocus, focusing the host or clicking beside the input puts the cursor into the
    // input.
    const root = this.attachShadow({ mode: 'open', delegatesFocus: true });
    setMarkup(
      root,
      html`<style></style>${icon('search')}<input type="text" dir="auto" enterkeyhint="search" autocomplete="off" placeholder="${placeholder}" aria-label="${placeholder}">`,
    );
    root.querySelector('style')!.textContent = style;
    this.field = root.querySelector('input')!;
    // Zero sets no limit either. The limit holds for typing, not for a value set by script.
    if (maxLength) this.field.maxLength = maxLength;
  }

  get value(): string {
    return this.field.value;
  }

  set value(value: string) {
    this.field.value = value;
  }

  get disabled(): boolean {
    return this.field.disabled;
  }

  set disabled(disabled: boolean) {
    this.field.disabled = disabled;
  }
}

defineElement('norvan-searchfield', SearchField);
