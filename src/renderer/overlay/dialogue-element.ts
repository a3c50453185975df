/*
 * Builds the element for a step's words and heading. The step's kind picks both the `type-` class
 * and the style sheets, and the constructor then writes the texts through the same setters that
 * later updates use. The kind and the raw text flag are kept, so a new alias or text needs no new
 * record.
 */
import { STORY_STATE, STORY_STATE_STRING } from '../../config/enumerations';
import { html } from '../../core/markup';
import { SIDE } from '../enumerations';
import type { ElementBounds, TextBubbleDisplay } from '../records';
import { measureElement } from './element-bounds';
import { isLongText } from './long-texts';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets, type SheetName } from './sheets';
import { setStoryText } from './story-text';

const template = html`<div class="container"><div class="dialogue-tournament-badge">Elimination Round!<div class="tournament-badge-bottom"></div></div><div class="extras"></div><div class="dialogue"><div class="dialogue-heading" dir="auto"></div><div class="dialogue-body" dir="auto"><span></span></div></div></div>`;

/** Later kinds of steps never reach the stage; they would look like dialogue. */
const kindName = (type: STORY_STATE) =>
  (type <= STORY_STATE.Reaction && STORY_STATE_STRING[type]?.toLowerCase()) || 'dialogue';

/**
 * Kinds missing here fall back to the `dialogue` sheet, which isn't the one that the kind
 * `dialogue` gets: that is `bubble`.
 */
const LOOKS: Record<string, SheetName | undefined> = {
  dialogue: 'bubble',
  thinking: 'bubble',
  narrator: 'card',
  text: 'card',
  ending: 'card',
  texting: 'message',
  choice: 'question',
};

const sheetsFor = (type: STORY_STATE, alias: string) =>
  overlaySheets(LOOKS[kindName(type)] ?? 'dialogue', alias);

/** What a step says: a bubble, a card, a message on a phone or a choice's question, by its kind. */
export class DialogueElement extends MetaElement {
  private readonly isRawText: boolean;
  /**
   * Needed by `stylesAlias`, which has to pick the sheets for the same kind again.
   */
  private readonly kind: STORY_STATE;

  constructor(overlay: Overlay, record: TextBubbleDisplay) {
    super(template, sheetsFor(record.type, overlay.stylesAlias));
    // The defaults stand in for undefined only.
    const { type, text = ' ', side = SIDE.LEFT, characterName = '' } = record;
    const { isRawText = false, isVisibleText = true } = record;
    // Must come before the two setters at the end, which read it.
    this.isRawText = isRawText;
    this.kind = type;
    this.classList.add(`type-${kindName(type)}`);
    // A centred text gets no side class.
    if (side !== SIDE.CENTER) this.classList.add(`side-${side}`);
    this.classList.toggle('is-multiplayer', overlay.isMultiplayer);
    this.classList.toggle('is-tournament', overlay.isTournament);
    this.classList.toggle('invisible-text', !isVisibleText);
    // The step's own filter goes before the overlay's. An empty string counts as none, so it falls
    // through to the overlay's filter too.
    this.style.filter = record.dialogueStyleFilter || overlay.dialogueStyleFilter || '';
    this.characterName = characterName;
    this.mainText = text;
  }

  set stylesAlias(alias: string) {
    // Swaps the look in place; the texts and state classes stay.
    this.styles = sheetsFor(this.kind, alias);
  }

  set mainText(text: string) {
    const words = this.find('dialogue-body').firstElementChild as HTMLElement;
    setStoryText(words, text, this.isRawText);
    // The arrow keys scroll a long text.
    if (this.classList.toggle('is-long', isLongText(text))) words.tabIndex = 0;
  }

  set characterName(name: string) {
    setStoryText(this.find('dialogue-heading'), name, this.isRawText);
  }

  calculateBounds(): ElementBounds {
    // Measures from `dialogue`, not `container`, which leaves the tournament badge and the extras
    // beside it out of the bounds.
    return measureElement(this, this.find('dialogue'), this.find('dialogue-body'));
  }
}
