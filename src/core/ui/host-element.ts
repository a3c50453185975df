/** The base of our custom elements. Code that runs without a page may import them, but not create any. */
export const HostElement: typeof HTMLElement = globalThis.HTMLElement ?? (class {} as typeof HTMLElement);

export function defineElement(name: string, element: CustomElementConstructor) {
  globalThis.customElements?.define(name, element);
}
