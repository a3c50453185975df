/**
 * Has `whole` answer for all that a part of it has and can do, except where it has something of its own. The part of
 * the moment answers: another one of its kind may take its place.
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
