/** Has `whole` answer for all that one of its parts has and can do, except where it has something of its own. */
export function answerFor<Part extends object>(whole: object, part: Part) {
  for (let level: object = part; level !== Object.prototype; level = Object.getPrototypeOf(level)) {
    for (const name of Object.getOwnPropertyNames(level)) {
      const get = () => {
        const value = part[name as keyof Part];
        return typeof value === 'function' ? value.bind(part) : value;
      };
      if (!(name in whole)) Object.defineProperty(whole, name, { get });
    }
  }
}
