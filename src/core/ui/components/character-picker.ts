/*
 * Builds a row of buttons, one per character, and leaves their taps to the owner, who finds the
 * character's key in `data-id`.
 */
import { createElement, html } from '../../markup';
import { setBackgroundImageURL } from '../../pictures/images';
import { Component } from './component';
import './character-picker.css';

export interface PickableCharacter {
  key: string;
  imageURL: string;
  name: string;
}

/** A row of characters. The owner handles the taps by the data attributes "type" and "id". */
export class CharacterPicker extends Component {
  readonly el = createElement(html`<div class="character-picker"></div>`);

  clear() {
    this.el.replaceChildren();
  }

  /**
   * Entries stand in the order of the calls, and a repeated key gives a second entry, so an owner
   * who refills the row calls `clear` first.
   */
  push({ key, imageURL, name }: PickableCharacter) {
    const entry = createElement(html`
      <button type="button" class="character-picker-character" data-type="character" data-id="${key}">
        <span class="character-picker-pic"></span>
        <span class="character-picker-name" dir="auto">${name}</span>
      </button>`);
    setBackgroundImageURL(entry.querySelector<HTMLElement>('.character-picker-pic')!, imageURL);
    this.el.append(entry);
  }
}
