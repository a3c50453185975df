/** A service's methods, each waiting for the service's code. */
export type Lazy<Service> = {
  [Name in keyof NonNullable<Service>]: NonNullable<Service>[Name] extends (
    ...given: infer Given
  ) => infer Result
    ? (...given: Given) => Promise<Awaited<Result> | Extract<Service, undefined>>
    : never;
};

type Methods = Record<PropertyKey, (...given: unknown[]) => unknown>;

/** Stands for a service whose code loads with the first call. When `load` yields nothing, calls do nothing. */
export function lazyService<Service extends object | undefined>(load: () => Promise<Service>) {
  const method =
    (name: PropertyKey) =>
    async (...given: unknown[]) =>
      ((await load()) as Methods | undefined)?.[name]?.(...given);
  // With a "then" it would pass for a promise.
  return new Proxy({}, { get: (_, name) => (name === 'then' ? undefined : method(name)) }) as Lazy<Service>;
}
