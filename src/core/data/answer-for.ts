/**
 * Gives `whole` the properties and methods of one of its parts, except for those that it has itself. Each use asks
 * `getPart` anew, so the part can be replaced by another one of its kind.
 */
export function answerFor<Part extends object>(whole: object, getPart: () => Part) {
  for (let level: object = getPart(); level !== Object.prototype; level = Object.getPrototypeOf(level)) {
    for (const name of Object.getOwnPropertyNames(level)) {
      if (name in whole) continue;
      Object.defineProperty(whole, name, {
        configurable: true,
        get() {
          const part = getPart();
          const value = part[name as keyof Part];
          return typeof value === 'function' ? value.bind(part) : value;
        },
        set(value) {
          getPart()[name as keyof Part] = value;
        },
      });
    }
  }
}
