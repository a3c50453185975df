/** Long-lived services; each feature adds its own entry by declaration merging. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the features.
export interface Managers {}

/** Screens that are opened by name. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the features.
export interface Views {}

/** What else lives as long as the app: the player's models, the shell's widgets, shared records. */
export interface App {
  Managers: Managers;
  Views: Views;
}

/**
 * The one registry through which features reach each other. It imports none of them: the composition root
 * and the features fill it.
 */
export const app = { Managers: {}, Views: {} } as App;

/** The registry and its managers side by side, for partners. It also shows what was registered after it was handed on. */
export const registered = new Proxy({} as App & Managers, {
  get: (_, name) => Reflect.get(name in app.Managers ? app.Managers : app, name),
});
