import { keepLineBreaksElement } from '../elements';
import { setMarkup, TrustedMarkup } from '../markup';

/** What a place can show: a text as text with its line breaks, markup only when it is trusted. */
export type Content = string | TrustedMarkup | Node;

export function setContent(element: Element, content: Content) {
  if (content instanceof TrustedMarkup) setMarkup(element, content);
  else element.replaceChildren(typeof content === 'string' ? keepLineBreaksElement(content) : content);
}

export type ClassNames = string | readonly string[] | null | undefined;

export const classList = (names: ClassNames): string[] =>
  (typeof names === 'string' ? names.split(/\s+/) : [...(names ?? [])]).filter(Boolean);

/** One part of a dialog described by a record. */
export interface Part {
  text?: string;
  /** Replaces the text. */
  html?: Content;
  classes?: ClassNames;
}

export interface Picture {
  src: string;
  alt?: string;
  classes?: ClassNames;
}

/** Fills an element and hides it while it has nothing to show. */
export function fillPart(element: Element, part: Content | Part | null | undefined) {
  const isRecord =
    part && typeof part === 'object' && !(part instanceof TrustedMarkup) && !(part instanceof Node);
  const content = isRecord ? (part.html ?? part.text ?? '') : (part ?? '');
  setContent(element, content);
  element.classList.toggle('removed', content === '');
  if (isRecord) element.classList.add(...classList(part.classes));
}

/** Gives a button the part's classes and its label, if it has one: in capitals or as it is written. */
export function relabel(button: Element, { text, html, classes }: Part = {}, inCapitals = false) {
  const label = html || text;
  if (label) {
    setContent(button, label);
    button.classList.toggle('button--capitals', inCapitals);
  }
  button.classList.add(...classList(classes));
}

export function fillPicture(image: HTMLImageElement, picture: Picture | null | undefined) {
  image.classList.toggle('removed', !picture?.src);
  if (!picture?.src) return;
  image.src = picture.src;
  image.alt = picture.alt ?? '';
  image.classList.add(...classList(picture.classes));
}
