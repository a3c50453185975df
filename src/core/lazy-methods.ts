/**
 * An object with the given members, and with the methods of another one whose code is loaded at the first call.
 * All of those methods are asynchronous.
 */
export const withLazyMethods = <Own extends object, Lazy extends object>(
  own: Own,
  load: () => Promise<Lazy>,
) =>
  new Proxy(own, {
    get: (_, name) =>
      name in own || name === 'then'
        ? own[name as keyof Own]
        : async (...values: unknown[]) =>
            ((await load())[name as keyof Lazy] as (...values: unknown[]) => unknown)(...values),
  }) as Own & Lazy;
