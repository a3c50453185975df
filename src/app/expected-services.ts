export {};

/**
 * What the shell asks of services that aren't built yet. Each entry goes when its service declares itself:
 * the compiler then refuses the second declaration.
 */
declare module './registry' {
  interface App {
    /** The feed of the schedule screen's "Live streams" tab; one for each showing. */
    createLiveFeed?(place: object): { init(): unknown; uninit(): void };
    /** Asks the game server for an update and shows its dialog when there is one. */
    showClientUpdate?(): Promise<void>;
  }
}
