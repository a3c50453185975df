import { createElement, type TrustedMarkup } from './markup';

type Child = Node | string;

/** A new element. A text in second place is its class, a record its properties; texts stay texts. */
export function El<Tag extends keyof HTMLElementTagNameMap = 'div'>(
  tag: Tag = 'div' as Tag,
  properties: string | Partial<HTMLElementTagNameMap[Tag]> = {},
  children: Child | Iterable<Child> = [],
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  Object.assign(element, typeof properties === 'string' ? { className: properties } : properties);
  element.append(...(typeof children === 'string' || children instanceof Node ? [children] : children));
  return element;
}

/** Reads the markup once; the result makes a copy of it for each record that it is given. */
export function elementFactory<Data>(
  markup: TrustedMarkup,
  render: (element: HTMLElement, data: Data) => void,
): (data: Data) => HTMLElement {
  const model = createElement(markup);
  return data => {
    const element = model.cloneNode(true) as HTMLElement;
    render(element, data);
    return element;
  };
}

/** Sets each named field of the target to the first element that its selector finds. */
export function querySelectorAssign<Field extends string>(
  target: { [Name in Field]?: Element | null },
  root: ParentNode,
  selectors: Readonly<Record<Field, string>>,
) {
  for (const field in selectors) target[field] = root.querySelector(selectors[field]);
}

/** Plain text with its line feeds as line breaks. */
export function keepLineBreaksElement(text: string): DocumentFragment {
  const fragment = document.createDocumentFragment();
  for (const [index, line] of text.split('\n').entries()) {
    if (index) fragment.append(document.createElement('br'));
    fragment.append(line);
  }
  return fragment;
}

/** The first element that passes the test, from the event's target up to the one that listens. */
export function findElementInPath(
  event: Event | null | undefined,
  test: (element: Element) => boolean,
): Element | null {
  for (let node = event?.target; node instanceof Element; node = node.parentElement) {
    if (test(node)) return node;
    if (node === event?.currentTarget) break;
  }
  return null;
}

/** Shows or hides all elements behind each selector. */
export function toggleElementsViaRemovedClass(root: ParentNode, shown: Readonly<Record<string, boolean>>) {
  for (const [selector, isShown] of Object.entries(shown)) {
    for (const element of root.querySelectorAll(selector)) element.classList.toggle('removed', !isShown);
  }
}

/** Writes only a text that has changed, since any write has the page laid out again. */
export function updateText(element: Element, text: string) {
  if (element.textContent !== text) element.textContent = text;
}
