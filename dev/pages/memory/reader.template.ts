/*
 * Draws the whole reading page from one plain object: book, current step, memories and trials. It
 * holds no state and adds no listeners; buttons carry their meaning in data attributes, which the
 * page's click handler reads. The paragraph for the saved place is left empty, for the page to
 * fill after the drawing.
 */
import { html, sanitize, type TrustedMarkup } from '../../../src/core/markup';
import { icon } from '../../../src/core/ui/icons';
import type { Memory } from '../../../src/memory/variables/memory';
import type { OfferedAnswer } from './reader';

interface ReaderView {
  title: string;
  cover: string;
  chapter: number;
  place: string;
  hearts: number;
  speaker: string | undefined;
  /**
   * Comes with the variables already put in; here it is only sanitized.
   */
  text: string;
  /**
   * Empty when the step offers no choice, and then a single "Read on" button takes their place.
   */
  answers: OfferedAnswer[];
  memories: Memory[];
}

/**
 * A hidden answer keeps its place but not its text, so the reader learns that there is one. Hidden
 * or disabled, it can't be pressed. Prices appear on heart answers alone: a cost of 20 shows a
 * heart and 20, a cost of 0 shows "Yours".
 */
const answer = ({ text, cost, costType, gold_border, isDisabled, isHidden, num }: OfferedAnswer) => html`
  <button type="button" class="reader__answer ${gold_border && 'reader__answer--paid'}" data-answer="${num}"
    ${(isDisabled || isHidden) && html`disabled`}>
    <span>${isHidden ? 'An answer that isn’t yours yet' : sanitize('story', text)}</span>
    ${costType === 'heart' && html`<b>${cost ? html`${icon('heart')} ${cost}` : 'Yours'}</b>`}
  </button>`;

/**
 * The buttons carry the key and not the displayed name, since changes are made by key. A memory
 * without a picture gets an empty element in its place.
 */
const counted = ({ key, displayName = key, icon: picture, value }: Memory) => html`
  <li class="reader__memory">
    ${picture ? html`<img src="${picture}" alt="">` : html`<i></i>`}
    <span>${displayName}</span>
    <button type="button" class="icon-button" data-remember="decrease" data-key="${key}" aria-label="Less">−</button>
    <output>${String(value)}</output>
    <button type="button" class="icon-button" data-remember="increase" data-key="${key}" aria-label="More">+</button>
  </li>`;

/**
 * Keys are made readable by their underscores: met_the_keeper becomes "met the keeper".
 */
const silent = ({ key, value }: Memory) => html`<li>${key.replaceAll('_', ' ')} <b>${String(value)}</b></li>`;

export function readerTemplate(view: ReaderView): TrustedMarkup {
  // Splits the memories into two lists without overlap. A number with a display name gets the
  // buttons for less and more; a number without one, or a value of another type, goes to the
  // silent list.
  const isShown = (memory: Memory) => memory.type === 'number' && memory.displayName !== undefined;
  return html`
    <header class="reader__book">
      <img src="${view.cover}" alt="">
      <div><h1>${view.title}</h1><p class="reader__place">Episode ${view.chapter} · ${view.place}</p></div>
      <p class="reader__hearts" aria-label="Hearts">${icon('heart')}<b class="user-heart-amount">${view.hearts}</b></p>
    </header>
    <section class="reader__step" aria-live="polite">
      ${view.speaker && html`<h2>${view.speaker}</h2>`}
      <p>${sanitize('story', view.text)}</p>
      ${
        view.answers.length
          ? view.answers.map(answer)
          : html`<button type="button" class="button button--primary button--wide" data-do="goOn">Read on</button>`
      }
    </section>
    <section>
      <h2>What the story remembers</h2>
      ${!view.memories.length && html`<p>Not known now. Read on, close and reopen: nothing is lost.</p>`}
      <ul class="reader__memories">${view.memories.filter(isShown).map(counted)}</ul>
      <ul class="reader__silent">${view.memories.filter(memory => !isShown(memory)).map(silent)}</ul>
    </section>
    <section>
      <h2>Try to make it forget</h2>
      <p class="reader__saved" role="status"></p>
      <div class="reader__trials">
        <button type="button" data-do="reload">Close and reopen</button>
        <button type="button" data-do="startOver">Start over</button>
        <button type="button" data-do="slowSaves">Slow saves</button>
        <button type="button" data-do="noMemories">Lose memories once</button>
      </div>
    </section>`;
}
