type Data<Name extends keyof WindowEventMap> =
  WindowEventMap[Name] extends CustomEvent<infer Detail> ? [Detail] : [];

/**
 * Raises an event on `window`, by which distant parts of the app hear of each other. Each feature adds its own events
 * to `WindowEventMap`, as a `CustomEvent` when data goes along.
 */
export function raise<Name extends keyof WindowEventMap>(name: Name, ...[detail]: Data<Name>) {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}
