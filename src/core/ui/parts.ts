/** Finds the elements that a widget's template always holds, by their class. */
export const partsOf =
  (root: ParentNode) =>
  <Type extends HTMLElement = HTMLElement>(className: string) =>
    root.querySelector<Type>(`.${className}`)!;

export const setShown = (element: Element, isShown: boolean) =>
  void element.classList.toggle('removed', !isShown);

export const isShown = (element: Element) => !element.classList.contains('removed');
