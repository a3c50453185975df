/** A service's methods, each waiting for the service's code. */
export type Lazy<Service> = {
  [Name in keyof NonNullable<Service>]: NonNullable<Service>[Name] extends (
    ...given: infer Given
  ) => infer Result
    ? (...given: Given) => Promise<Awaited<Result> | Extract<Service, undefined>>
    : never;
};

type Methods = Record<PropertyKey, (...given: unknown[]) => unknown>;

/**
 * Stands for a service whose code loads with the first call. When `load` yields nothing, calls do nothing. The members
 * of `own` need no loading.
 */
export function lazyService<Service extends object | undefined, Own extends object>(
  load: () => Promise<Service>,
  own = {} as Own,
) {
  const method =
    (name: PropertyKey) =>
    async (...given: unknown[]) =>
      ((await load()) as Methods | undefined)?.[name]?.(...given);
  return new Proxy(own, {
    // With a "then" it would pass for a promise.
    get: (_, name) => (name === 'then' || name in own ? own[name as keyof Own] : method(name)),
  }) as Lazy<Service> & Own;
}
