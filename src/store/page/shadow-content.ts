import { setMarkup, type TrustedMarkup } from '../../core/markup';
import css from './elements.css?inline';

const sheet = new CSSStyleSheet();
sheet.replaceSync(css);

/** Gives one of the store's elements its own content; the result finds a part of it by class. */
export function shadowContent(host: HTMLElement, markup: TrustedMarkup) {
  const root = host.attachShadow({ mode: 'open' });
  root.adoptedStyleSheets = [sheet];
  setMarkup(root, markup);
  return <Part extends HTMLElement>(name: string) => root.querySelector<Part>(`.${name}`)!;
}

/** Makes each name a property that mirrors its attribute; an empty value removes the attribute. */
export function reflectAttributes(prototype: HTMLElement, names: readonly string[]) {
  for (const name of names) {
    Object.defineProperty(prototype, name, {
      get(this: HTMLElement) {
        return this.getAttribute(name);
      },
      set(this: HTMLElement, value: unknown) {
        if ((value ?? '') === '') this.removeAttribute(name);
        else this.setAttribute(name, String(value));
      },
    });
  }
}
