export {};

/**
 * What the shell asks of services that aren't built yet. Each entry goes when its service declares itself:
 * the compiler then refuses the second declaration.
 */
declare module './registry' {
  interface App {
    /** Asks the game server for an update and shows its dialog when there is one. */
    showClientUpdate?(): Promise<void>;
  }
}
